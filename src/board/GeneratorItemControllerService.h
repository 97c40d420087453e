#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

class GeneratorItem;

/// Chooses what generators throw, and where.
class GeneratorItemControllerService final : public GamePlayScoped<GeneratorItemControllerService> {
public:
    void RegisterGenerator(GeneratorItem&) { NOT_BUILT_YET("throws of the generators"); }
    void DeregisterGenerator(GeneratorItem&) {}
    /// The missiles on their way to generators already cover all that is left to throw.
    bool PlaneMachineFinalHitCheck(const GeneratorItem&) const { return false; }
};
