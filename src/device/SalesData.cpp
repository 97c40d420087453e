/*
 * Holds the price list of the products and answers two kinds of question about it. By product id,
 * silent finders look up the entry, and the public getters add a warning or turn the entry into
 * the list of items it grants. By shop trigger, RequirementsOf names what would meet the player's
 * need, and the offers are filtered down to those that reach it. Packages are handed out as
 * pointers into constant static tables, so callers do not own them.
 */
#include "device/SalesData.h"

#include "app/log/LogManager.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryUserTypeHelper.h"
#include "device/ShopService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "home/teams/SocialService.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/extra_moves/EgoService.h"
#include "parties/coin/CoinPartyService.h"

using Item = InventoryType;
using Badge = BundlePackage::Badge;

static constexpr int Hour = 3600;

static std::string Id(const char* name) { return std::string(SalesData::ProductIdPrefix) + name; }

/// Lists the items of a regular bundle. Unlimited lives come first, since the shop shows them apart.
static ClaimList Items(int lifeHours, int boosters, int specialItemHours) {
    // Boosters are counted in pieces, unlimited items in seconds. Items(6, 4, 24) gives 21600
    // seconds of lives, 4 of each booster, and 86400 seconds each of rockets and bombs.
    ClaimList items{{Item::Hammer, boosters},
                    {Item::AnvilAndGlove, boosters},
                    {Item::Dice, boosters},
                    {Item::UnlimitedRocket, specialItemHours * Hour},
                    {Item::UnlimitedBomb, specialItemHours * Hour}};
    // With 0 hours the entry is left out instead of granting nothing, so such a bundle lists five
    // items, not six.
    if (lifeHours > 0) items.insert(items.begin(), {Item::UnlimitedLife, lifeHours * Hour});
    return items;
}

const std::vector<CoinPackage> SalesData::CoinPackages{
    {Id("tinycoinpack0"), 1000, 1, "1.99"},     {Id("smallcoinpack0"), 5000, 2, "7.99"},
    {Id("mediumcoinpack0"), 10000, 3, "14.99"}, {Id("largecoinpack0"), 25000, 4, "29.99"},
    {Id("megacoinpack0"), 50000, 5, "54.99"},   {Id("giantcoinpack0"), 100000, 6, "99.99"},
};
const BundlePackage SalesData::FirstTimeOffer{Id("specialoffer0"), "One Time Offer!", 1, 2000, Items(0, 1, 1), "1.99",
                                              Badge::Sale};
const BundlePackage SalesData::PaidUserBundle{
    Id("goldenpack0"), "Golden Pack", 2, 2000, {{Item::Rocket, 3}, {Item::Bomb, 3}, {Item::Plane, 3}}, "5.99"};
const std::vector<BundlePackage> SalesData::BundlePackages{
    {Id("starpack0"), "Star Pack", 3, 5000, Items(0, 1, 1), "9.99"},
    {Id("superstarpack0"), "Super Star Pack", 4, 10000, Items(0, 2, 12), "19.99", Badge::Best},
    {Id("megastarpack0"), "Mega Star Pack", 5, 25000, Items(6, 4, 24), "39.99"},
    {Id("directorspack0"), "Director's Pack", 6, 50000, Items(12, 10, 72), "79.99"},
    {Id("awardwinnerspack0"), "Award Winner's Pack", 7, 65000, Items(18, 13, 96), "99.99", Badge::MostPopular},
};

// ---- by product id ----

static const CoinPackage* FindCoinPackage(const std::string& productId) {
    const auto found = std::ranges::find(SalesData::CoinPackages, productId, &CoinPackage::ProductId);
    return found == SalesData::CoinPackages.end() ? nullptr : &*found;
}

static const BundlePackage* FindBundlePackage(const std::string& productId) {
    // These two are separate objects outside BundlePackages, so a search of that vector alone
    // would miss them.
    for (const BundlePackage* const bundle : {&SalesData::FirstTimeOffer, &SalesData::PaidUserBundle})
        if (bundle->ProductId == productId) return bundle;
    const auto found = std::ranges::find(SalesData::BundlePackages, productId, &BundlePackage::ProductId);
    return found == SalesData::BundlePackages.end() ? nullptr : &*found;
}

// Both special offers are included whatever the player's type, which gives 6 + 1 + 5 + 1 = 13 ids.
std::vector<std::string> SalesData::ProductBundleIds() {
    std::vector<std::string> ids;
    for (const CoinPackage& package : CoinPackages) ids.push_back(package.ProductId);
    ids.push_back(FirstTimeOffer.ProductId);
    for (const BundlePackage& bundle : BundlePackages) ids.push_back(bundle.ProductId);
    ids.push_back(PaidUserBundle.ProductId);
    return ids;
}

std::string SalesData::DefaultPriceOf(const std::string& productId) {
    // Uses the silent finder, since GetCoinPackage would log a warning for each bundle id.
    if (const CoinPackage* const package = FindCoinPackage(productId)) return package->DefaultPrice;
    const BundlePackage* const bundle = FindBundlePackage(productId);
    return bundle ? bundle->DefaultPrice : "";
}

const CoinPackage* SalesData::GetCoinPackage(const std::string& productId) {
    const CoinPackage* const package = FindCoinPackage(productId);
    if (!package)
        LogManager::LogWarning(LogTag::Purchase, "Could not found coin package with bundle id: " + productId + "!");
    return package;
}

const BundlePackage* SalesData::GetBundlePackage(const std::string& productId) {
    const BundlePackage* const bundle = FindBundlePackage(productId);
    if (!bundle)
        LogManager::LogWarning(LogTag::Purchase, "Could not found bundle package with bundle id: " + productId + "!");
    return bundle;
}

ClaimList SalesData::GetCoinClaimList(const std::string& productId) {
    const CoinPackage* const package = GetCoinPackage(productId);
    return package ? ClaimList{{Item::Coin, package->Amount}} : ClaimList();
}

ClaimList SalesData::GetBundleClaimList(const std::string& productId) {
    const BundlePackage* const bundle = GetBundlePackage(productId);
    if (!bundle) return {};
    ClaimList items = bundle->BundlePackageItems;
    // A package keeps its coins apart from its items, so they are put in front of a copy. Mega
    // Star Pack yields 25000 coins, then the unlimited lives, then the rest.
    items.insert(items.begin(), {Item::Coin, bundle->Coins});
    return items;
}

ClaimList SalesData::GetClaimList(const std::string& productId) {
    // Bundles are tested first and silently, so a bundle id causes no warning about coin packs. A
    // known coin pack always gives one entry, so an empty list below means an unknown id, for
    // which both getters log.
    if (FindBundlePackage(productId)) return GetBundleClaimList(productId);
    const ClaimList coins = GetCoinClaimList(productId);
    return coins.empty() ? GetBundleClaimList(productId) : coins;
}

// ---- by trigger ----

/// Returns what would satisfy the trigger, any one of them. The price in coins comes first.
static ClaimList RequirementsOf(ShopTrigger trigger) {
    if (const std::optional<BoosterOffer> offer = ShopService::BoosterOfferOf(trigger))
        return {{Item::Coin, offer->cost}, {offer->type, 1}, {InventoryTypeUtil::GetVariant(offer->type, true), 1}};
    switch (trigger) {
        case ShopTrigger::RefillPrelevel:
        case ShopTrigger::RefillLevelRetry:
        case ShopTrigger::RefillLifePanel:
            // Amounts are minimums in the item's own unit, so a single second of unlimited life is
            // enough.
            return {{Item::Coin, OutOfLivesDialog::RefillCost}, {Item::Life, 1}, {Item::UnlimitedLife, 1}};
        case ShopTrigger::EGO: return {{Item::Coin, EgoService::Instance().CurrentEgoData().Price}};
        case ShopTrigger::TeamCreate: return {{Item::Coin, SocialService::TeamCreationCost}};
        case ShopTrigger::LightningDuelJoin: return {{Item::Coin, LightningDuelEventService::JoinPrice}};
        default: return {};
    }
}

static bool WouldAfford(int addedCoins, int price) {
    // The coins held and the coins added must reach the price together. At a price of 900 with 300
    // held, 600 more is enough and 599 is not.
    return addedCoins >= price - InventoryService::Instance().Coins();
}

std::vector<const CoinPackage*> SalesData::GetAvailableCoinPackages(ShopTrigger trigger) {
    const ClaimList requirements = RequirementsOf(trigger);
    // Relies on RequirementsOf putting the price in coins first. Without requirements the price is
    // 0, which lets every pack through as long as the balance is not negative.
    int price = requirements.empty() ? 0 : requirements[0].Amount;
    if (trigger == ShopTrigger::CoinParty) price = CoinPartyService::Instance().TryToPlayCoinPartyEntryCost;
    std::vector<const CoinPackage*> packages;
    for (const CoinPackage& package : CoinPackages)
        if (WouldAfford(package.Amount, price)) packages.push_back(&package);
    return packages;
}

std::vector<const BundlePackage*> SalesData::GetAvailableBundlePackages(ShopTrigger trigger) {
    std::vector<const BundlePackage*> bundles;
    for (const BundlePackage& bundle : BundlePackages) bundles.push_back(&bundle);
    // Added before the filter below, so this offer has to meet the trigger as well.
    bundles.push_back(InventoryUserTypeHelper::Instance().UserTypePaid() ? &PaidUserBundle : &FirstTimeOffer);
    // An empty list means that there is no condition. DoesBundleSufficient returns false for it,
    // so filtering then would remove every bundle.
    if (const ClaimList requirements = RequirementsOf(trigger); !requirements.empty())
        std::erase_if(bundles,
                      [&](const BundlePackage* bundle) { return !DoesBundleSufficient(*bundle, requirements); });
    return bundles;
}

bool SalesData::DoesBundleSufficient(const BundlePackage& bundle, const ClaimList& requirements) {
    // One met requirement is enough. For a life refill, Mega Star Pack passes because its 21600
    // seconds of unlimited life exceed 1. Star Pack holds no lives, so it passes only if its 5000
    // coins and the balance cover the refill.
    for (const auto& [type, amount] : requirements) {
        if (type == Item::Coin && WouldAfford(bundle.Coins, amount)) return true;
        for (const BundlePackageItem& item : bundle.BundlePackageItems)
            if (item.InventoryType == type && item.Amount >= amount) return true;
    }
    return false;
}
