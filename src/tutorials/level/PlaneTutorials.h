#pragma once

#include "tutorials/level/GameTutorial.h"

/// Points at the plane's bar when it first fills, and holds the plane back until the player continues.
class PlaneProgressTutorial final : public GameTutorial {
public:
    explicit PlaneProgressTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Plane Progress Tutorial"; }

private:
    void HighlightArea() override;
    void CleanUp() override;

    LockHold _logicHold;
};

/// Waits for the plane to land, has the player tap it, and lights the cells that its missiles hit.
class PlaneTriggerTutorial final : public GameTutorial {
public:
    explicit PlaneTriggerTutorial(DefaultTutorialDialog& dialog);
    std::string GetTutorialName() const override { return "Plane Trigger Tutorial"; }

private:
    void Begin() override { Run(WaitForPlaneAndStartTutorial()); }
    Routine WaitForPlaneAndStartTutorial();
    static std::optional<GridPoint> FindPlane();
    bool FitsLevel() const override { return FindPlane().has_value(); }
    void HighlightArea() override;
    Routine WaitForPlaneLaunchAndHighlight();
    void HighlightTargets();
    void CleanUp() override;

    int _shouldBeExecutedMissileCount = 0;
    Subscription _missileHit;
};
