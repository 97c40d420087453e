/*
 * Decides which home tutorial is due, from the first episode's tasks, the star balance, the
 * current level, the events and the shown keys in the user properties. The conditions write
 * nothing themselves. Those for the star tasks are built from the small helpers at the top.
 */
#include "tutorials/home/HomeTutorialConditions.h"

#include "board/loading/LevelDataService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "tutorials/MainTutorialService.h"

using Tutorials = MainTutorialService;

static constexpr int LastTaskId = 5, LeaderboardTutorialStage = 3;

static bool IsShown(const char* key) { return UserPropertiesDao::Instance().HasKey(key); }
static const StarActionData& FirstEpisodeTask(int taskId) { return StarTaskDataService::GetTask(1, taskId); }

// A task is next when it is open and the one before it is done. Task 2 needs task 1 done; task 1
// has no predecessor, so task 0 is not looked up.
static bool IsNextTask(int taskId) {
    const StarTaskService& tasks = StarTaskService::Instance();
    // The purchase of the last task has already cleared all of them.
    return tasks.CurrentEpisodeId == 1 && !tasks.IsCelebrationPending() && !FirstEpisodeTask(taskId).Done() &&
           (taskId == 1 || FirstEpisodeTask(taskId - 1).Done());
}

// A balance equal to the price is enough.
static bool CanAfford(int taskId) {
    return StarTaskService::Instance().GetCurrentStarAmount() >= FirstEpisodeTask(taskId).StarAmount;
}

bool TaskMapButtonTutorialCondition::CheckTriggerCondition() const {
    return IsNextTask(1) && CanAfford(1) && !IsShown(Tutorials::DidShowTaskButtonTutorialKey);
}

// The star balance is left out, so this can hold at the same time as the second task's condition.
bool PlayButtonTutorialCondition::CheckTriggerCondition() const {
    return IsNextTask(2) && !IsShown(Tutorials::DidShowPlayButtonTutorialKey);
}

// Needs no shown key: once task 2 is done, `IsNextTask(2)` is false.
bool SecondTaskMapButtonTutorialCondition::CheckTriggerCondition() const { return IsNextTask(2) && CanAfford(2); }

bool EpisodeCompleteTutorialCondition::CheckTriggerCondition() const {
    return StarTaskService::Instance().ShownEpisodeId == 1 && !FirstEpisodeTask(LastTaskId).Done() &&
           !IsShown(Tutorials::DidShowEpisodeCompleteTutorialKey);
}

bool TeamPageTutorialCondition::CheckTriggerCondition() const {
    if (!ScopeManager::IsLevelSessionExists()) return false;
    const LevelDataService& level = LevelDataService::Instance();
    // The first showing depends on the level alone. The second also needs a player without a team,
    // an unset key and no active league event.
    if (level.LevelType == LevelType::Main && level.LevelNo == Tutorials::TeamPageTutorialLevel) return true;
    return level.LevelNo >= Tutorials::SecondTeamPageTutorialLevel && UserService::Instance().TeamId() == 0 &&
           !IsShown(Tutorials::DidShowTeamPageTutorialSecondTimeKey) &&
           !ChampionsLeagueEventService::Instance().IsActiveEventExist();
}

bool LeaderboardPageTutorialCondition::CheckTriggerCondition() const {
    return ScopeManager::IsLevelSessionExists() && !IsShown(Tutorials::DidShowLeaderboardPageTutorialSecondTimeKey) &&
           ChampionsLeagueEventService::Instance().CurrentStage() == LeaderboardTutorialStage;
}

bool PartyTutorialCondition::CheckTriggerCondition() const {
    return LevelDataService::Instance().LevelNo == Tutorials::PartyTutorialLevel;
}
