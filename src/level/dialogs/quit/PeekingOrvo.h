#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

/// Orvo looking over a dialog's banner. In a level, he leaves his place in the top panel for that.
class PeekingOrvo final : public Component {
public:
    static void Describe(Description<PeekingOrvo>& d) { d.Base<Component>(); }

    void OnEnable() override { ShowInTopPanel(false); }
    void OnDisable() override { ShowInTopPanel(true); }

private:
    void ShowInTopPanel(bool show);

    Tween _fade;
};
