#include "level/dialogs/LevelRetryDialogDifficultyVariant.h"

#include "board/goals/LevelScoreService.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(LevelRetryDialogDifficultyVariant);

void LevelRetryDialogDifficultyVariant::Describe(Description<LevelRetryDialogDifficultyVariant>& d) {
    d.Base<LevelRetryDialog>();
    d.Field("RewardText", &LevelRetryDialogDifficultyVariant::RewardText);
}

void LevelRetryDialogDifficultyVariant::Initialize() {
    LevelRetryDialog::Initialize();
    RewardText->SetText("+" + std::to_string(LevelScoreService::BaseCoinReward()));
}
