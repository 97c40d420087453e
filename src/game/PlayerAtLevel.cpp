#include "game/PlayerAtLevel.h"

#include "board/boosters/BoosterService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "level/rescue/RescueLevelIndexes.h"
#include "tutorials/GameTutorialService.h"
#include "tutorials/ItemIntroductionLevels.h"

namespace {

/// Buys the tasks in order, with all stars but the one that was just won. Their gifts are not given.
void SetProgress(int level) {
    int stars = level - 1, episodeId = 1;
    DoneTasks done;
    const auto buyEpisode = [&] {
        for (const StarActionData* const task : StarTaskMigrateUtil::GetOrderOfPlay(episodeId)) {
            if (task->StarAmount >= stars) return false;
            stars -= task->StarAmount;
            done.Add(task->ActionId);
        }
        return true;
    };
    for (; episodeId <= StarTaskDataService::MaxEpisodeNumber && buyEpisode(); ++episodeId) done = {};

    InventoryService& inventory = InventoryService::Instance();
    inventory.SetItemAmount(InventoryType::Level, level, {.sync = false});
    inventory.SetItemAmount(InventoryType::TaskStar, stars, {.sync = false});
    inventory.SetItemAmount(InventoryType::Episode, episodeId, {.sync = false});
    inventory.SetItemAmount(InventoryType::Action, done.Bits, {.sync = false});
}

void MarkTutorialsSeen(int level) {
    struct Tutorial {
        const char* key;
        int shownAtLevel;
    };
    static constexpr Tutorial tutorials[] = {
        {"tutorial_task_button", 3},
        {"tutorial_task_dialog", 3},
        {"tutorial_play_button", 3},
        {"tutorial_second_task_button", 4},
        {"tutorial_move", 6},
        {"tutorial_episode_complete", 9},
        {"tutorial_hammer", BoosterService::HammerLevel},
        {"tutorial_wrecking_ball", BoosterService::AnvilAndGloveLevel},
        {"tutorial_dice", BoosterService::DiceLevel},
        {"tutorial_team_page_second_time", 100},
    };
    for (const auto& [key, shownAtLevel] : tutorials)
        if (shownAtLevel < level) UserPropertiesDao::Instance().SetKey(key, "1");
}

/// The champions league plays earlier levels again.
void MarkItemsIntroduced(int level) {
    for (const ItemIntroductionLevels::Introduction& introduction : ItemIntroductionLevels::All)
        if (introduction.levelNo < level)
            UserPropertiesDao::Instance().SetKey(
                Format(GameTutorialService::DidShowItemIntroductionTutorialKey, introduction.levelNo), "1");
}

/// Includes the rescue level that comes right before `level`, so that the play button opens the main level.
void MarkRescueLevelsPassed(int level) {
    int lastOffer = 0;
    for (const RescueLevelIndex& index : RescueLevelIndexes)
        if (index.mainLevel <= level) lastOffer = index.mainLevel;
    if (lastOffer == 0) return;
    UserPropertiesDao::Instance().SetLastPlayedExclusiveLevel(lastOffer);
    UserPropertiesDao::Instance().SetKey("tutorial_rescue_level", "1");
}

}  // namespace

// A feature that stores something on the way to a level adds its step here.
void MakePlayerAtLevel(int level) {
    SetProgress(level);
    MarkTutorialsSeen(level);
    MarkItemsIntroduced(level);
    MarkRescueLevelsPassed(level);
}
