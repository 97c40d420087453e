/*
 * Keeps the countdown of a rescue level and drives the scene beside the board and the top panel
 * from it. `OnLevelStart` builds the scene, then fills and starts the countdown, which `Update`
 * drains each frame until it abandons the attempt at zero. Items take slots in order through
 * `GetNextGoal`, and report their arrival through `OnCountdownUpdated` and
 * `UpdateTopPanelProgressBar`. `_enabled` is the switch they share: while it is off, no time
 * passes and an arriving item doesn't start a new rise.
 */
#include "level/rescue/RescueLevelService.h"

#include "analytics/InventoryChangedData.h"
#include "app/log/LogManager.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/ui/Sorting.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "data/rewards/RewardDataUtils.h"
#include "data/rewards/RewardGiver.h"
#include "engine/core/Time.h"
#include "engine/util/Format.h"
#include "level/GamePlaySceneUI.h"
#include "level/rescue/TopPanelControllerRescueLevel.h"
#include "level/rescue/scene/RescueLevelContainer.h"
#include "level/rescue/scene/RescueLevelGoal.h"
#include "protocol/level/LevelData.pb.h"

// `Initialize` comes first, since it reads the duration and finds the panel. `ResetCountdown` then
// draws the full time, which `StartCountdown` doesn't do.
void RescueLevelService::OnLevelStart() {
    Initialize();
    ResetCountdown();
    StartCountdown();
}

void RescueLevelService::Initialize() {
    const Level& level = Level::Instance();
    const GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    // `Update` returns at once until `StartCountdown` sets `_enabled`, so registering before the
    // scene exists does no harm.
    level.GameManager->RegisterUpdatable(*this);
    LevelTheme = level.Data->rescueleveltheme();
    _initialDuration = float(level.Data->rescuelevelduration());
    // The cast gives null for another type of panel, so each use of `_topPanel` checks it first.
    _topPanel = dynamic_cast<TopPanelControllerRescueLevel*>(ui.TopPanelController.Get());

    // Any theme other than water gets the lava scene. The `::` is needed because the member has
    // the same name as its class.
    RescueLevelContainer = &CreateFromTemplate<::RescueLevelContainer>(LevelTheme == RescueLevelTheme::Water
                                                                           ? "RescueLevel/RescueLevelWaterContainer"
                                                                           : "RescueLevel/RescueLevelLavaContainer",
                                                                       ScopeManager::GamePlayScope()->ScopeObject());
    RescueLevelContainer->Initialize();
    // The scene fills `Goals` in its own `Initialize`, and the panel asks for `GoalCount` in its
    // `OnLevelStart`, so the count has to be taken between the two.
    _totalGoals = int(RescueLevelContainer->Goals.size());

    if (_topPanel) _topPanel->OnLevelStart();
    if (ui.BottomPanelController) ui.BottomPanelController->ShowBoosterAndPlaneProgressPanels(false);
}

void RescueLevelService::Destroy() {
    if (RescueLevelContainer) ::Destroy(RescueLevelContainer->Object());
    // The refill task captures `this` and must not outlive the service.
    if (_timeResetTask) _timeResetTask->Destroy();
}

// ---- goal slots ----

RescueLevelGoal* RescueLevelService::GetCurrentGoal() const {
    if (!RescueLevelContainer) return nullptr;
    const auto& goals = RescueLevelContainer->Goals;
    return size_t(_goalIndex) < goals.size() ? goals[size_t(_goalIndex)].Get() : nullptr;
}

// The index moves on only if there was a slot to take, so it can't pass the end. With three slots,
// the calls return slots 0, 1 and 2, then null, and the index stays at 3, which is what the win
// condition waits for.
RescueLevelGoal* RescueLevelService::GetNextGoal() {
    RescueLevelGoal* const goal = GetCurrentGoal();
    if (goal) ++_goalIndex;
    return goal;
}

void RescueLevelService::OnCountdownUpdated() {
    // An item may still land after the countdown has stopped. A new rise would then set the lava
    // or water moving again after `TimeOut`, or during the tutorial's pause.
    if (_enabled) RescueLevelContainer->OnGoalUnlockedWithDuration(_timeCountdown);
}

void RescueLevelService::UpdateTopPanelProgressBar() {
    if (_topPanel) _topPanel->PlayProgressIncreaseSequence();
}

// ---- the countdown ----

void RescueLevelService::Update() {
    if (!_enabled || IsTimerRunOut()) return;
    // Clamped at zero, so the panel is never given a negative time. `Abandon` clears `_enabled`,
    // so this ending runs once for each countdown.
    _timeCountdown = std::max(0.0f, _timeCountdown - Time::Delta());
    if (IsTimerRunOut()) {
        Abandon();
        // The level is only lost once the board rests, which further taps could put off for ever.
        _inputHold = StateService::Instance().InputLock.Hold();
    }
    ShowTime();
}

void RescueLevelService::ShowTime() {
    if (!_topPanel) return;
    _topPanel->SetTimeLeft(_timeCountdown);
    _topPanel->UpdateTimerFill(std::min(_timeCountdown / _initialDuration, 1.0f));
}

void RescueLevelService::StartCountdown() {
    _timeCountdown = _initialDuration;
    _enabled = true;
}

// The riser moves by its own tween and doesn't follow `_timeCountdown`, so both have to be
// stopped.
void RescueLevelService::Abandon() {
    StopCountdown();
    RescueLevelContainer->TimeOut();
}

void RescueLevelService::ResetCountdown() {
    _enabled = false;
    _timeCountdown = _initialDuration;
    ShowTime();
}

void RescueLevelService::ResetCountdownAnimated(std::function<void()> onComplete) {
    _enabled = false;
    // Two refills at once would both add time in each frame.
    if (_timeResetTask) _timeResetTask->Destroy();
    _timeResetTask = Scope()->CreateTask([this] { return RefillCountdown(); }, true, std::move(onComplete));
}

// Gives time back at the speed at which it ran out: at 57 of 60 seconds, the refill takes about 3
// seconds. The full timer then stands for another half second before the task completes.
Routine RescueLevelService::RefillCountdown() {
    while (_timeCountdown < _initialDuration) {
        _timeCountdown = std::min(_timeCountdown + Time::Delta(), _initialDuration);
        ShowTime();
        co_await NextFrame();
    }
    co_await Seconds(0.5f);
}

// ---- the tutorial ----

void RescueLevelService::OnTutorialStarted() {
    _enabled = false;
    // The rise is paused and not killed, so that `OnTutorialFinished` can resume the same
    // sequence.
    RescueLevelContainer->PauseSequences();
    SetTutorialSpritesLayer(SortingLayerUtils::TutorialLayerId);
}

void RescueLevelService::OnTutorialFinished(std::function<void()> onComplete) {
    // The countdown and the rise start again only once the refill is done, and the caller's
    // callback comes last, when the level is running.
    ResetCountdownAnimated([this, onComplete = std::move(onComplete)] {
        StartCountdown();
        SetTutorialSpritesLayer(SortingLayerUtils::BackgroundLayerId);
        RescueLevelContainer->PlaySequences();
        if (onComplete) onComplete();
    });
}

void RescueLevelService::SetTutorialSpritesLayer(int layerId) {
    RescueLevelContainer->SetSurfaceSpriteSortingLayerId(layerId);
    RescueLevelContainer->SetLastGoalTutorialSpriteSortingLayerId(layerId);
}

// ---- the win ----

void RescueLevelService::OnLevelWin() {
    // Stopping the countdown keeps `Update` from abandoning a level that is already won. `TimeOut`
    // has to come before the climb: both act on the same sequence, so it would kill the climb if
    // it came later.
    StopCountdown();
    RescueLevelContainer->TimeOut();
    RescueLevelContainer->StartLevelWonClimb();
}

void RescueLevelService::ClaimRewards() {
    const auto reward = RewardDataUtils::GetRescueLevelRewardData();
    // `CoinCollectFlowTask` holds the coins back from the top bar, if the player goes home at all.
    if (!RewardGiver::Give({reward}, {.reason = InventoryChangedData::RescueLevelReward, .holdBack = false})) return;
    LogManager::LogInfo(LogTag::TrophyTournament,
                        Format("Rescue level rewards claimed. RewardType: {0} Amount: {1} IsUnlimited: {2}",
                               reward->RewardType, reward->Amount, reward->IsUnlimited));
}
