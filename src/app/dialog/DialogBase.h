#pragma once

#include "app/UserFlow.h"
#include "app/dialog/DialogOptions.h"
#include "engine/animation/Tween.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class BoxCollider;

/// Base of every modal window, on the root of its template, which is authored on the "Dialog" layer with orders below
/// 1000.
///
///     OpenDialog<GameQuitDialog>();  // creates it from its `TemplatePath`, calls `Initialize(...)` and shows it
///
/// On the stack from its creation to `Close`; in between it may be inactive, hidden by a dialog above it.
class DialogBase : public Component {
public:
    static void Describe(Description<DialogBase>& d);

    /// The part that pops in.
    Ref<SceneObject> RelativeContainer;
    /// Optional. Runs `OnCloseButtonPressed`.
    Ref<ActionButton> CloseButton;
    /// Whether a tap on the backdrop acts like the close button.
    bool ClosesOnBackdropTap = false;
    /// The area, in world units, in which a tap does not count as a tap on the backdrop. Size zero means no area.
    Vec2 TouchBlockSize, TouchBlockCenter;

    /// The stack level that its sorting orders are currently shifted to.
    int DialogSortingOrder = 0;
    Sequence ShowAnimation;
    Sequence CloseAnimation;  // used by dialogs that animate their closing
    /// Runs when the player taps outside the dialog.
    Callback<> OnModalBackdropClickAction;

    /// Whether the dimmed backdrop is shown behind it.
    virtual bool HasBackground() const { return true; }
    /// The user-flow state that analytics reports while this dialog is on top.
    virtual UserFlowState FlowState() const { return UserFlowState::None; }
    virtual void Show(ShowOptions options = {});
    virtual void ShowInternal(int dialogSortingOrder, bool animate);
    virtual void SetSortingOrder(int dialogOrder);
    virtual void PlayShowAnimation();
    virtual void OnShowAnimationCompleted() { SetInteractionsActive(true); }
    /// False until it has popped in, and a little longer if no tap has opened it: the player may have been about to tap
    /// something else.
    bool TakesTaps() const;
    /// Enables or disables everything touchable on its active objects.
    virtual void SetInteractionsActive(bool active);
    virtual void SetActiveState(bool state);
    virtual void Close(CloseOptions options = {});
    /// An override must call `OnCloseAnimationCompleted` when it has finished.
    virtual void PlayCloseAnimation(bool changeUserFlowState);
    virtual void OnCloseAnimationCompleted(bool changeUserFlowState);
    /// Lays the collider over the area that the template declares.
    virtual void UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider);
    /// Override it when closing does more, or something else, than the default.
    virtual void OnCloseButtonPressed() { DefaultCloseButtonAction(); }
    void OnDestroy() override;

    void SetUserFlowState() const;
    static int GetSortingOrderDiff(int dialogOrder);
    void CloseInternal(CloseOptions options);
    /// For close buttons.
    void DefaultCloseButtonAction();

private:
    friend class DialogService;
    void ConnectCloseActions();
    void DelayTaps();

    float _containerScale = 1;  // the resting scale, kept between pop-ins
    double _tapsFrom = 0;       // game time
};
