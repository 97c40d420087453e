/*
 * Connects a rescue level to RescueLevelService, which decides on winning, losing and abandoning
 * and supplies the figures for analytics. The strategy itself handles the scene: panels, dialogs
 * and the board's offset, some of which depend on whether the theme is water or lava. The theme is
 * read from the selected level data each time it is needed. The service is started after the
 * default session start, and its countdown is stopped before the retry dialog appears.
 */
#include "level/strategies/RescueLevelStrategy.h"

#include "app/dialog/DialogService.h"
#include "board/Level.h"
#include "board/loading/LevelDataService.h"
#include "engine/util/Json.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/ModeRetryDialog.h"
#include "level/rescue/RescueLevelService.h"
#include "level/rescue/RescueWinLevel.h"
#include "protocol/level/LevelData.pb.h"

// Takes the place of the default offset on water levels; it is not added to it.
static constexpr float WaterLevelContainerOffset = -1.5f;

// False also when no level data is selected, so the lava dialog and the default offset serve as
// the fallback.
static bool IsWaterLevel() {
    const auto& level = LevelDataService::Instance().SelectedLevelData();
    return level && level->rescueleveltheme() == RescueLevelTheme::Water;
}

RescueLevelStrategy::RescueLevelStrategy() : PartyLevelStrategy(::LevelType::Rescue, "Rescue") {}

std::string RescueLevelStrategy::GetLevelQuitDialogPath() {
    return IsWaterLevel() ? "UI/RescueLevel/RescueLevelQuitDialogWater" : "UI/RescueLevel/RescueLevelQuitDialogLava";
}

bool RescueLevelStrategy::CanClearSelectedLevelData() {
    const auto& data = Level::Instance().Data;  // null if the level could not be opened
    return !data || data->levelno() != 1;       // after level 1 the next level is already selected
}

float RescueLevelStrategy::GetLevelContainerOffset() {
    return IsWaterLevel() ? WaterLevelContainerOffset : DefaultLevelStrategy::GetLevelContainerOffset();
}

void RescueLevelStrategy::CreateUI() {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    // Must come before the next call, which uses the new bottom panel without a null check. The
    // base CreateUI is not called.
    ui.CreateTopAndBottomPanels(GetTopPanelPath(), GetBottomPanelPath());
    ui.BottomPanelController->HideFloor();  // it would hide the start of the lava or water
}

void RescueLevelStrategy::OnLevelSessionStart() {
    // Names DefaultLevelStrategy instead of the direct parent, so a version in PartyLevelStrategy
    // would be bypassed.
    DefaultLevelStrategy::OnLevelSessionStart();
    RescueLevelService::Instance().OnLevelStart();
}

bool RescueLevelStrategy::CheckLevelWinCondition() { return RescueLevelService::Instance().IsLevelWinConditionMet(); }
bool RescueLevelStrategy::CheckLevelLoseCondition() { return RescueLevelService::Instance().IsTimerRunOut(); }
// A stuck board ends the attempt through the service; no life is handed back here as it is on main
// levels.
void RescueLevelStrategy::OnNoPossibleMoves() { RescueLevelService::Instance().Abandon(); }

void RescueLevelStrategy::LoseLevel() {
    // The clock stops first, so it cannot go on running behind the retry dialog.
    RescueLevelService::Instance().StopCountdown();
    GamePlaySceneUI::Instance().SetSettingsMenuEnabled(false);
    // Has to precede the opening of the retry dialog, which it would otherwise close as well.
    DialogService::Instance().CloseAllDialogs({.animate = false});
    ModeRetryDialog::Open();
}

void RescueLevelStrategy::StartWinSequence() {
    // Attached to the object of the level session, so the win sequence cannot outlive that object.
    ScopeManager::LevelSessionScope()->ScopeObject()->AddComponent<RescueWinLevel>();
    RescueLevelService::ClaimRewards();
}

void RescueLevelStrategy::FillLevelEndStatusData(Json& json) {
    DefaultLevelStrategy::FillLevelEndStatusData(json);
    // Find is used because the service may be absent; the default fields are already written by
    // then and remain in the report.
    const RescueLevelService* const rescue = RescueLevelService::Find();
    if (!rescue) return;  // the attempt failed to start
    json.Set("rescue_time", rescue->RescueTime());
    json.Set("rescue_time_limit", rescue->RescueTimeLimit());
    // Any theme other than water is reported as lava, in line with IsWaterLevel.
    json.Set("rescue_theme", rescue->LevelTheme == RescueLevelTheme::Water ? "Water" : "Lava");
    json.Set("rescue_current_goal", rescue->CurrentGoalIndex());
    json.Set("rescue_target_score", rescue->GoalCount());
}
