/*
 * Extends the quit dialog with the base coin reward, shown with a plus sign.
 */
#include "level/dialogs/LevelQuitDialogDifficultyVariant.h"

#include "board/LevelScoreService.h"
#include "engine/render/Text.h"

REGISTER_COMPONENT(LevelQuitDialogDifficultyVariant);

void LevelQuitDialogDifficultyVariant::Describe(Description<LevelQuitDialogDifficultyVariant>& d) {
    d.Base<LevelQuitDialog>();
    d.Field("RewardText", &LevelQuitDialogDifficultyVariant::RewardText);
}

void LevelQuitDialogDifficultyVariant::Initialize() {
    // The base sets up the shared parts first; a reward of 20 reads +20.
    LevelQuitDialog::Initialize();
    RewardText->SetText("+" + std::to_string(LevelScoreService::BaseCoinReward()));
}
