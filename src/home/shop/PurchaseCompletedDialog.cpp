#include "home/shop/PurchaseCompletedDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/text/TextCurve.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/StateLayout.h"

REGISTER_COMPONENT(PurchaseCompletedDialog);

namespace {

constexpr float CurveScale = 0.1f, SadCurveScale = 0.05f;

enum Icon { SuccessIcon, FailureIcon, NoConnectionIcon };

struct Look {
    const char* title;
    const char* info;
    Icon icon;
    UserFlowState flowState;
};

// In the order of `State`. The template has the places.
constexpr Look Looks[] = {
    {"Success", "Purchase successfully\ncompleted.", SuccessIcon, UserFlowState::PurchaseSuccessDialog},
    {"Canceled!", "Your purchase has been\ncanceled.", FailureIcon, UserFlowState::PurchaseCanceledDialog},
    {"Failed!", "No money was taken from your\naccount. Please try again.", FailureIcon,
     UserFlowState::PurchaseFailedDialog},
    {"Coins Added!", "An old purchase\ncompleted now.", SuccessIcon, UserFlowState::PurchaseRetryDialog},
    {"No Connection", "There is no internet access.", NoConnectionIcon, UserFlowState::PurchaseNoConnectionDialog},
    {"Not Confirmed", "If you have paid, your\npurchase will arrive later.", FailureIcon,
     UserFlowState::PurchaseFailedDialog},
};

}  // namespace

void PurchaseCompletedDialog::Describe(Description<PurchaseCompletedDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(TitleText, TextCurve, InfoText, ContinueButton, InfoIcons, Scenes, InfoBackgroundSprite,
           InfoBackgroundSprites);
}

void PurchaseCompletedDialog::Initialize(State state, std::function<void()> onComplete) {
    _lastState = state;
    _onClose = std::move(onComplete);
    const Look& look = Looks[size_t(state)];
    TitleText->SetText(look.title);
    TextCurve->CurveScale = look.icon == FailureIcon ? SadCurveScale : CurveScale;
    InfoText->SetText(look.info);
    StateLayout::Show(*RelativeContainer, EnumName(state));

    EnableInfoIcon(look.icon);
    InfoBackgroundSprite->SetEnabled(look.icon != NoConnectionIcon);
    if (look.icon != NoConnectionIcon) InfoBackgroundSprite->SetSprite(InfoBackgroundSprites[look.icon]);

    UserFlowStatisticsService::Instance().SetCurrentState(look.flowState);
    ContinueButton->AssignAction([this] { DefaultCloseButtonAction(); });
}

void PurchaseCompletedDialog::EnableInfoIcon(size_t index) {
    for (size_t i = 0; i < InfoIcons.size(); ++i) InfoIcons[i]->SetActive(i == index);
    for (size_t i = 0; i < Scenes.size(); ++i) Scenes[i]->SetActive(i == index);
}

void PurchaseCompletedDialog::Close(CloseOptions options) {
    // After a success the backdrop goes at once, since the claim animation brings its own.
    const bool fades = _lastState != State::Success;
    DialogBase::Close({.animate = options.animate,
                       .modalDuration = fades ? ModalDefaults::Duration : 0,
                       .modalDelay = fades && options.animate ? 0.185f : 0});
}

void PurchaseCompletedDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    DialogBase::OnCloseAnimationCompleted(changeUserFlowState);
    if (_onClose && !ScopeManager::IsApplicationQuit) std::exchange(_onClose, {})();
}
