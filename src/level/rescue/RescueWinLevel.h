#pragma once

#include "level/win/AbstractWinLevel.h"

/// The end of a won rescue level: Orvo escapes, the board and the panels leave, and the won dialog opens.
class RescueWinLevel final : public AbstractWinLevel {
public:
    static void Describe(Description<RescueWinLevel>& d) { d.Base<AbstractWinLevel>(); }

    void OnStart() override;

private:
    Routine PlayWinLevelAnimations() override;
    void ShowWinDialog() override;
};
