#pragma once

#include "level/dialogs/LevelRetryDialog.h"

class NumberLabel;

/// The variant for hard levels, which reminds the player of their coin reward.
class LevelRetryDialogDifficultyVariant final : public LevelRetryDialog {
public:
    static void Describe(Description<LevelRetryDialogDifficultyVariant>& d);
    Ref<NumberLabel> RewardText;
    void Initialize() override;
};
