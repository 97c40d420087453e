#pragma once

#include "level/dialogs/quit/LevelQuitDialog.h"

/// Of hard levels: reminds of the coins they pay.
class LevelQuitDialogDifficultyVariant final : public LevelQuitDialog {
public:
    static void Describe(Description<LevelQuitDialogDifficultyVariant>& d);
    Ref<Text> RewardText;
    void Initialize() override;
};
