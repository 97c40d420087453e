#pragma once

#include "engine/animation/Tween.h"
#include "engine/assets/Template.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class BundleEntry;
class CoinEntry;
class DefaultScrollContent;
class ShopEntry;
class VerticalScrollableMaskArea;
enum class ShopTrigger;

/// The scrolling list of bundles and coin packs, in the shop dialog and on the shop page. It has no mask: its host
/// covers the list's ends with bars of an order above 98.
class ShopInnerView final : public Component {
public:
    static void Describe(Description<ShopInnerView>& d);

    Template<BundleEntry> BeginnersBundleEntryPrefab, PaidUserBundleEntryPrefab, BundleEntryPrefab;
    Template<CoinEntry> CoinEntryPrefab;
    Ref<VerticalScrollableMaskArea> VerticalScrollableArea;
    Ref<DefaultScrollContent> Content;
    Ref<SceneObject> MoreOfferParent;
    Ref<ActionButton> MoreOffersButton;

    /// Creates the entries that suit the trigger, all hidden.
    void Initialize(ShopTrigger trigger, bool shouldBeAnimated);
    /// Sets the part of the screen in which the list scrolls, as local heights.
    void SetWindow(float bottom, float top);
    /// Moves the view to the pages' layer and makes it show all entries.
    void SetViewForShopPage();
    void SetScrollableAreaSortingOrder(int order);

    /// Shows two entries of each kind, or all of them once the player has asked for more.
    void ShowContent();
    void HideAllEntries();
    void ScrollToTop();
    void PlayCloseAnimation();

private:
    using Entries = std::vector<Ref<ShopEntry>>;

    void CreateEntries();
    void AddEntry(ShopEntry& entry, Entries& entries);
    void OnMoreOfferButtonClicked();
    void ShowAllEntries();
    /// Returns the y of the list's lower end.
    float ShowEntries(size_t bundleCount, size_t coinCount, bool reverseOrder);

    ShopTrigger _trigger{};
    Entries _bundleEntries, _coinEntries;
    Sequence _showAllSequence, _closeSequence;
    bool _isAnimated = false, _allEntriesShown = false;
};
