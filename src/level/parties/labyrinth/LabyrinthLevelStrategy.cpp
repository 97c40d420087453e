/*
 * Adapts the general level flow to a run of several boards. It swaps in its own item builder,
 * background and a goal service that is disabled, and it reads the state of the run from the
 * active labyrinth. Both a passed and a failed step can lead to the win sequence, which is a
 * component on the gameplay scope. The reporting hooks at the end make the steps count as one
 * level: one start, and an end only when the run stops.
 */
#include "level/parties/labyrinth/LabyrinthLevelStrategy.h"

#include "app/resources/ResourcesService.h"
#include "app/scopes/ApplicationActionService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Cell.h"
#include "board/loading/ItemBuilder.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/ModeRetryDialog.h"
#include "level/parties/labyrinth/GamePlayLabyrinthPartyService.h"
#include "level/parties/labyrinth/LabyrinthStatisticService.h"
#include "level/parties/labyrinth/LabyrinthWinLevel.h"
#include "level/parties/labyrinth/tunnel/LabyrinthBorderBuilder.h"
#include "level/ui/backgrounds/StrategyBackgroundController.h"
#include "parties/labyrinth/LabyrinthPartyService.h"
#include "protocol/level/ItemData.pb.h"

/// Makes cubes that burst with earth, and counts nothing for goals or fills.
class LabyrinthItemBuilder final : public ItemBuilder {
public:
    // A group item is first replaced by a draw from its group, and then this method runs again on
    // the result. A cube drawn from a group thus gets the labyrinth's resource as well.
    ItemBase* CreateItem(const Data::Level::ItemData& itemData) override {
        const int type = itemData.itemtype();
        if (type == ItemType::GroupItem) return CreateItem(DrawGroupItem(itemData.groupid()));
        return CreateItemWithResources(
            itemData, type == ItemType::CubeItem ? "LabyrinthCubeItem" : ItemTypeExtensions::ToItemName(type));
    }
};

class LabyrinthBackgroundController final : public StrategyBackgroundController {
public:
    static void Describe(Description<LabyrinthBackgroundController>& d) { d.Base<StrategyBackgroundController>(); }

private:
    Asset<Sprite> GetBackgroundByType() const override {
        return ResourcesService::Instance().GetBackgroundSprite("005");
    }
};
REGISTER_COMPONENT(LabyrinthBackgroundController);

static LabyrinthParty& Run() { return *LabyrinthPartyService::Instance().ActiveLabyrinth; }

// At the end of the run, the version stored in the run replaces the one that the base would give.
std::string LabyrinthLevelStrategy::GetLevelVersion() {
    return Run().ReachedToEndSuccessfully() ? Run().InitialLevelVersion : PartyLevelStrategy::GetLevelVersion();
}
// This is the stock for the whole run. The moves spent in earlier steps are taken into account
// where `LevelMoveService` is initialized.
int LabyrinthLevelStrategy::GetLevelMove() { return Run().InitialMoveCount; }

// ---- the board ----

std::shared_ptr<ItemBuilder> LabyrinthLevelStrategy::GetItemBuilder() {
    return std::make_shared<LabyrinthItemBuilder>();
}
std::shared_ptr<LevelGoalService> LabyrinthLevelStrategy::GetLevelGoalService() {
    return std::make_shared<DisabledLevelGoalService>();
}

void LabyrinthLevelStrategy::SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) {
    // The cell gets the item as its logical item, and the item is put at the cell's place at once,
    // without a fall.
    parentCell.SetLogicalItem(&childItem);
    childItem.SetLocalPosition(parentCell.FixedPosition);
}

void LabyrinthLevelStrategy::CreateUI() {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    ui.CreateTopAndBottomPanels(GetTopPanelPath(), GetBottomPanelPath());
    ui.BottomPanelController->HideFloor();  // the reward lies there
    ui.CreateBackground(GetBackgroundPath(), 1.5f);
}

void LabyrinthLevelStrategy::OnLevelSessionStart() {
    PartyLevelStrategy::OnLevelSessionStart();
    // The borders are built during the attempt's initialization, so only the inner one is brought
    // up to date here.
    LabyrinthBorderBuilder::Instance().UpdateInnerBorder();
}

// ---- the end of a step ----

bool LabyrinthLevelStrategy::CheckLevelWinCondition() {
    // The flag is raised by the check of the tunnel, so neither goals nor the moves left have a
    // say in winning.
    return GamePlayLabyrinthPartyService::Instance().LevelWinSequenceStarted;
}

void LabyrinthLevelStrategy::LoseLevel() {
    // Set this before the win sequence is added: `LabyrinthWinLevel` reads it to decide between
    // paying out and moving on.
    Run().ShouldPlayLabyrinthWin = true;
    // Gold from earlier tunnels is still paid after a failed step, so 50 gold leads to the win
    // sequence and 0 to the retry dialog.
    if (Run().CurrentCollectedGold > 0)
        StartWinSequence();
    else
        ModeRetryDialog::Open();
}

void LabyrinthLevelStrategy::WinLevel() {
    // The stage advances only later, in `LabyrinthWinLevel::OnStart`, so the question here is
    // whether this win will finish the run. Listeners hear of a won level once the last tunnel is
    // through, not after each one.
    if (Run().WillReachedToEndSuccessfully()) ApplicationActionService::Instance().OnLevelWon.Raise(LevelType());
    StartWinSequence();
}

void LabyrinthLevelStrategy::StartWinSequence() {
    ScopeManager::GamePlayScope()->ScopeObject()->AddComponent<LabyrinthWinLevel>();
}

// ---- analytics ----

bool LabyrinthLevelStrategy::IsWinStored() { return Run().ShouldPlayLabyrinthWin && PartyLevelStrategy::IsWinStored(); }

void LabyrinthLevelStrategy::FillLevelEndStatusData(Json& json) {
    // The base goes first, because the labyrinth's values are meant to replace its values under
    // the same keys, such as the level's version.
    PartyLevelStrategy::FillLevelEndStatusData(json);
    LabyrinthStatisticService::Instance().UpdateJsonObject(json);
}

// The bool becomes 1 for a finished run and 0 otherwise. `LabyrinthStatisticService` compares it
// with 1.
int LabyrinthLevelStrategy::GetLevelWinAnalyticsState() { return Run().ReachedToEndSuccessfully(); }

void LabyrinthLevelStrategy::SendLevelStartData() {
    // `exchange` returns the old value, so the first call reports and later ones do nothing. The
    // flag lives in the gameplay-scoped service because this strategy is replaced with each step.
    if (!std::exchange(GamePlayLabyrinthPartyService::Instance().IsLevelStartDataSent, true))
        PartyLevelStrategy::SendLevelStartData();
}

// The attempt at a passed step ends without a report, since the run goes on.
void LabyrinthLevelStrategy::LevelStatisticOnDestroy(bool isSent) {
    // Quitting the app reports even a passed step, since no further step will follow to do it.
    if (ScopeManager::IsApplicationQuit || !CheckLevelWinCondition())
        PartyLevelStrategy::LevelStatisticOnDestroy(isSent);
}
