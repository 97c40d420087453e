#pragma once

#include "engine/core/Event.h"
#include "home/pages/MainScenePage.h"

class ShopInnerView;

/// The store. Its list starts from the top whenever the player opens the page.
class ShopPage final : public MainScenePage {
public:
    static void Describe(Description<ShopPage>& d);
    void Initialize(int index) override;
    /// Rebuilds the list. Call it again after a purchase, which changes the offers.
    void CreateShopInnerView();

private:
    void TryShowContent();

    Ref<ShopInnerView> _shopInnerView;
};
