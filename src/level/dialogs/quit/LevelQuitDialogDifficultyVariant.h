#pragma once

#include "level/dialogs/quit/LevelQuitDialog.h"

class NumberLabel;

/// The variant for hard levels, which reminds the player of their coin reward.
class LevelQuitDialogDifficultyVariant final : public LevelQuitDialog {
public:
    static void Describe(Description<LevelQuitDialogDifficultyVariant>& d);
    Ref<NumberLabel> RewardText;
    void Initialize() override;
};
