#include "home/shop/PurchaseCompletedDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/text/TextCurve.h"
#include "app/ui/touch/ActionButton.h"

REGISTER_COMPONENT(PurchaseCompletedDialog);

namespace {

constexpr float CurveScale = 0.1f, SadCurveScale = 0.05f;

enum Icon { SuccessIcon, FailureIcon, NoConnectionIcon };

struct Look {
    const char* title;
    const char* info;
    float fontSize;
    Vec2 infoPosition;
    Icon icon;
    Vec2 iconPosition;  // also that of its background
    UserFlowState flowState;
};

// In the order of `State`.
constexpr Look Looks[] = {
    {"Success",
     "Purchase successfully\ncompleted.",
     4.95f,
     {1.372f, 1.655f},
     SuccessIcon,
     {-2.587f, 1.598f},
     UserFlowState::PurchaseSuccessDialog},
    {"Canceled!",
     "Your purchase has been\ncanceled.",
     4.95f,
     {1.216f, 1.655f},
     FailureIcon,
     {-2.705f, 1.635f},
     UserFlowState::PurchaseCanceledDialog},
    {"Failed!",
     "No money was taken from your\naccount. Please try again.",
     4.35f,
     {0.756f, 1.635f},
     FailureIcon,
     {-2.945f, 1.635f},
     UserFlowState::PurchaseFailedDialog},
    {"Coins Added!",
     "An old purchase\ncompleted now.",
     4.95f,
     {1.65f, 1.655f},
     SuccessIcon,
     {-2.587f, 1.598f},
     UserFlowState::PurchaseRetryDialog},
    {"No Connection",
     "There is no internet access.",
     4.95f,
     {0.756f, 1.655f},
     NoConnectionIcon,
     {-2.945f, 1.635f},
     UserFlowState::PurchaseNoConnectionDialog},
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
    InfoText->SetFontSize(look.fontSize);
    InfoText->SetAnchoredPosition(look.infoPosition);

    EnableInfoIcon(look.icon);
    InfoIcons[look.icon]->SetLocalPosition(look.iconPosition);
    InfoBackgroundSprite->Object()->SetLocalPosition(look.iconPosition);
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
