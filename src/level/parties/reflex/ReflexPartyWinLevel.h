#pragma once

#include "level/win/AbstractWinLevel.h"

/// Pays the party's rewards at once. Then the board drops away and the disco ball comes down to the middle.
class ReflexPartyWinLevel final : public AbstractWinLevel {
public:
    static void Describe(Description<ReflexPartyWinLevel>&) {}

    void OnStart() override;

private:
    Routine PlayWinLevelAnimations() override;
    void PlayExitSequence();
    void ShowWinDialog() override { RevealWonDialog("UI/Party/Reflex/ReflexLevelWonDialog"); }
};
