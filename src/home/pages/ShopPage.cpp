#include "home/pages/ShopPage.h"

#include "device/ShopService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/panels/MainSceneBottomPanel.h"
#include "home/panels/Panels.h"
#include "home/shop/ShopInnerView.h"

REGISTER_COMPONENT(ShopPage);

void ShopPage::Describe(Description<ShopPage>& d) { d.Base<MainScenePage>(); }

void ShopPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    CreateShopInnerView();
    Listen(MainSceneUI::Instance().Pages->OnPageChangeStart, [this] { TryShowContent(); });
}

void ShopPage::CreateShopInnerView() {
    if (_shopInnerView) Destroy(_shopInnerView->Object());
    _shopInnerView = &ShopService::Instance().CreateShopInnerView(ShopTrigger::Shop, Container.Get(), false);
    _shopInnerView->SetViewForShopPage();
    TryShowContent();
}

void ShopPage::TryShowContent() {
    const MainSceneUI& home = MainSceneUI::Instance();
    if (home.Pages->CurrentPageIndex != Pages::ShopPageIndex) return;
    _shopInnerView->HideAllEntries();
    _shopInnerView->SetWindow(home.Panels->BottomPanel->GetSafePoint(), GetSafePoint());
    _shopInnerView->ShowContent();
}
