#include "level/dialogs/LevelRetryDialogDifficultyVariant.h"

#include "app/ui/widgets/NumberLabel.h"
#include "board/goals/LevelScoreService.h"

REGISTER_COMPONENT(LevelRetryDialogDifficultyVariant);

void LevelRetryDialogDifficultyVariant::Describe(Description<LevelRetryDialogDifficultyVariant>& d) {
    d.Base<LevelRetryDialog>();
    FIELD(RewardText);
}

void LevelRetryDialogDifficultyVariant::Initialize() {
    LevelRetryDialog::Initialize();
    RewardText->Set(LevelScoreService::BaseCoinReward());
}
