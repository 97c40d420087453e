#include "level/dialogs/quit/LevelQuitDialogDifficultyVariant.h"

#include "board/goals/LevelScoreService.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(LevelQuitDialogDifficultyVariant);

void LevelQuitDialogDifficultyVariant::Describe(Description<LevelQuitDialogDifficultyVariant>& d) {
    d.Base<LevelQuitDialog>();
    d.Field("RewardText", &LevelQuitDialogDifficultyVariant::RewardText);
}

void LevelQuitDialogDifficultyVariant::Initialize() {
    LevelQuitDialog::Initialize();
    RewardText->SetText("+" + std::to_string(LevelScoreService::BaseCoinReward()));
}
