#include "home/pages/ShopPage.h"

#include "app/NotBuiltYet.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(ShopPage);

void ShopPage::Describe(Description<ShopPage>& d) { d.Base<MainScenePage>(); }

void ShopPage::Initialize(int index) {
    MainScenePage::Initialize(index);
    CreateShopInnerView();
    Listen(MainSceneUI::Instance().Pages->OnPageChangeStart, [this] { TryShowContent(); });
}

void ShopPage::CreateShopInnerView() {
    NOT_BUILT_YET("the store's offers");
    TryShowContent();
}

void ShopPage::TryShowContent() {
    if (MainSceneUI::Instance().Pages->CurrentPageIndex != Pages::ShopPageIndex) return;
    NOT_BUILT_YET("the store's offers");
}
