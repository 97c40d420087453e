#pragma once

#include "analytics/UserFlow.h"
#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

class BoxCollider;

/// Base of every modal window, on the root of its template, which is authored on the "Dialog" layer with orders below
/// 1000.
///
///     DialogService::Instance().OpenDialog<GameQuitDialog>("UI/GameQuitDialog");
///
/// On the stack from its creation to `Close`; in between it may be inactive, hidden by a dialog above it.
class DialogBase : public Component {
public:
    static void Describe(Description<DialogBase>& d);

    /// The part that pops in.
    Ref<SceneObject> RelativeContainer;
    /// The stack level its orders carry now.
    int DialogSortingOrder = 0;
    Sequence ShowAnimation;
    Sequence CloseAnimation;  // of those that animate their closing
    /// What a tap beside the dialog does.
    Callback<> OnModalBackdropClickAction;

    /// Wants the dimmed backdrop below it.
    virtual bool HasBackground() const { return true; }
    /// Where the player is while this dialog is on top.
    virtual UserFlowState FlowState() const { return UserFlowState::None; }
    /// As an overlay it leaves the dialog below visible.
    virtual void Show(bool animate, bool overlay);
    virtual void ShowInternal(int dialogSortingOrder, bool animate);
    virtual void SetSortingOrder(int dialogOrder);
    virtual void PlayShowAnimation();
    virtual void OnShowAnimationCompleted() { SetInteractionsActive(true); }
    /// Of everything touchable on its active objects.
    virtual void SetInteractionsActive(bool active);
    virtual void SetActiveState(bool state);
    virtual void Close(bool animate, bool changeUserFlowState);
    /// Whoever overrides it calls `OnCloseAnimationCompleted` in the end.
    virtual void PlayCloseAnimation(bool changeUserFlowState);
    virtual void OnCloseAnimationCompleted(bool changeUserFlowState);
    /// Dialogs with a frame lay the collider over it, so that taps inside don't count as taps on the backdrop.
    virtual void UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) {}
    void OnDestroy() override;

    void SetUserFlowState() const;
    static int GetSortingOrderDiff(int dialogOrder);
    void CloseInternal(bool animate, bool changeUserFlowState);
    /// For close buttons.
    void DefaultCloseButtonAction();

protected:
    static void CoverFrame(BoxCollider& touchBlockCollider, float height, float centerY);

private:
    float _containerScale = 1;  // between two pop-ins
};
