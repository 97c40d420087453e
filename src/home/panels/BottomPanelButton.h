#pragma once

#include "engine/animation/Tween.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class BoxCollider;
class InfoIndicator;
class Text;

/// Turns to one page. Wide with a large picture while that page is shown, narrow otherwise.
class BottomPanelButton : public Component {
public:
    static void Describe(Description<BottomPanelButton>& d);

    Ref<SceneObject> ActiveButtonContainer, ActiveButtonSpriteTransform, PassiveButtonContainer,
        PassiveButtonSpriteTransform;
    Ref<Text> ActiveText;
    Ref<::ActionButton> ActionButton;
    Ref<BoxCollider> ButtonCollider;
    Ref<::InfoIndicator> InfoIndicator;

    void Initialize(int pageIndex, float inactiveButtonWidth);
    void EnableButton(bool state, bool animated);
    /// Lifts the button above a tutorial's dimmed screen. `onTouch` runs after a tap has changed the page.
    void HighlightForTutorial(bool highlight, std::function<void()> onTouch);
    /// Colours as in `InfoIndicator`.
    void UpdateInfoIndicator(bool show, int color, const std::string& text);

    void OnDestroy() override { _playSequence.Kill(); }

protected:
    virtual bool GetLockCheck() const;

private:
    void Touched();
    void PlayEnableAnimation();

    Sequence _playSequence;
    Vec3 _passiveButtonInitialPosition;
    Vec2 _passiveSpriteInitialScale;
    int _pageIndex = 0;
    std::function<void()> _onTouch;
    Vec2 _infoIndicatorPassivePosition{0.426f, 0.62f}, _infoIndicatorActivePosition{0.676f, 1.239f};
};

/// Always returns to the episode page, except while a film is playing.
class EpisodePageBottomPanelButton final : public BottomPanelButton {
public:
    static void Describe(Description<EpisodePageBottomPanelButton>& d) { d.Base<BottomPanelButton>(); }

protected:
    bool GetLockCheck() const override;
};
