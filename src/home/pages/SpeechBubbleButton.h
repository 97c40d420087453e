#pragma once

class ActionButton;
class VerticalScrollableArea;

/// A bubble with one button that pops up at a point, with its arrow towards it. Its parts are in the template
/// "UI/Pages/Shared/SpeechBubble".
class SpeechBubbleButton : public Component {
public:
    static void Describe(Description<SpeechBubbleButton>& d);

    Ref<::ActionButton> ActionButton;
    Ref<SceneObject> PositionOffset;  // carries the body and the arrow
    Ref<SpriteRenderer> Arrow;

    bool ViewActive = false;
    Vec3 LastSetPosition;          // infinite after `Hide`
    float ArrowFlipThreshold = 0;  // at and above this y the bubble hangs below its point

    virtual void Initialize();
    void Show(Vec3 position, bool animated);
    void Hide(bool animated);
    /// Closes the bubble if it is open for the same target; otherwise pops it up at `position`.
    void Toggle(Vec3 position, bool isSameTarget);
    void Enable(bool enable);

protected:
    virtual void SetArrowFlipThreshold();
    virtual Vec3 GetViewOffset(bool shouldShowArrowAtTop) const { return {}; }

private:
    void UpdateArrowPosition(bool isAtTop);
    void ScaleBubble(float scale, float duration, Ease ease, bool animated);

    Tween _showSequence;
};

/// A bubble that points at a row of a list.
class RowBubbleButton : public SpeechBubbleButton {
public:
    /// Closes the bubble when the player scrolls the list. Otherwise it moves with the rows, such as when the list
    /// returns from beyond its end.
    void Follow(VerticalScrollableArea& list);

protected:
    static constexpr float EntryOffsetX = -0.833f, EntryOffsetY = -0.329f;

    Vec3 GetViewOffset(bool shouldShowArrowAtTop) const override {
        return {EntryOffsetX, shouldShowArrowAtTop ? EntryOffsetY : -EntryOffsetY, 0};
    }
};
