#include "app/dialog/DialogBase.h"

#include "app/AppHost.h"
#include "app/AudioTag.h"
#include "app/dialog/DialogService.h"
#include "app/input/InputService.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/input/Input.h"

static constexpr float PopInSeconds = 0.27f, UnaskedSeconds = 0.5f;

void DialogBase::Describe(Description<DialogBase>& d) {
    d.Base<Component>();
    FIELD(RelativeContainer);
    FIELD(CloseButton).Optional();
    FIELDS(ClosesOnBackdropTap, TouchBlockSize, TouchBlockCenter);
}

void DialogBase::ConnectCloseActions() {
    const auto close = WhileAlive([this] { OnCloseButtonPressed(); });
    if (CloseButton) CloseButton->AssignAction(close);
    if (ClosesOnBackdropTap) OnModalBackdropClickAction = close;
}

void DialogBase::Show(ShowOptions options) { DialogService::Instance().ShowDialog(*this, options); }

void DialogBase::ShowInternal(int dialogSortingOrder, bool animate) {
    SetUserFlowState();
    SetSortingOrder(dialogSortingOrder);
    DelayTaps();
    if (animate)
        PlayShowAnimation();
    else
        OnShowAnimationCompleted();
}

int DialogBase::GetSortingOrderDiff(int dialogOrder) { return dialogOrder * DialogService::DialogMaxRendererCount; }

void DialogBase::SetSortingOrder(int dialogOrder) {
    const int difference = GetSortingOrderDiff(dialogOrder - std::exchange(DialogSortingOrder, dialogOrder));
    if (difference == 0) return;
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->ShiftOrder(difference);
}

void DialogBase::PlayShowAnimation() {
    SetInteractionsActive(false);
    // A dialog that is shown again while popping in must not keep its intermediate scale.
    if (!ShowAnimation.IsActive()) _containerScale = RelativeContainer->LocalScale().x;
    ShowAnimation.Kill();
    ShowAnimation = Sequence(this);
    for (const auto [difference, duration] : {std::pair{0.02f, 0.12f}, {-0.01f, 0.09f}, {0.0f, 0.06f}})
        ShowAnimation.Append(ScaleTo(RelativeContainer, _containerScale + difference, duration).SetEase(Ease::OutQuad));
    ShowAnimation.OnComplete([this] { OnShowAnimationCompleted(); });
}

void DialogBase::SetInteractionsActive(bool active) {
    for (InteractableObject* const interactable : Object()->GetComponentsBelow<InteractableObject>())
        interactable->Enabled = active;
}

void DialogBase::SetActiveState(bool state) {
    Object()->SetActive(state);
    if (!state) return;
    SetUserFlowState();
    PlayShowAnimation();
}

bool DialogBase::TakesTaps() const { return Time::Game() >= _tapsFrom; }

void DialogBase::DelayTaps() {
    const std::optional<Press>& press = InputService::Instance().LastPress;
    const bool isAnswer = press && press->time == Time::Game();
    _tapsFrom = Time::Game() + (isAnswer ? PopInSeconds : UnaskedSeconds);
}

void DialogBase::Close(CloseOptions options) { DialogService::Instance().CloseDialog(*this, options); }

void DialogBase::CloseInternal(CloseOptions options) {
    if (options.animate)
        PlayCloseAnimation(options.changeUserFlowState);
    else
        OnCloseAnimationCompleted(options.changeUserFlowState);
}

void DialogBase::PlayCloseAnimation(bool changeUserFlowState) {
    SetInteractionsActive(false);
    OnCloseAnimationCompleted(changeUserFlowState);
    AppHost::Instance().PlaySound(AudioTag::UI_Dialog_Close);
}

void DialogBase::OnCloseAnimationCompleted(bool changeUserFlowState) {
    DialogService::Instance().OnDialogClosed(changeUserFlowState);
    Destroy(Object());
}

void DialogBase::OnDestroy() {
    ShowAnimation.Kill();
    CloseAnimation.Kill();
}

void DialogBase::UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) {
    if (TouchBlockSize == Vec2()) return;
    touchBlockCollider.Object()->SetActive(true);
    touchBlockCollider.SetSize(TouchBlockSize);
    touchBlockCollider.Object()->SetPosition(Vec3(TouchBlockCenter));
}

void DialogBase::SetUserFlowState() const {
    if (FlowState() != UserFlowState::None) AppHost::Instance().SetUserFlowState(FlowState());
}

void DialogBase::DefaultCloseButtonAction() {
    AppHost::Instance().SetUserFlowAction(UserFlowAction::Close);
    Close();
}
