/*
 * Supplies the behaviour of the main numbered levels, mostly by forwarding each step of a level to
 * the singleton service in charge of it. Before play, the segmentation and cube ratio services get
 * to adjust the level data and item groups; the session start then notifies live events and
 * boosters, and a coroutine plays the opening animations ahead of the tutorial step. At the end,
 * the win path informs events, sends the statistics and only then moves the player's segment on.
 * No state is kept here: methods read the level number from LevelDataService, from the inventory
 * or from the loaded Level, and these sources are not interchangeable.
 */
#include "level/strategies/MainLevelStrategy.h"

#include "analytics/LevelStatistics.h"
#include "analytics/ab_tests/variants/CubeRatioAbTestService.h"
#include "analytics/payloads/JsonRewardPackInfo.h"
#include "analytics/payloads/LevelStartStatus.h"
#include "app/dialog/DialogService.h"
#include "app/files/FileService.h"
#include "board/Level.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "board/goals/LevelScoreService.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/RewardType.h"
#include "device/HapticFeedbackService.h"
#include "engine/util/Format.h"
#include "engine/util/Json.h"
#include "engine/util/Random.h"
#include "events/LiveEvents.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "items/CoinItem.h"
#include "items/specials/SpecialItem.h"
#include "level/GamePlaySceneUI.h"
#include "level/LevelMoveSegmentationService.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/quit/LevelQuitWarning.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/GameTutorialService.h"
#include "tutorials/MainTutorialService.h"

// Inside the class the bare name LevelType means this method, so the leading :: is needed to reach
// the global one.
int MainLevelStrategy::LevelType() { return ::LevelType::Main; }
// D3 pads the number to at least three digits: level 7 gives Level007.tessar, level 1234 gives
// Level1234.tessar.
std::string MainLevelStrategy::GetLevelName(int levelNo) { return Format("Level{0:D3}.tessar", levelNo); }
std::string MainLevelStrategy::GetLevelFolder() { return FileService::MainLevelsFolder(); }
int MainLevelStrategy::GetLevelNoForAnalytics() { return InventoryService::Instance().CurrentLevel(); }
// Needs a loaded level, since Data is read without a null check, unlike in
// CanClearSelectedLevelData.
int MainLevelStrategy::GetLevelNoForLevelEndAnalytics() { return Level::Instance().Data->levelno(); }
bool MainLevelStrategy::ShouldCheckMovesLeft() {
    // Levels that the tutorial service lists as having infinite moves return false here; the
    // others return true.
    return !GameTutorialService::IsInfinityMovesLevel(LevelDataService::Instance().LevelNo);
}
bool MainLevelStrategy::IsDirectorFavorAvailable() {
    // The bound is inclusive: the favor is already available on MinLevel itself.
    return LevelDataService::Instance().LevelNo >= DirectorsFavorEventService::MinLevel;
}
bool MainLevelStrategy::CanClearSelectedLevelData() {
    const auto& data = Level::Instance().Data;  // null if the level could not be opened
    // The null test has to come first, as it keeps levelno() from being called on a level that
    // never opened. A null level gives true, level 1 false, level 2 true.
    return !data || data->levelno() != 1;       // after level 1 the next level is already selected
}

bool MainLevelStrategy::OnLevelQuitWarning(LevelQuitWarning& quitWarning) { return quitWarning.ShowEventWarnings(); }

// ---- moves and cube ratios of the player's segment ----

void MainLevelStrategy::IncrementTryCount() {
    // Counted under the number of the level on the board, not under the inventory's current level.
    LevelMoveSegmentationService::Instance().IncrementTryCount(Level::Instance().Data->levelno());
}
void MainLevelStrategy::IncrementEgoCount() {
    LevelMoveSegmentationService::Instance().IncrementEgoCount(Level::Instance().Data->levelno());
}
void MainLevelStrategy::UpdateLevelData(Data::Level::LevelData& levelData) {
    // The data is passed on as a non-const reference and nothing is returned, so any adjustment
    // has to be made in the caller's own object.
    LevelMoveSegmentationService::Instance().UpdateLevelData(levelData);
}
void MainLevelStrategy::UpdateResolvedItemGroups() {
    Level& level = Level::Instance();
    // Both the level data and the item group manager are dereferenced, so this can run only once
    // the level holds both.
    CubeRatioAbTestService::Instance().TryChangeItemGroupsRatio(level.Data->levelno(), *level.ItemGroupManager);
}

// ---- start ----

void MainLevelStrategy::CreateUI() {
    // The base class builds its part first; the booster panel is set up after it.
    DefaultLevelStrategy::CreateUI();
    PrelevelBoosterService::Instance().InitializeGameplayPreLevelBoosterPanel();
}

void MainLevelStrategy::InitializeEventPools() { LiveEvents::PreparePools(); }

void MainLevelStrategy::OnLevelSessionStart() {
    // The event hooks enclose the booster work: OnBeforeBoosters runs before any booster panel is
    // touched, OnAttemptStart after both have been handled. The base version of this method is not
    // called.
    LiveEvents::OnBeforeBoosters();
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    // Below the unlock level the panel is not told of the start even if it exists; from that level
    // on it may still be absent, hence the second test.
    if (LevelDataService::Instance().LevelNo >= PrelevelBoosterService::PrelevelUnlockLevel &&
        ui.PrelevelBoosterPanelController)
        ui.PrelevelBoosterPanelController->OnLevelStart();
    if (ui.BottomPanelController) ui.BottomPanelController->InitializeBoosterButtonStates();
    LiveEvents::OnAttemptStart();
}

Routine MainLevelStrategy::PerformLevelStartOperations(LevelStartReason reason) {
    // Each step is awaited before the next begins, so the tutorial step at the end cannot overlap
    // the opening animations.
    co_await LevelStrategyService::Instance().PlayLevelStartUIAnimations(reason);
    // Asked only after the UI animations have finished, so a duel that changes state during them
    // is judged by its newer state.
    if (LightningDuelEventService::Instance().IsInPlayingState())
        co_await LightningDuelEventService::Instance().TryPlayPretutorialAnimation(reason);
    // The back key may have opened one meanwhile, which a tutorial would cover.
    co_await DialogService::Instance().WaitUntilAllDialogsClosed();
    // Has to stay last: it reports that the animations awaited above are over.
    Level::Instance().OnPretutorialAnimationsCompleted();
}

void MainLevelStrategy::PlayLevelStartEventAnimations() {
    TrophyTournamentEventService::Instance().TryPlayTrophyTournamentIngameAwardIndicator();
}

// ---- end ----

void MainLevelStrategy::SpecialItemExecuted(SpecialItem& specialItem) {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    // Without a coin display in the top panel the item gives nothing, so items that go off in
    // ordinary play end here.
    if (!topPanel || !topPanel->ShowingCoinDisplay()) return;
    // The number of coins depends on the type of the special item and comes from the score
    // service; zero simply skips the loop.
    const int coins = LevelScoreService::GetCoinRewardForSpecialItem(specialItem.ItemType);
    for (int i = 0; i < coins; ++i) {
        Data::Level::ItemData record;
        record.set_itemtype(ItemType::CoinItem);
        auto* const coin = dynamic_cast<CoinItem*>(ItemBuilder::Instance().CreateItem(record));
        // The cast gives null if no item was created or it is not a CoinItem. That ends the whole
        // loop, while coins already made keep flying.
        if (!coin) return;
        // Coins alternate sides so that they don't pile up: with three coins, numbers 0 and 2
        // start to the right of the item and number 1 to the left, each 0.35 to 0.65 away.
        const float side = i % 2 == 0 ? 1 : -1;
        coin->SetLocalPosition(specialItem.GetLocalPosition() +
                               Vec2(side * Random::Number(0.35f, 0.65f), Random::Number(-0.3f, 0.3f)));
        coin->PlayCollectAnimation(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
    }
}

void MainLevelStrategy::OnLevelWinAnimation() {
    if (const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController) topPanel->InitializeCoinDisplay();
}
void MainLevelStrategy::OnLevelWinDialogAnimation() { LiveEvents::OnLevelWinDialogAnimation(); }

void MainLevelStrategy::OnNoPossibleMoves() {
    // Not the player's fault: the life spent on the level comes back.
    if (LifeService::Instance().State() == LifeState::Filling) LifeService::Instance().AddLife();
}

void MainLevelStrategy::LoseLevel() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    // The path is chosen by difficulty in the header, so this one call serves the variants of the
    // dialog.
    LevelRetryDialog::Open(GetLevelRetryDialogPath());
}

void MainLevelStrategy::WinLevel() {
    // Live events hear of the win before the base class carries it out.
    LiveEvents::OnWin();
    DefaultLevelStrategy::WinLevel();
}

void MainLevelStrategy::RegisterTutorialsTriggeredByLevelWin() {
    MainTutorialService::TryRegisterPartyTutorial();
    MainTutorialService::TryRegisterTeamPageTutorial();
}

void MainLevelStrategy::OnBeforeShowWinDialog() {
    LevelScoreService::Instance().Disable();
    LiveEvents::OnBeforeWonDialog();
    // Sent before the segment is updated below. The end status includes LatestLevelMoveOffset, and
    // updating first could report an offset that the finished level was not played with.
    LevelStatistics::Instance().SendLevelEnd(LevelEndReason::Win);
    LevelMoveSegmentationService::Instance().UpdateSegmentOnLevelWon();
}

// ---- analytics ----

void MainLevelStrategy::FillLevelEndStatusData(Json& json) {
    DefaultLevelStrategy::FillLevelEndStatusData(json);
    // A main level is worth one star, whatever its coin reward was.
    AddRewardIfWon(json, {RewardType::Star, 1, false});
    AddRewardIfWon(json, {RewardType::Coin, LevelScoreService::Instance().CoinReward, false});
    // A virtual call, so a subclass can swap the last fields and keep the base data and the
    // rewards above.
    FillSpecificLevelEndStatusData(json);
}
void MainLevelStrategy::FillSpecificLevelEndStatusData(Json& json) {
    // The same two values are written into the start status, which lets the start and the end of
    // an attempt be compared.
    json.Set("level_move_segment_offset", LevelMoveSegmentationService::Instance().LatestLevelMoveOffset());
    json.Set("level_threshold", CubeRatioAbTestService::Instance().ActiveThreshold());
}
void MainLevelStrategy::FillLevelStartStatusData(LevelStartStatus& levelStartStatus) {
    DefaultLevelStrategy::FillLevelStartStatusData(levelStartStatus);
    FillSpecificLevelStartStatusData(levelStartStatus);
}
void MainLevelStrategy::FillSpecificLevelStartStatusData(LevelStartStatus& levelStartStatus) {
    // Keep in step with FillSpecificLevelEndStatusData, which reads the same two sources.
    levelStartStatus.level_move_segment_offset = LevelMoveSegmentationService::Instance().LatestLevelMoveOffset();
    levelStartStatus.level_threshold = CubeRatioAbTestService::Instance().ActiveThreshold();
}
