#pragma once

#include "level/win/AbstractWinLevel.h"

/// The board drops away and the disco ball comes down to the middle.
class ReflexPartyWinLevel final : public AbstractWinLevel {
public:
    static void Describe(Description<ReflexPartyWinLevel>&) {}

    /// Pays the party's rewards. Call it in the transaction of the win.
    void StoreWin();
    void OnStart() override;

private:
    Routine PlayWinLevelAnimations() override;
    void PlayExitSequence();
    void ShowWinDialog() override { RevealWonDialog("UI/Party/Reflex/ReflexLevelWonDialog"); }
};
