#pragma once

#include "app/ui/Sorting.h"
#include "data/inventory/InventoryType.h"
#include "engine/animation/Tween.h"
#include "engine/render/Sprite.h"

class Text;

/// The small plate on a reward that shows its amount or duration.
class RewardBadge : public Component {
public:
    static void Describe(Description<RewardBadge>& d);

    Ref<SceneObject> AmountBadgeHolder;
    Ref<SpriteRenderer> AmountBadgeSprite, AmountBadgeInfinitySprite;
    Ref<Text> AmountText;
    std::vector<Asset<Sprite>> BadgeSprites;  // for boosters, for coins and lives, for unlimited boosters

    /// Hides the badge for a single item. `amount` counts minutes if the item is unlimited.
    void Initialize(InventoryType inventoryType, int amount, bool isUnlimited);
    void SetSortingOffset(Sorting sorting);
    void SetSortingLayer(int layerId);
    void FadeOut(Sequence& fadeOutSequence, float duration);

protected:
    enum class State { Booster, Coins, UnlimitedBooster, Life };
    virtual void UpdateBadgeView(State state, int amount, bool isUnlimited);
    void FillPlate(State state, int amount, bool isUnlimited);
    void PlaceText(float x, Vec2 size);
};

/// The badge for rewards that are listed on light paper.
class RewardBadgeBlueText final : public RewardBadge {
public:
    static void Describe(Description<RewardBadgeBlueText>& d) { d.Base<RewardBadge>(); }

protected:
    void UpdateBadgeView(State state, int amount, bool isUnlimited) override;
};
