#pragma once

#include <string>
#include <vector>

#include "data/rewards/RewardGiver.h"

enum class ShopTrigger;

/// What a product grants.
using ClaimList = std::vector<InventoryTypeAmountPair>;
using BundlePackageItem = InventoryTypeAmountPair;

struct CoinPackage {
    std::string ProductId;
    int Amount = 0;
    int Order = 0;             // its place in the shop, from 1
    std::string DefaultPrice;  // in US dollars; shown when the store has not given a price
};

struct BundlePackage {
    enum class Badge { None, Sale, MostPopular, Best };

    std::string ProductId;
    std::string BundleName;
    int Order = 0;  // its place in the shop, from 1; also selects its picture
    int Coins = 0;
    std::vector<BundlePackageItem> BundlePackageItems;
    std::string DefaultPrice;
    Badge CurrentBadge = Badge::None;
};

/// The catalogue of everything that is sold for real money. Every product is a consumable.
class SalesData {
public:
    static constexpr const char* ProductIdPrefix = "net.velmarco.mirethorn.";

    static const std::vector<CoinPackage> CoinPackages;
    static const BundlePackage FirstTimeOffer;  // for players who have never paid
    static const BundlePackage PaidUserBundle;  // takes its place for the others
    static const std::vector<BundlePackage> BundlePackages;

    /// Returns the ids of all coin packs and bundles.
    static std::vector<std::string> ProductBundleIds();
    /// Returns an empty string for an unknown product.
    static std::string DefaultPriceOf(const std::string& productId);

    // For an unknown product these log a warning and return null or an empty list.
    static const CoinPackage* GetCoinPackage(const std::string& productId);
    static const BundlePackage* GetBundlePackage(const std::string& productId);
    static ClaimList GetCoinClaimList(const std::string& productId);
    static ClaimList GetBundleClaimList(const std::string& productId);
    static ClaimList GetClaimList(const std::string& productId);

    // These leave out the offers that would not get the player what the shop was opened for.
    static std::vector<const CoinPackage*> GetAvailableCoinPackages(ShopTrigger trigger);
    static std::vector<const BundlePackage*> GetAvailableBundlePackages(ShopTrigger trigger);
    /// Returns true if the bundle meets any of the requirements. The player's own coins count too.
    static bool DoesBundleSufficient(const BundlePackage& bundle, const ClaimList& requirements);
};
