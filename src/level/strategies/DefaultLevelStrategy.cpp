/*
 * Gives the behaviour that level modes share, from building the panels to reporting the end. A win
 * runs from CheckLevelWinCondition through WinLevel, which raises OnLevelWon and calls
 * StartWinSequence, to OnBeforeShowWinDialog, which sends the level-end event. If the session is
 * torn down before that dialog, LevelStatisticOnDestroy sends the event instead. Steps that differ
 * by mode are virtual calls, either on this object or through LevelStrategyService, so an override
 * takes effect without repeating the surrounding flow.
 */
#include "level/strategies/DefaultLevelStrategy.h"

#include "analytics/LevelStatistics.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "analytics/payloads/LevelStartStatus.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/scopes/ApplicationActionService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelGoalService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/BorderBuilder.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Format.h"
#include "engine/util/Json.h"
#include "events/LiveEvents.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "items/ItemBase.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/quit/AbstractLevelQuitDialog.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/ui/bottom/SettingsMenuController.h"
#include "level/win/WinLevel.h"
#include "protocol/level/LevelData.pb.h"

static constexpr float LevelContainerOffsetY = -0.87f;
static constexpr float LevelContainerOffsetYForLongGrid = -0.7f;
static constexpr float LevelContainerOffsetYRatio3x4ForLongGrid = -0.6f;
// The lowest grid height that counts as long: 11 rows qualify, 10 do not.
static constexpr int LongGridHeight = 11;

// GetEgoDialogPath passes "UI/Ego" and "Dialog", so a hard level gives "UI/EgoHardDialog" and
// other difficulties than the two named give "UI/EgoDialog". A dialog must exist under each of
// these names.
std::string DefaultLevelStrategy::ByDifficulty(const std::string& before, const std::string& after) {
    switch (LevelDataService::Instance().LevelDifficulty) {
        case LevelDifficulty::SuperHard: return before + "SuperHard" + after;
        case LevelDifficulty::Hard: return before + "Hard" + after;
        default: return before + after;
    }
}

// The overload with a number is left to the concrete mode; this one only supplies the number of
// the selected level.
std::string DefaultLevelStrategy::GetLevelName() { return GetLevelName(LevelDataService::Instance().LevelNo); }
std::string DefaultLevelStrategy::GetLevelVersion() { return Level::Instance().Data->version(); }
std::string DefaultLevelStrategy::GetLevelTitle() {
    // Shows the player's current level from the inventory, not the LevelNo that GetLevelName uses.
    return Format("Level {0}", InventoryService::Instance().CurrentLevel());
}
int DefaultLevelStrategy::GetLevelMove() { return Level::Instance().Data->move(); }

std::shared_ptr<ItemBuilder> DefaultLevelStrategy::GetItemBuilder() { return std::make_shared<ItemBuilder>(); }
std::shared_ptr<LevelGoalService> DefaultLevelStrategy::GetLevelGoalService() {
    return std::make_shared<LevelGoalService>();
}

float DefaultLevelStrategy::GetLevelContainerOffset() {
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4) return LevelContainerOffsetYRatio3x4ForLongGrid;
    const auto& level = LevelDataService::Instance().SelectedLevelData();
    // Without level data the ordinary offset applies. A grid of height 10 gets -0.87 and one of
    // height 11 gets -0.7.
    return level && level->height() >= LongGridHeight ? LevelContainerOffsetYForLongGrid : LevelContainerOffsetY;
}

void DefaultLevelStrategy::SetChildItemToParentCell(ItemBase& childItem, Cell& parentCell) {
    // The child is handed to its fall component, so it reaches the parent cell by falling.
    childItem.ItemFall->FallTo(parentCell);
}

void DefaultLevelStrategy::CreateUI() {
    // The paths come from virtual getters, which lets a mode change its panels without overriding
    // CreateUI.
    GamePlaySceneUI::Instance().CreatePanels(GetTopPanelPath(), GetBottomPanelPath(), GetBackgroundPath());
}
void DefaultLevelStrategy::CreateBorder() { BorderBuilder::Instance().CreateBorder(*Level::Instance().Grid); }
void DefaultLevelStrategy::ShowLevelQuitDialog() {
    // The back key can get here at any time. A move in progress also locks the input, but leaves the settings enabled.
    SettingsMenuController* const menu = GamePlaySceneUI::Instance().SettingsMenu();
    // Locked input with enabled settings is just a move in progress, so the dialog may open. With
    // no menu, a lock alone counts as the end.
    const bool isOver = StateService::Instance().InputLock.IsLocked() && !(menu && menu->IsEnabled());
    if (isOver) return;
    BoosterService::Instance().DeselectBooster();  // a selected booster would keep the backdrop locked
    DialogService::Instance().OpenDialog<AbstractLevelQuitDialog>(
        LevelStrategyService::Instance().GetLevelQuitDialogPath());
}
std::string DefaultLevelStrategy::GetEgoDialogPath() { return ByDifficulty("UI/Ego", "Dialog"); }

void DefaultLevelStrategy::OnLevelSessionStart() { DirectorsFavorEventService::Instance().CleanCachedState(); }

Routine DefaultLevelStrategy::PerformLevelStartOperations(LevelStartReason reason) {
    // Goes through the service, so the animations are those of the strategy selected when the
    // routine runs. The level is notified only after they have finished.
    co_await LevelStrategyService::Instance().PlayLevelStartUIAnimations(reason);
    Level::Instance().OnPretutorialAnimationsCompleted();
}
Routine DefaultLevelStrategy::PlayLevelStartUIAnimations(LevelStartReason reason) {
    co_await GamePlaySceneUI::Instance().PlayLevelStartUIAnimations(reason);
}

bool DefaultLevelStrategy::CheckLevelWinCondition() {
    // Completed goals are not enough while WinLock is held; the win then has to be checked again
    // after the lock is released.
    return LevelGoalService::Instance().IsGoalsCompleted() && !StateService::Instance().WinLock.IsLocked();
}
// Looks at the moves alone. If the last move also completes the goals, this and the win condition
// can both be true, so callers must decide which comes first.
bool DefaultLevelStrategy::CheckLevelLoseCondition() { return !LevelMoveService::Instance().AreMovesLeft(); }

void DefaultLevelStrategy::LoseLevel() { LevelRetryDialog::Open("UI/LevelRetryDialog"); }

void DefaultLevelStrategy::WinLevel() {
    // Listeners hear about the win before the win sequence is created.
    ApplicationActionService::Instance().OnLevelWon.Raise(LevelType());
    StartWinSequence();
}
void DefaultLevelStrategy::StartWinSequence() {
    // The leading :: is needed because inside this class the plain name WinLevel means the method.
    // StoreWin runs right away, without waiting for the sequence to play.
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<::WinLevel>()->StoreWin();
}
void DefaultLevelStrategy::OnBeforeShowWinDialog() { LevelStatistics::Instance().SendLevelEnd(LevelEndReason::Win); }

void DefaultLevelStrategy::FillLevelEndStatusData(Json& json) {
    // The defaults go in first, so that the two fixed values below replace whatever they set under
    // the same keys.
    LiveEvents::AddLevelEndDefaults(json);
    json.Set("entry_fee", 0);
    json.Set("coins_collected", 0);
    // The flag is true only for the main level type; :: again selects the global name over the
    // method LevelType.
    LiveEvents::AddLevelEndData(json, LevelType() == ::LevelType::Main);
}
void DefaultLevelStrategy::AddRewardIfWon(Json& json, const JsonRewardPackInfo& reward) {
    if (json["win_state"].Integer() != 1) return;
    // The first reward creates the list and later ones are appended, so several callers can add to
    // the same record.
    if (!json.Has("level_rewards")) json.Set("level_rewards", Json::List());
    json.FindToChange("level_rewards")->Add(reward.Serialize());
}
void DefaultLevelStrategy::FillLevelStartStatusData(LevelStartStatus& levelStartStatus) {
    levelStartStatus.level_move_segment_offset = 0;
}

void DefaultLevelStrategy::SendLevelStartData() { LevelStatistics::Instance().SendLevelStart(); }
bool DefaultLevelStrategy::IsWinStored() { return LevelStatistics::Instance().IsWinSequenceStarted; }
void DefaultLevelStrategy::LevelStatisticOnDestroy(bool) {
    const auto end = [this](LevelEndReason failure) {
        // A stored win must not be reported as a failure just because the session ended early.
        // Calling the virtual hook also keeps a mode's additional steps before its dialog.
        if (IsWinStored())
            OnBeforeShowWinDialog();  // the dialog doesn't come any more
        else
            LevelStatistics::Instance().SendLevelEnd(failure);
    };
    // The application is still running here, so only the session was torn down, and analytics
    // needs no restart.
    if (!ScopeManager::IsApplicationQuit) return end(LevelEndReason::FailUnknown);
    // Analytics has already stopped, so restart it for this one event.
    AnalyticsAPIService::Instance().StartAnalytics();
    // Must stay between start and stop. Despite the reason passed in, a stored win is still
    // reported as a win.
    end(LevelEndReason::FailKill);
    AnalyticsAPIService::Instance().StopAnalytics();
}
void DefaultLevelStrategy::SendLevelLoseData() { LevelStatistics::Instance().SendLevelEnd(LevelEndReason::FailMove); }
