#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

class Cell;

/// Brings a plane machine onto the board when the progress bar is full.
class PlaneMachineGeneratorService final : public GamePlayScoped<PlaneMachineGeneratorService> {
public:
    void Update() { NOT_BUILT_YET("plane machines"); }
    void Reset() {}
    /// Points for the progress bar, carried there by sparks from a place in the world.
    void AddScore(Vec3 startPosition, int score, float particleDelay, bool playParticle) {}
    /// Bound for that cell, or for any.
    bool IsThereAnyUpcomingPlane(const Cell* cell = nullptr) const { return false; }
    Routine TryCreateAllPlaneMachines() { co_return; }
};
