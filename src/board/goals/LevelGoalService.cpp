/*
 * Keeps the remaining amount of each goal and mirrors it on the goal displays. Every change looks
 * up its goal by type, alters the counters and then refreshes the display. A delayed item lowers
 * the amount at once but raises a second counter, which holds the displayed number back until its
 * arrival is reported. When no goal has anything left, the settings menu is disabled and the input
 * locked.
 */
#include "board/goals/LevelGoalService.h"

#include "app/log/LogManager.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "engine/util/Format.h"
#include "items/ItemType.h"
#include "level/GamePlaySceneUI.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/ui/top/CoinDisplay.h"
#include "level/ui/top/GoalDisplay.h"
#include "protocol/level/LevelData.pb.h"

LevelGoalService& LevelGoalService::Instance() {
    if (LevelGoalService* const service = Find()) return *service;
    if (!Scope()) throw NoSuchService("no goals without a level session");
    // The strategy chooses the object, which may be a subclass, so callers should go through this
    // method and not create the service themselves.
    return *Scope()->RegisterService<LevelGoalService>(LevelStrategyService::Instance().GetLevelGoalService());
}

std::string LevelGoalService::LevelGoal::ToString() const {
    return Format("{0} - {1}/{2}", GoalName, Amount, InitialAmount);
}

void LevelGoalService::LevelGoal::UpdateDisplay() const {
    // With 10 left, collecting a delayed item makes the amount 9 and the delayed count 1, so 10
    // stays on display. The arrival lowers the delayed count to 0, and 9 appears.
    if (GoalDisplay) GoalDisplay->UpdateAmount(Amount + DelayedCollectCount);
}

// Goals are appended without clearing the list, so a second call on the same service would list
// them twice.
void LevelGoalService::Initialize(const Data::Level::LevelData& levelData) {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    for (const auto& goal : levelData.goaldata()) {
        // Without a top panel the display stays null and the goals are still counted, so each use
        // of the display tests it first.
        GoalDisplay* const display = topPanel ? topPanel->InitializeGoalDisplay(goal) : nullptr;
        _levelGoals.push_back({goal.goaltype(), goal.amount(), goal.amount(), 0, display,
                               ItemTypeExtensions::ToItemName(GoalTypeExtensions::ToItemType(goal.goaltype()))});
        LogManager::LogInfo(LogTag::Goal, "Goal added: " + _levelGoals.back().ToString());
    }
}

void LevelGoalService::Destroy() {
    for (const LevelGoal& goal : _levelGoals) LogManager::LogInfo(LogTag::Goal, "Goal progress: " + goal.ToString());
}

const LevelGoalService::LevelGoal* LevelGoalService::FindGoal(int goalType) const {
    for (const LevelGoal& goal : _levelGoals)
        if (goal.GoalType == goalType) return &goal;
    return nullptr;
}

const LevelGoalService::LevelGoal* LevelGoalService::TryGetLevelGoal(int goalType) {
    const LevelGoal* const goal = FindGoal(goalType);
    if (!goal)
        LogManager::LogWarning(LogTag::Goal, Format("Goal display with goal type {0} does not exist!", goalType));
    return goal;
}
LevelGoalService::LevelGoal* LevelGoalService::FindToChange(int goalType) {
    // The cast is valid because the goals are stored as non-const objects in this service. A
    // missing goal is logged on the way.
    return const_cast<LevelGoal*>(TryGetLevelGoal(goalType));
}

int LevelGoalService::GetGoalCount(int goalType) {
    const LevelGoal* const goal = TryGetLevelGoal(goalType);
    return goal ? goal->Amount : 0;
}
int LevelGoalService::GetInitialGoalCount(int goalType) {
    const LevelGoal* const goal = TryGetLevelGoal(goalType);
    return goal ? goal->InitialAmount : 0;
}

void LevelGoalService::IncreaseGoal(int goalType) {
    LevelGoal* const goal = FindToChange(goalType);
    if (!goal) return;
    ++goal->Amount;
    goal->UpdateDisplay();
}

bool LevelGoalService::TryDecreaseGoal(int goalType, GoalCollect collect) {
    // Checked first so that a missing goal causes no warning. The result is true even if the goal
    // was already at zero and nothing was counted.
    if (!DoesGoalExist(goalType)) return false;
    DecreaseGoal(goalType, collect);
    return true;
}

bool LevelGoalService::DecreaseGoal(int goalType, GoalCollect collect) {
    LevelGoal* const goal = FindToChange(goalType);
    if (!goal) return false;
    // Keeps the amount from falling below zero.
    const bool isCounted = goal->Amount > 0;
    if (isCounted) {
        --goal->Amount;
        GoalDisplay* const display = goal->GoalDisplay.Get();
        // For a delayed item only this count rises now, and the animation is played on arrival.
        // The two match up only if the caller makes the same particle choice both times.
        if (collect.particle && display) display->IncreaseAnimationCount();
        if (collect.delayed)
            ++goal->DelayedCollectCount;
        else if (collect.particle && display)
            display->PlayCollectAnimation();
        goal->UpdateDisplay();
    }
    StateService& state = StateService::Instance();
    // Completion goes by the amounts, so the input can lock while the last items are still flying.
    // Once `WinLock` is locked, further items add no input lock.
    if (!IsGoalsCompleted() || state.WinLock.IsLocked()) return isCounted;
    // No further tap until the game loop has seen the win.
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    state.InputLock.Increase();
    return isCounted;
}

void LevelGoalService::DecreaseDelayedCollectCount(int goalType, bool playParticle) {
    LevelGoal* const goal = FindToChange(goalType);
    if (!goal) return;
    // The amount was lowered when the item was counted, so only the displayed number drops here.
    --goal->DelayedCollectCount;
    if (playParticle && goal->GoalDisplay) goal->GoalDisplay->PlayCollectAnimation();
    goal->UpdateDisplay();
}

bool LevelGoalService::IsGoalAvailable(int goalType) const {
    const LevelGoal* const goal = FindGoal(goalType);
    return goal && goal->Amount > 0;
}
bool LevelGoalService::IsGoalsCompleted() const {
    // An empty list counts as completed, which is why the subclass for modes without goals
    // overrides this to return false.
    return std::all_of(_levelGoals.begin(), _levelGoals.end(), [](const LevelGoal& goal) { return goal.Amount < 1; });
}
bool LevelGoalService::IsGoalCompleted(int goalType, bool includeDelayed) {
    const LevelGoal* const goal = TryGetLevelGoal(goalType);
    // With amount 0 and two items still flying, the result is true, or false if delayed items are
    // included.
    return goal && goal->Amount < 1 && !(includeDelayed && goal->DelayedCollectCount > 0);
}

Vec3 LevelGoalService::GetGoalDisplayPosition(int goalType) {
    const LevelGoal* const goal = TryGetLevelGoal(goalType);
    // The infinite position is also returned when the goal exists but has no display, so check for
    // it before aiming anything there.
    return goal && goal->GoalDisplay ? goal->GoalDisplay->Object()->Position() : InvalidGoalTargetPosition;
}

void LevelGoalService::IncreaseCoinDisplay() {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    CoinDisplay* const display = topPanel ? topPanel->GetCoinDisplay() : nullptr;
    // The shown text is itself the counter. Text that doesn't start with a number is read as 0 and
    // becomes 1.
    if (display)
        display->SetText(std::to_string(std::atoi(display->GetCurrentAmountText().c_str()) + 1), {0.34f, -0.212f},
                         TextAlignment::Center, 5);
}
