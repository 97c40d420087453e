/*
 * Runs a tutorial inside a level from start to teardown. Start makes it the current one and calls
 * Begin, which leads, at once or after a locked wait, to a check of the board and then to showing
 * or skipping. Masks, touch areas and lifted items are recorded as they are made, so that Close
 * can undo them in one place for both End and Abandon. Subclasses join in through CleanUp and
 * OnClosed.
 */
#include "tutorials/level/LevelTutorial.h"

#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/touch/TouchPassArea.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/stores/UserPropertiesDao.h"
#include "items/ItemBase.h"
#include "level/GamePlayArea.h"
#include "level/GamePlaySceneUI.h"
#include "tutorials/GameTutorialService.h"

static constexpr int OrvoOrderOffset = 100;

static Grid& Board() { return *Level::Instance().Grid; }

// The flag is only ever raised, so a later change of another kind doesn't let MarkShown write to
// the new player's save.
LevelTutorial::LevelTutorial(::TutorialDialog& dialog, Action onComplete)
    : TutorialBase(dialog),
      _onComplete(std::move(onComplete)),
      _userChanged(DatabaseHelperService::Instance().OnUserChanged.Subscribe(
          [this](UserChange change) { _isOtherUser |= change == UserChange::OtherSave; })) {}

// ---- start and end ----

void LevelTutorial::Start() {
    // This comes before Begin, which may skip and close the tutorial at once. The other way round,
    // Close would clear the current tutorial first, and a closed one would then be registered.
    GameTutorialService::Instance().SetCurrentTutorial(std::static_pointer_cast<LevelTutorial>(shared_from_this()));
    Begin();
}

void LevelTutorial::ShowIfItFits() {
    if (!FitsLevel()) return Skip();
    Show();
}

void LevelTutorial::Skip() {
    LogManager::LogWarning(LogTag::Tutorial, GetTutorialName() + " does not fit this level, skipping tutorial.");
    End();
}

Routine LevelTutorial::WaitAndStartTutorial(float waitTime) {
    SetInputLock(true);
    TutorialDialog->Object()->SetActive(false);
    co_await Seconds(waitTime);
    co_await While(IsBoardBusy);
    TutorialDialog->Object()->SetActive(true);
    // The lock goes before the tutorial is shown, as the player has to tap. FitsLevel is asked
    // only after the wait, since falling items could still change its answer.
    SetInputLock(false);
    ShowIfItFits();
}

bool LevelTutorial::Close() {
    // Raised before anything is undone, so a nested or later call stops here and _onComplete can't
    // run twice.
    if (std::exchange(_isClosed, true)) return false;
    GameTutorialService::Instance().SetCurrentTutorial(nullptr);
    _routines.KillAll();
    SetInputLock(false);
    DestroyTemporaryObjects();
    LowerItems();
    if (_isOrvoLifted) TopPanel().SetOrvoSorting(SortingLayerUtils::UiLayerId, -OrvoOrderOffset);
    CleanUp();
    OnClosed();
    TutorialBase::End();
    return true;
}

void LevelTutorial::End() {
    if (!Close()) return;
    // The tutorial is closed and no longer current by now, so _onComplete can start another one
    // without Close clearing it.
    OnEnded();
    if (_onComplete) _onComplete();
}

void LevelTutorial::MarkShown(const std::string& key) const {
    if (!_isOtherUser) UserPropertiesDao::Instance().SetKey(key, "1");
}

// ---- input ----

void LevelTutorial::SetInputLock(bool locked) {
    // Close asks for false each time; without this check it would enable the settings menu even if
    // this tutorial had never disabled it.
    if (locked == _inputHold.IsHeld()) return;
    _inputHold = locked ? StateService::Instance().InputLock.Hold() : LockHold();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(!locked);
}

// InputLock doesn't count here: WaitAndStartTutorial holds it while polling this, and would wait
// for itself forever.
bool LevelTutorial::IsBoardBusy() {
    const StateService& state = StateService::Instance();
    return state.LogicLock.IsLocked() || state.FallExist;
}

// ---- the board ----

Vec3 LevelTutorial::PositionOf(GridPoint cell) { return Board().Container->Position() + Vec3(cell.ToVec2()); }

ItemBase* LevelTutorial::ItemAt(GridPoint cell) {
    return Board().CellExist(cell) ? Board().Item(cell)->LogicalItem() : nullptr;
}

// `cells` must not be empty, since the first one picks the group that the others are looked up in.
bool LevelTutorial::IsOneGroup(const Cells& cells) {
    const ItemBase* const first = ItemAt(cells.front());
    if (!first || first->MatchType == MatchType::None) return false;
    const auto group = MatchService::Instance().GetMatchGroup(*Board().Item(cells.front()));
    return group && std::ranges::all_of(
                        cells, [&](GridPoint cell) { return std::ranges::count(group->MatchItems, ItemAt(cell)) > 0; });
}

LevelTutorial::Cells LevelTutorial::Block(GridPoint from, GridPoint to) {
    Cells cells;
    // Block({3, 5}, {4, 6}) gives (3, 5), (3, 6), (4, 5), (4, 6). If `from` lies beyond `to` on
    // either axis, the result is empty.
    for (int x = from.x; x <= to.x; ++x)
        for (int y = from.y; y <= to.y; ++y) cells.push_back({x, y});
    return cells;
}

SceneObject& LevelTutorial::CreateHole(const std::string& maskName, Vec3 position, float cutoff) {
    SceneObject& hole = *CreateHighlightMask(ResourcesService::Instance().GetMaskSprite(maskName), cutoff)->Object();
    hole.SetPosition(position);
    hole.SetScale({1, 1});  // one cell, however the dialog is scaled for the screen
    KeepTemporary(&hole);
    return hole;
}

SceneObject& LevelTutorial::CreateCubeHole(GridPoint cell) {
    const bool isTopRow = cell.y + 1 == Board().Height;
    return CreateHole(isTopRow ? "tutorial_cube_mask_full" : "tutorial_cube_mask_cutout",
                      PositionOf(cell) + MaskOffset);
}

void LevelTutorial::PassTouches(Vec3 position, Vec2 size, Action onTap) {
    TouchPassArea& area = *CreateTouchPassArea(*Board().GamePlayArea, size);
    area.Object()->SetPosition(position);
    area.Object()->SetScale({1, 1});
    area.Listen(area.OnTouchEnded, [onTap = std::move(onTap)](Vec2) { onTap(); });
    KeepTemporary(area.Object());
}

void LevelTutorial::HighlightCells(const Cells& cells, const Action& onTap) {
    for (const GridPoint cell : cells) {
        CreateCubeHole(cell);
        PassTouches(cell, onTap);
    }
}

void LevelTutorial::DestroyTemporaryObjects() {
    for (const Ref<SceneObject>& object : std::exchange(_temporaryObjects, {}))
        if (object) Destroy(object.Get());
}

// ---- above the backdrop ----

void LevelTutorial::LiftItem(ItemBase& item) {
    item.SetTutorialHighlightSorting();
    _liftedItems.push_back(&item);
}

// Walks the board instead of the list, so items that have left it are dropped and those that moved
// to another cell are still found.
void LevelTutorial::LowerItems() {
    const auto lifted = std::exchange(_liftedItems, {});
    for (const Cell* const cell : Board().ExistingCells)
        if (ItemBase* const item = cell->LogicalItem(); std::ranges::count(lifted, item) > 0) item->UpdateSorting(true);
}

void LevelTutorial::LiftOrvo() {
    if (!std::exchange(_isOrvoLifted, true))
        TopPanel().SetOrvoSorting(SortingLayerUtils::TutorialLayerId, OrvoOrderOffset);
}

AbstractTopPanelController& LevelTutorial::TopPanel() { return *GamePlaySceneUI::Instance().TopPanelController; }
