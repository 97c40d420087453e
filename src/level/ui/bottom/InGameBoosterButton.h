#pragma once

#include "app/ui/touch/ActionButton.h"

class RendererBase;

/// `FreeUse` while the level that introduces the booster is played.
NAMED_ENUM(BoosterState, Default = 0, Locked = 1, FreeUse = 2);

/// A booster in the bottom panel.
class InGameBoosterButton final : public ActionButton {
public:
    static void Describe(Description<InGameBoosterButton>& d);

    Ref<SceneObject> ActiveContainer;  // shown when it can be used
    Ref<SceneObject> LockIndicator, FreeIndicator, HighlightIndicator;
    /// All renderers of the button; the third is the amount badge.
    std::vector<Ref<RendererBase>> Renderers;

    void SetState(BoosterState state);
    BoosterState State() const { return _state; }
    void HighlightButton(bool highlight);
    /// Lifts the button above the dimmed screen. Tapping it ends the tutorial.
    void EnableTutorialMode();
    void SetSortingLayerId(int layerId);

    void Invoke(Vec2 touchPosition) override;

private:
    void UpdateButton();

    BoosterState _state = BoosterState::Default;
    bool _highlight = false;
    bool _tutorialMode = false;
};
