#include "level/dialogs/quit/LevelQuitDialogDifficultyVariant.h"

#include "app/ui/widgets/NumberLabel.h"
#include "board/goals/LevelScoreService.h"

REGISTER_COMPONENT(LevelQuitDialogDifficultyVariant);

void LevelQuitDialogDifficultyVariant::Describe(Description<LevelQuitDialogDifficultyVariant>& d) {
    d.Base<LevelQuitDialog>();
    FIELD(RewardText);
}

void LevelQuitDialogDifficultyVariant::Initialize() {
    LevelQuitDialog::Initialize();
    RewardText->Set(LevelScoreService::BaseCoinReward());
}
