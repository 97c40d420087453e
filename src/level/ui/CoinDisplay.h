/*
 * Represents the coin counter as a target: GoalPosition gives its own object's position unless a
 * subclass overrides it, and the amount text is a constant zero.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "engine/render/Text.h"

/// The coin counter of the top panel.
class CoinDisplay : public Component {
public:
    static void Describe(Description<CoinDisplay>& d) { NOT_BUILT_YET("coin displays"); }
    virtual Vec3 GoalPosition() const { return Object()->Position(); }
    void SetText(const std::string& text, Vec2 position, TextAlignment alignment, float fontSize) {}
    std::string GetCurrentAmountText() const { return "0"; }
    void IncreaseAnimationCount() {}
    virtual void PlayCollectAnimation() {}
};
