#pragma once

#include "engine/core/Event.h"
#include "home/pages/MainScenePage.h"

/// The store. Its offers are rebuilt whenever the player opens the page.
class ShopPage final : public MainScenePage {
public:
    static void Describe(Description<ShopPage>& d);
    void Initialize(int index) override;
    /// Also after a purchase, which changes the offers.
    void CreateShopInnerView();

private:
    void TryShowContent();
};
