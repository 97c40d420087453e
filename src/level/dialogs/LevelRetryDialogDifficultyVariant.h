#pragma once

#include "level/dialogs/LevelRetryDialog.h"

/// The variant for hard levels, which reminds the player of their coin reward.
class LevelRetryDialogDifficultyVariant final : public LevelRetryDialog {
public:
    static void Describe(Description<LevelRetryDialogDifficultyVariant>& d);
    Ref<Text> RewardText;
    void Initialize() override;
};
