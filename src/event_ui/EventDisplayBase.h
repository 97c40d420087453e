#pragma once

#include "engine/assets/Template.h"

class SpriteRenderer;
class Text;

/// The plate behind a display, with its line for the remaining time.
class EventDisplayBackgroundAndTimerView final : public Component {
public:
    static void Describe(Description<EventDisplayBackgroundAndTimerView>& d);

    Ref<Text> RemainingTimeText;
    Ref<SceneObject> BackgroundContainer;
    Ref<SpriteRenderer> BackgroundFillSprite;

    void Destroy() { ::Destroy(Object()); }
};

/// Base of the small displays in the home scene's side panels. A display that a panel creates also has
/// `static bool ShouldBeShown()` and `static constexpr const char* TemplatePath`.
///
/// Author it on the "UI" layer. The plate is 2 units wide and uses the orders 10 to 12 for its disc and 30 to 31 for
/// its timer, so the display's picture goes between them.
class EventDisplayBase : public Component {
public:
    using Plate = EventDisplayBackgroundAndTimerView;
    static constexpr const char* FinishedText = "Finished";
    static constexpr const char* ClaimText = "Claim";
    static void Describe(Description<EventDisplayBase>& d);

    Ref<SceneObject> ScaleFixer;        // holds the content; the panel scales it
    Ref<SceneObject> DisplayContainer;  // optional parent of the plates
    /// How far the plate's disc is moved down.
    float EventDisplayBackgroundPositionOffset = 0;
    Ref<Plate> CurrentEventDisplayBackgroundView;

    virtual void Initialize() = 0;
    /// Shows the green plate while a reward waits, otherwise the default one. Call it whenever that may have changed.
    virtual void UpdateBackgroundAndTimerView();
    virtual Plate* PrepareBackgroundAndTimerView(const Template<Plate>& plateTemplate);
    /// Returns true while a reward waits to be claimed.
    virtual bool CheckRewardStatus() const { return false; }
    virtual void Destroy() { ::Destroy(Object()); }

    void SetPosition(Vec3 position) { Object()->SetLocalPosition(position); }
    void SetScale(float scale) { ScaleFixer->SetLocalScale(scale); }

private:
    Ref<Plate> _defaultEventDisplayBackgroundView, _claimEventDisplayBackgroundView;
};
