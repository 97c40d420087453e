#pragma once

#include "level/dialogs/LevelRetryDialog.h"

/// Of hard levels: reminds of the coins they pay.
class LevelRetryDialogDifficultyVariant final : public LevelRetryDialog {
public:
    static void Describe(Description<LevelRetryDialogDifficultyVariant>& d);
    Ref<Text> RewardText;
    void Initialize() override;
};
