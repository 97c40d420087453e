/*
 * Offers a rescue level at certain main levels and starts it. The current main level is looked up
 * in a table, and the result is used to decide on the offer, to choose the dialog by theme and to
 * select the level. PlayCurrentLevel also opens the gameplay scene, while SetSelectedCurrentLevel
 * stops at the selection. Both record the exclusive level as played only after the selection has
 * succeeded.
 */
#include "level/rescue/RescueApplicationService.h"

#include "analytics/UserFlowStatisticsService.h"
#include "analytics/hosted/FirebaseService.h"
#include "app/dialog/DialogService.h"
#include "app/files/FileService.h"
#include "app/scene/SceneManager.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "level/rescue/RescueLevelIndexes.h"
#include "level/rescue/dialogs/RescueLevelInfoDialog.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

int RescueApplicationService::FindMappedLevelToCurrentLevel() const {
    const int currentLevel = InventoryService::Instance().CurrentLevel();
    for (const auto& [mainLevel, rescueLevel] : RescueLevelIndexes)
        if (mainLevel == currentLevel) return rescueLevel;
    // A main level without a rescue level gives -1, so callers test for a negative number.
    return -1;
}

// For callers that are about to play, where a missing entry is an error worth logging.
// ShouldPlayRescueLevel uses the plain lookup, as most main levels may simply have none.
int RescueApplicationService::RequireMappedLevel() const {
    const int level = FindMappedLevelToCurrentLevel();
    if (level < 0) FirebaseService::LogException("Mapped rescue level couldn't be found!");
    return level;
}

bool RescueApplicationService::ShouldPlayRescueLevel() const {
    // With a current level of 50, a last played level of 40 allows the offer, and 50 or more
    // blocks it.
    return FindMappedLevelToCurrentLevel() >= 0 &&
           UserPropertiesDao::Instance().LastPlayedExclusiveLevel() < InventoryService::Instance().CurrentLevel();
}

int RescueApplicationService::GetRescueLevelTheme(int levelNo) const {
    const auto strategy = LevelStrategyService::Instance().GetStrategy(LevelType::Rescue);
    const auto level =
        FileService::Instance().LoadLevel(strategy->GetLevelName(levelNo), strategy->GetLevelFolder(), true);
    // A level that can't be loaded falls back to the lava theme, so the dialog still has a prefab
    // to open.
    return level ? level->rescueleveltheme() : RescueLevelTheme::Lava;
}

void RescueApplicationService::ShowInfoDialog(UserFlowAction action) {
    UserFlowStatisticsService::Instance().CurrentAction = action;
    DialogService::Instance().OpenDialog<RescueLevelInfoDialog>(GetRescueLevelTheme() == RescueLevelTheme::Water
                                                                    ? "UI/RescueLevel/RescueLevelInfoDialogWater"
                                                                    : "UI/RescueLevel/RescueLevelInfoDialogLava");
}

bool RescueApplicationService::PlayCurrentLevel() {
    const int level = RequireMappedLevel();
    // Returning here leaves the last played level as it was, so the rescue level can still be
    // offered.
    if (level < 0 || !PlayRescueLevel(level)) return false;
    UserService::Instance().UpdateLastPlayedExclusiveLevel();
    return true;
}

bool RescueApplicationService::PlayRescueLevel(int rescueLevel) {
    const auto select = [rescueLevel] {
        return LevelDataService::Instance().SetSelectedLevel(rescueLevel, LevelType::Rescue);
    };
    // The first call finds out whether the level can be selected before the scene changes. The
    // same function is then passed on to select it again.
    if (!select()) return false;
    SceneManager::Instance().OpenGameplayScene(select);  // the closing scene may still change the selection
    return true;
}

bool RescueApplicationService::SetSelectedCurrentLevel() {
    const int level = RequireMappedLevel();
    if (level < 0) return false;
    // The action is set before the selection and stays set even when that fails.
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::RescueLevelPlayButton;
    if (!LevelDataService::Instance().SetSelectedLevel(level, LevelType::Rescue)) return false;
    UserService::Instance().UpdateLastPlayedExclusiveLevel();
    return true;
}
