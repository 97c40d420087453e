#pragma once

#include "engine/core/Event.h"
#include "home/pages/MainScenePage.h"

/// The store. Its offers come in anew whenever the player turns to it.
class ShopPage final : public MainScenePage {
public:
    static void Describe(Description<ShopPage>& d);
    void Initialize(int index) override;
    /// Also after a purchase, which changes the offers.
    void CreateShopInnerView();

private:
    void TryShowContent();
    Subscription _pageChangeStart;
};
