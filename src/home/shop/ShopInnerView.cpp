#include "home/shop/ShopInnerView.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/ui/Sorting.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/VerticalScrollableMaskArea.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "device/AudioService.h"
#include "device/ShopService.h"
#include "home/shop/ShopEntries.h"

REGISTER_COMPONENT(ShopInnerView);

static constexpr size_t BundleEntryInitialCount = 2, CoinEntryInitialCount = 2;
static constexpr float BundleHeight = 4.6f, CoinsHeight = 1.34f, Spacing = 0.3f;
static constexpr float BundleStartY = -2.48f, CoinStartOffset = 0.04f, ScrollExtraOffset = 2;
static constexpr float EntryMoveInDuration = 0.5f, EntryMoveOutDuration = 0.2f, AnimationDelayFactor = 0.07f;

static float ScreenWidth() { return CameraService::Instance().ScreenWidth; }

void ShopInnerView::Describe(Description<ShopInnerView>& d) {
    FIELDS(BeginnersBundleEntryPrefab, PaidUserBundleEntryPrefab, BundleEntryPrefab, CoinEntryPrefab);
    FIELDS(VerticalScrollableArea, Content, MoreOfferParent, MoreOffersButton);
}

void ShopInnerView::Initialize(ShopTrigger trigger, bool shouldBeAnimated) {
    _trigger = trigger;
    _isAnimated = shouldBeAnimated;
    CreateEntries();
    MoreOffersButton->TargetMask = VerticalScrollableArea.Get();
    MoreOffersButton->AssignAction(UserFlowAction::MoreOfferButton, [this] { OnMoreOfferButtonClicked(); });
}

void ShopInnerView::CreateEntries() {
    for (const BundlePackage* const package : SalesData::GetAvailableBundlePackages(_trigger)) {
        const Template<BundleEntry>& look = package == &SalesData::FirstTimeOffer   ? BeginnersBundleEntryPrefab
                                            : package == &SalesData::PaidUserBundle ? PaidUserBundleEntryPrefab
                                                                                    : BundleEntryPrefab;
        BundleEntry& entry = *Instantiate(look, Content->Object());
        entry.SetContent(*package);
        AddEntry(entry, _bundleEntries);
    }
    for (const CoinPackage* const package : SalesData::GetAvailableCoinPackages(_trigger)) {
        CoinEntry& entry = *Instantiate(CoinEntryPrefab, Content->Object());
        entry.SetContent(*package);
        AddEntry(entry, _coinEntries);
    }
}

void ShopInnerView::AddEntry(ShopEntry& entry, Entries& entries) {
    entry.BuyButton->TargetMask = VerticalScrollableArea.Get();
    entry.BuyButton->AssignAction([trigger = _trigger, productId = entry.BundleId] {
        // The shop page outlives the dialogs that were opened for other reasons since it was built.
        ShopService::Instance().SetShopTrigger(trigger);
        ShopService::Instance().Buy(productId);
    });
    entry.Object()->SetActive(false);
    entries.emplace_back(&entry);
}

// ---- placement ----

void ShopInnerView::SetWindow(float bottom, float top) {
    VerticalScrollableArea->SetColliderSize({ScreenWidth(), top - bottom});
    VerticalScrollableArea->SetColliderOffset({0, (top + bottom) / 2});
    ScrollToTop();
}

void ShopInnerView::SetViewForShopPage() {
    _allEntriesShown = true;
    for (Sortable* const sortable : Object()->GetComponentsBelow<Sortable>(Inactive::Include))
        sortable->SetLayerId(SortingLayerUtils::PageLayerId);
    VerticalScrollableArea->SetSortingLayer(SortingLayerUtils::PageLayerName);
}

void ShopInnerView::SetScrollableAreaSortingOrder(int order) { VerticalScrollableArea->SortingOrder = order; }

void ShopInnerView::ScrollToTop() { VerticalScrollableArea->ScrollContentToTop(); }

// ---- showing ----

void ShopInnerView::ShowContent() {
    if (_allEntriesShown) {
        ShowAllEntries();
    } else {
        const float end = ShowEntries(BundleEntryInitialCount, CoinEntryInitialCount, false);
        MoreOfferParent->SetActive(true);
        MoreOfferParent->SetLocalPosition(Vec2(ScreenWidth(), end));
        const Tween slide = MoveXTo(MoreOfferParent, 0, 0.2f).SetEase(Ease::OutBack);
        if (_isAnimated) _showAllSequence.Insert(0, slide);
    }
    AudioService::Instance().Play(AudioTag::UI_Shop_Open);
}

void ShopInnerView::OnMoreOfferButtonClicked() {
    UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::ShopDialog);
    MoreOfferParent->SetActive(false);
    VerticalScrollableArea->ChangeMeaning();  // an offer comes up in place of the button
    ShowAllEntries();
}

void ShopInnerView::ShowAllEntries() {
    // Players who have paid before see the largest bundle first.
    ShowEntries(_bundleEntries.size(), _coinEntries.size(), InventoryUserTypeHelper::Instance().UserTypePaid());
    _allEntriesShown = true;
}

float ShopInnerView::ShowEntries(size_t bundleCount, size_t coinCount, bool reverseOrder) {
    _showAllSequence.Kill();
    if (_isAnimated) _showAllSequence = Sequence(this);
    Content->RemoveAllChildren(false);
    std::ranges::sort(_bundleEntries, {},
                      [=](const Ref<ShopEntry>& entry) { return reverseOrder ? -entry->Order : entry->Order; });

    int row = 0;
    float top = BundleStartY + BundleHeight / 2;
    const auto show = [&](const Entries& entries, size_t count, float height) {
        for (size_t i = 0; i < std::min(count, entries.size()); ++i, ++row, top -= height + Spacing) {
            ShopEntry& entry = *entries[i];
            entry.Object()->SetActive(true);
            entry.Object()->SetLocalPosition(Vec2(_isAnimated ? ScreenWidth() : 0, top - height / 2));
            Content->AddChild(entry.RectTransform.Get(), false);
            // The first two rows start at negative times, so they are already on their way in the first frame.
            if (_isAnimated)
                _showAllSequence.Insert(float(row - 2) * AnimationDelayFactor,
                                        MoveXTo(entry.Object(), 0, EntryMoveInDuration).SetEase(Ease::OutBack));
        }
    };
    show(_bundleEntries, bundleCount, BundleHeight);
    top += CoinStartOffset;
    show(_coinEntries, coinCount, CoinsHeight);

    Content->AddSpace(float(row - 1) * Spacing + ScrollExtraOffset);
    AudioService::Instance().Play(AudioTag::UI_Shop_Expand);
    return top + Spacing;
}

void ShopInnerView::HideAllEntries() {
    for (const Entries* const entries : {&_bundleEntries, &_coinEntries})
        for (const Ref<ShopEntry>& entry : *entries) entry->Object()->SetActive(false);
    MoreOfferParent->SetActive(false);
}

void ShopInnerView::PlayCloseAnimation() {
    VerticalScrollableArea->StopScroll();
    _showAllSequence.Kill();
    _closeSequence.Kill();
    _closeSequence = Sequence(this);
    for (int i = 0; i < Content->Object()->ChildCount(); ++i)
        _closeSequence.Insert(
            0, MoveXTo(Content->Object()->Child(i), -ScreenWidth(), EntryMoveOutDuration).SetEase(Ease::Linear));
}
