#pragma once

#include <memory>

#include "app/scopes/ServiceScope.h"
#include "engine/animation/Tween.h"

class Cell;
class ComboMatchGroup;

/// Pulls touching special items together onto the tapped cell, replaces them by one combo item and launches it at once.
class ComboService final : public LevelSessionScoped<ComboService> {
public:
    void LaunchCombo(std::shared_ptr<ComboMatchGroup> matchGroup, Cell& clickedCell);
    void Destroy() override { _animationSequence.Kill(); }

private:
    static void OnCollectAnimationEnded(ComboMatchGroup& matchGroup, Cell& clickedCell);
    Sequence _animationSequence;
};
