#include "home/shop/ShopEntries.h"

#include "app/resources/CreateFromTemplate.h"
#include "app/ui/touch/ActionButton.h"
#include "device/BillingAPIService.h"
#include "device/billing/BillingFacade.h"

REGISTER_COMPONENT(CoinEntry);
REGISTER_COMPONENT(BundleEntry);
REGISTER_COMPONENT(BundleBoosterItem);

static constexpr float BoosterEntryOffset = 0.905f;

/// Puts the separator before the last three digits.
static std::string GroupDigits(int amount, const std::string& separator) {
    std::string digits = std::to_string(amount);
    return digits.size() > 3 ? digits.insert(digits.size() - 3, separator) : digits;
}

static std::string HoursText(int seconds) { return Format("{0}h", seconds / 3600); }

void ShopEntry::Describe(Description<ShopEntry>& d) { FIELDS(RectTransform, CoinsText, PriceText, BuyButton); }

void ShopEntry::SetProduct(const std::string& productId, int order, const std::string& defaultPrice) {
    BundleId = productId;
    Order = order;
    Object()->SetName(productId.substr(productId.rfind('.') + 1));
    const auto showPrice = [this, defaultPrice] {
        const std::optional<std::string> price = BillingAPIService::Instance().GetPriceText(BundleId);
        PriceText->SetText(price ? *price : BillingAPIService::CreatePriceText(defaultPrice, "USD"));
    };
    showPrice();
    // The store's own prices arrive some seconds after the start.
    Listen(BillingFacade::Instance().OnQueryInventoryResult, [showPrice](bool, const auto&) { showPrice(); });
}

// ---- coin packs ----

void CoinEntry::Describe(Description<CoinEntry>& d) {
    d.Base<ShopEntry>();
    FIELDS(Picture, Pictures);
}

void CoinEntry::SetContent(const CoinPackage& package) {
    SetProduct(package.ProductId, package.Order, package.DefaultPrice);
    CoinsText->SetText(GroupDigits(package.Amount, "<size=-2> </size>"));
    Picture->SetSprite(Pictures.at(size_t(Order - 1)));
}

// ---- bundles ----

void BundleEntry::Describe(Description<BundleEntry>& d) {
    d.Base<ShopEntry>();
    FIELDS(TitleText, UnlimitedLifeText, BoosterGroup1, BoosterGroup2, CoinTransform, UnlimitedLifeParent);
    FIELDS(CoinSpriteRenderer, BundleSpriteRenderer, BundleBadges, BundleSpritePositions);
}

void BundleEntry::SetContent(const BundlePackage& package) {
    SetProduct(package.ProductId, package.Order, package.DefaultPrice);
    TitleText->SetText(package.BundleName);
    CoinsText->SetText(GroupDigits(package.Coins, " "));
    BundleSpriteRenderer->SetSprite(ResourcesService::Instance().GetShopBundleSprite(Order));
    BundleSpriteRenderer->Object()->SetLocalPosition(BundleSpritePositions.at(size_t(Order - 1)));
    if (package.CurrentBadge != BundlePackage::Badge::None)
        BundleBadges.at(size_t(package.CurrentBadge) - 1)->SetActive(true);

    std::span<const BundlePackageItem> items = package.BundlePackageItems;
    if (!items.empty() && items[0].InventoryType == InventoryType::UnlimitedLife) {
        ShowUnlimitedLife(items[0].Amount);
        items = items.subspan(1);
    }
    CreateBoosters(items);
}

/// The coins move up to make room for the heart.
void BundleEntry::ShowUnlimitedLife(int seconds) {
    CoinTransform->SetLocalPosition(Vec2(-0.569f, 1.884f));
    CoinSpriteRenderer->Object()->SetLocalScale(0.88f);
    CoinSpriteRenderer->Object()->SetLocalPosition(Vec2(0, -0.208f));
    CoinsText->SetFontSize(4.8f);
    CoinsText->SetAnchoredPosition({0, -0.913f});
    UnlimitedLifeParent->SetActive(true);
    UnlimitedLifeText->SetText(HoursText(seconds));
}

void BundleEntry::CreateBoosters(std::span<const BundlePackageItem> items) {
    for (const BundlePackageItem& item : items) {
        const Ref<SceneObject>& column =
            InventoryTypeUtil::IsUnlimited(item.InventoryType) ? BoosterGroup2 : BoosterGroup1;
        CreateFromTemplate<BundleBoosterItem>("UI/ShopDialog/BundleBoosterEntry", column.Get()).SetContent(item);
    }
    for (const Ref<SceneObject>& column : {BoosterGroup1, BoosterGroup2}) {
        const int count = column->ChildCount();
        for (int k = 0; k < count; ++k)
            column->Child(k)->SetLocalY((float(count - 1) / 2 - float(k)) * BoosterEntryOffset);
    }
}

void BundleBoosterTransformSetting::Describe(Description<BundleBoosterTransformSetting>& d) {
    FIELDS(Type, SpritePosition, SingleCountSpritePosition, TextPosition, SingleCountTextPosition, Scale);
}

void BundleBoosterItem::Describe(Description<BundleBoosterItem>& d) {
    FIELDS(CountText, Picture, UnlimitedSign, TransformSettings);
}

void BundleBoosterItem::SetContent(const BundlePackageItem& item) {
    const bool isUnlimited = InventoryTypeUtil::IsUnlimited(item.InventoryType);
    const std::string amount = isUnlimited ? HoursText(item.Amount) : Format("x{0}", item.Amount);
    CountText->SetText(amount);
    CountText->SetFontSize(item.Amount < 10 ? 5 : 4.8f);
    Picture->SetSprite(ResourcesService::Instance().GetShopBoosterSprite(item.InventoryType));
    UnlimitedSign->SetActive(isUnlimited);

    const auto setting =
        std::ranges::find(TransformSettings, int(item.InventoryType), &BundleBoosterTransformSetting::Type);
    if (setting == TransformSettings.end()) return;
    const bool isSingleCount = amount.size() < 3;
    Picture->Object()->SetLocalPosition(isSingleCount ? setting->SingleCountSpritePosition : setting->SpritePosition);
    Picture->Object()->SetLocalScale(setting->Scale);
    CountText->SetAnchoredPosition(isSingleCount ? setting->SingleCountTextPosition : setting->TextPosition);
}
