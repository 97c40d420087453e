/*
 * Compares the stars a player must have earned with those held and spent, and rebuilds the saved
 * progress where they differ. TryMigrate asks IsMigrationNeeded first, then lets Migrate replay
 * the purchases over the lists from GetOrderOfPlay, and stores the resulting episode, done tasks
 * and stars as one inventory change. Migrate works on plain numbers and stores nothing itself, so
 * the save is touched in TryMigrate alone.
 */
#include "episodes/tasks/StarTaskMigrateUtil.h"

#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/tasks/StarTaskActionStateService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/panels/StarPanel.h"
#include "home/panels/TopPanel.h"

static constexpr int MaxEpisodeNumber = StarTaskDataService::MaxEpisodeNumber;

void StarTaskMigrateUtil::TryMigrate() {
    if (!IsMigrationNeeded()) return;
    InventoryService& inventory = InventoryService::Instance();
    const TaskProgressStruct progress = Migrate(inventory.CurrentLevel(), inventory.TaskStarCount());
    inventory.ChangeTogether([&] {
        const AmountOptions unsent{.sync = false};
        inventory.SetItemAmount(InventoryType::Episode, progress.CurrentEpisodeId, unsent);
        // Bit n - 1 stands for task n, so three done tasks give (1 << 3) - 1 = 7, binary 111. This
        // takes the tasks paid for to be those with the lowest ids. The shift is done in 64 bits
        // because an int has no room for 31 tasks or more.
        inventory.SetItemAmount(InventoryType::Action, (int64_t(1) << progress.CurrentTaskId) - 1, unsent);
        inventory.SetItemAmount(InventoryType::TaskStar, progress.StarAmount, unsent);
        UserPropertiesDao::Instance().SetKey("tutorial_task_button_need", "1");
        return true;
    });
    inventory.SendInventoryToBackend();
    if (const MainSceneUI* const home = MainSceneUI::Find()) home->Panels->TopPanel->StarPanel->UpdateStarAmount();
}

bool StarTaskMigrateUtil::IsMigrationNeeded() {
    const auto answer = [](bool isNeeded, const std::string& reason) {
        LogManager::Log(isNeeded ? LogLevel::Warning : LogLevel::Info, LogTag::DidaRuvu, reason);
        return isNeeded;
    };
    const InventoryService& inventory = InventoryService::Instance();
    const int episodeId = inventory.CurrentEpisodeId();
    if (episodeId > MaxEpisodeNumber)
        return answer(false, "User passed max episode count for this client so migration is not required!");
    if (episodeId < 1) return answer(true, "Star road to star task migration is required!");

    // Sums the held stars, the price of the finished episodes and the done tasks of the current
    // one. With 2 held and 5 spent the sum is 7, which fits level 8.
    int64_t stars = inventory.TaskStarCount();
    for (int finished = 1; finished < episodeId; ++finished)
        for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(finished)) stars += task.StarAmount;
    const DoneTasks done{inventory.CurrentEpisodeActions()};
    for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(episodeId)) {
        if (!done.Has(task.ActionId)) continue;
        // A done task with an open prerequisite condemns the save even if the star sum would fit,
        // so this is tested before the sum is compared.
        if (!StarTaskActionStateService::CheckPrerequisites(task.PrerequisiteText, done))
            return answer(true, Format("Task with action id {0} is set as done in current episode action data but "
                                       "prerequisites of it are not obtained! Migration is required.",
                                       task.ActionId));
        stars += task.StarAmount;
    }
    const int expected = inventory.CurrentLevel() - 1;
    if (stars == expected) return answer(false, "Current state of episode data is consistent, no migration is needed.");
    return answer(true, Format("Calculated spent star count ({0}) is not equal to expected star count ({1})! "
                               "Migration is required. ",
                               stars, expected));
}

TaskProgressStruct StarTaskMigrateUtil::Migrate(int currentLevel, int currentStarCount) {
    // The stars to spend again: level 11 with 3 held leaves 7. It can be negative when more are
    // held than were won; then no task is paid for, and the sum in the return value cuts the held
    // stars down to level - 1.
    int starsLeft = currentLevel - currentStarCount - 1;
    int episodeId = 1;
    size_t paid = 0;
    // A fully paid episode moves on with paid back at 0. If the stars cover the last episode too,
    // the loop ends one above it, which IsMigrationNeeded accepts as finished.
    for (; episodeId <= MaxEpisodeNumber; ++episodeId, paid = 0) {
        const std::vector<const StarActionData*> tasks = GetOrderOfPlay(episodeId);
        while (paid < tasks.size() && tasks[paid]->StarAmount <= starsLeft) starsLeft -= tasks[paid++]->StarAmount;
        if (paid == tasks.size()) continue;
        // With prices 1, 2, 2, 1, 3, the third task ending a set and 7 stars, four tasks are paid
        // and 1 star is left. The fourth is refunded, so the result is 3 tasks and 2 stars on top
        // of the held ones.
        while (paid > 0 && tasks[paid - 1]->Type != StarActionType::RevealAndNextSet)
            starsLeft += tasks[--paid]->StarAmount;
        break;
    }
    LogManager::LogWarning(LogTag::DidaRuvu,
                           Format("User at {0} level, migrated to episode #{1} task #{2} with {3} stars", currentLevel,
                                  episodeId, int(paid), starsLeft));
    return {episodeId, int(paid), currentStarCount + starsLeft};
}

std::vector<const StarActionData*> StarTaskMigrateUtil::GetOrderOfPlay(int episodeId) {
    const std::vector<StarActionData>& tasks = StarTaskDataService::GetEpisodeCards(episodeId);
    std::vector<const StarActionData*> order;
    DoneTasks done;
    while (order.size() < tasks.size()) {
        // The search restarts at the front after each task, so among the unlocked tasks the first
        // in the list wins. If task 3 needs task 4, the order is 1, 2, 4, 3.
        const auto next = std::ranges::find_if(tasks, [&](const StarActionData& task) {
            return !done.Has(task.ActionId) &&
                   StarTaskActionStateService::CheckPrerequisites(task.PrerequisiteText, done);
        });
        // Nothing more can be unlocked, as with prerequisites that wait for each other. Without
        // this exit the loop would not end; the list returned then lacks the locked tasks.
        if (next == tasks.end()) {
            LogManager::LogError(LogTag::DidaRuvu, "Migration data is not stable");
            break;
        }
        order.push_back(&*next);
        done.Add(next->ActionId);
    }
    return order;
}
