#pragma once

#include "device/SalesData.h"
#include "engine/core/SceneObject.h"

class ActionButton;
class LayoutRect;
class SpriteRenderer;
class Text;

/// What the rows of the shop have in common: coins, a price and a button.
class ShopEntry : public Component {
public:
    static void Describe(Description<ShopEntry>& d);

    Ref<LayoutRect> RectTransform;
    Ref<Text> CoinsText, PriceText;
    Ref<ActionButton> BuyButton;

    std::string BundleId;  // the product id
    int Order = 0;

protected:
    void SetProduct(const std::string& productId, int order, const std::string& defaultPrice);
};

class CoinEntry final : public ShopEntry {
public:
    static void Describe(Description<CoinEntry>& d);

    Ref<SpriteRenderer> Picture;
    std::vector<Asset<Sprite>> Pictures;  // by order

    void SetContent(const CoinPackage& package);
};

class BundleEntry final : public ShopEntry {
public:
    static void Describe(Description<BundleEntry>& d);

    Ref<Text> TitleText, UnlimitedLifeText;
    Ref<SceneObject> BoosterGroup1, BoosterGroup2;  // the columns of counted and of unlimited boosters
    Ref<SceneObject> CoinTransform, UnlimitedLifeParent;
    Ref<SpriteRenderer> CoinSpriteRenderer, BundleSpriteRenderer;
    std::vector<Ref<SceneObject>> BundleBadges;  // sale, most popular, best
    std::vector<Vec2> BundleSpritePositions;     // by order

    void SetContent(const BundlePackage& package);

private:
    void ShowUnlimitedLife(int seconds);
    void CreateBoosters(std::span<const BundlePackageItem> items);
};

/// Where the picture and the amount of one booster go. Short amounts use the single-count positions.
struct BundleBoosterTransformSetting {
    static void Describe(Description<BundleBoosterTransformSetting>& d);

    int Type = 0;  // an `InventoryType`
    Vec2 SpritePosition, SingleCountSpritePosition, TextPosition, SingleCountTextPosition;
    float Scale = 1;
};

/// One booster of a bundle, with its count or its hours.
class BundleBoosterItem final : public Component {
public:
    static void Describe(Description<BundleBoosterItem>& d);

    Ref<Text> CountText;
    Ref<SpriteRenderer> Picture;
    Ref<SceneObject> UnlimitedSign;
    std::vector<BundleBoosterTransformSetting> TransformSettings;

    void SetContent(const BundlePackageItem& item);
};
