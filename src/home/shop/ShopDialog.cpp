#include "home/shop/ShopDialog.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/platform/Constants.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/ShopService.h"
#include "home/shop/ShopInnerView.h"

REGISTER_COMPONENT(ShopDialog);

static constexpr float AndroidOffset = 0.76f, Ratio9x16Offset = 0.348f, Ratio3x4Offset = 0.5f;
static constexpr float TopBarTravel = 3, TopBarDuration = 0.26f, ShadeAlpha = 0.7f;

void ShopDialog::Describe(Description<ShopDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(TopBarTransform, TopBarBackgroundSpriteRenderer, Shade, CurrentCoinsText, TopBarHeight);
}

void ShopDialog::Initialize(ShopTrigger shopTrigger, std::function<void(bool)> onClose) {
    _onClose = std::move(onClose);
    _shopInnerView = &ShopService::Instance().CreateShopInnerView(shopTrigger, RelativeContainer.Get(), true);
    AdjustDialogTransforms();
    UpdateCurrentCoinsText();
    Listen(InventoryService::OnCoinsAmountChanged, [this] { UpdateCurrentCoinsText(); });
}

void ShopDialog::UpdateCurrentCoinsText() {
    CurrentCoinsText->SetText(std::to_string(InventoryService::Instance().Coins()));
}

/// Returns the room that is left above the top bar for the system's own bar.
static float TopMargin(const CameraService& camera) {
    if (Constants::IsAndroid) return camera.IsTopSafeAreaExist() ? 0 : AndroidOffset;
    if (camera.Ratio == AspectRatio::Ratio3x4) return Ratio3x4Offset;
    return camera.Ratio == AspectRatio::Ratio9x16 ? Ratio9x16Offset : 0;
}

void ShopDialog::AdjustDialogTransforms() {
    const CameraService& camera = CameraService::Instance();
    const float scale = camera.GetCameraScale(true);  // a large level enlarges all dialogs
    _topBarY = camera.GetTopPosition(true) / scale - TopMargin(camera);
    TopBarTransform->SetLocalY(_topBarY);
    TopBarBackgroundSpriteRenderer->SetSize({camera.ScreenWidth + 1, TopBarBackgroundSpriteRenderer->Size().y});
    _shopInnerView->SetWindow(camera.GetBottomPosition(false) / scale, _topBarY - TopBarHeight);
}

void ShopDialog::Show(ShowOptions options) {
    DialogService::Instance().SetDialogsActive(false, this);
    DialogBase::Show(options);
}

void ShopDialog::SetSortingOrder(int dialogOrder) {
    DialogBase::SetSortingOrder(dialogOrder);
    if (_shopInnerView) _shopInnerView->SetScrollableAreaSortingOrder(GetSortingOrderDiff(DialogSortingOrder) + 1);
}

void ShopDialog::PlayShowAnimation() {
    _shopInnerView->ShowContent();  // first, since only active buttons can be disabled
    SetInteractionsActive(false);
    ShowAnimation.Kill();
    ShowAnimation = Sequence(this);
    TopBarTransform->SetLocalY(_topBarY + TopBarTravel);
    ShowAnimation.Insert(0, MoveYTo(TopBarTransform, _topBarY, TopBarDuration).SetEase(Ease::OutQuad));
    ShowAnimation.Insert(0, FadeTo(Shade, ShadeAlpha, TopBarDuration));
    ShowAnimation.OnComplete([this] { OnShowAnimationCompleted(); });
}

void ShopDialog::Close(CloseOptions options) {
    ShopService::Instance().ShowWaitingAnimation(false);
    DialogBase::Close({.animate = options.animate, .modalDelay = options.animate ? 0.185f : 0});
}

void ShopDialog::PlayCloseAnimation(bool changeUserFlowState) {
    ShowAnimation.Kill();
    SetInteractionsActive(false);
    _shopInnerView->PlayCloseAnimation();
    CloseAnimation = Sequence(this);
    CloseAnimation.Append(MoveYTo(TopBarTransform, _topBarY + TopBarTravel, TopBarDuration).SetEase(Ease::OutQuad));
    CloseAnimation.Join(FadeTo(Shade, 0, TopBarDuration));
    CloseAnimation.OnComplete([this, changeUserFlowState] { OnCloseAnimationCompleted(changeUserFlowState); });
    AudioService::Instance().Play(AudioTag::UI_Shop_Close);
}

void ShopDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    DialogBase::OnCloseAnimationCompleted(changeUserFlowState);
    if (_onClose && !ScopeManager::IsApplicationQuit) _onClose(ShopService::Instance().IsTriggerSuccessful());
}
