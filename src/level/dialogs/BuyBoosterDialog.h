#pragma once

#include "app/dialog/DialogBase.h"
#include "data/inventory/InventoryType.h"
#include "engine/render/Sprite.h"

class ActionButton;
class NumberLabel;
class SpriteRenderer;
class Text;
enum class ShopTrigger;

/// Sells a pack of one booster, named by its inventory type.
class BuyBoosterDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/BuyBoosterDialog";
    static constexpr int HammerCost = 1900, AnvilAndGloveCost = 3800, DiceCost = 1200, RocketCost = 900,
                         BombCost = 1200, PlaneCost = 2900;
    static constexpr int DefaultBoosterAmount = 3;
    static void Describe(Description<BuyBoosterDialog>& d);

    Ref<Text> TitleText, InfoText, CostText;
    Ref<NumberLabel> AmountText;
    Ref<ActionButton> BuyButton;
    Ref<SpriteRenderer> BoosterSpriteRenderer;
    std::vector<Asset<Sprite>> BoosterSprites;  // hammer, wrecking ball, dice, rocket, bomb, plane
    Vec2 TwoLinesTouchBlockSize, TwoLinesTouchBlockCenter;

    /// `onSuccess` runs when the boosters have been added and the dialog closes.
    void Initialize(InventoryType boosterType, std::function<void()> onSuccess);
    /// Returns false and changes nothing if the player lacks the coins.
    static bool TryPurchaseBooster(InventoryType boosterType, int cost, int amount);

    UserFlowState FlowState() const override { return UserFlowState::BuyBoosterDialog; }

private:
    /// Makes room for the lines of the info text.
    void ResizeBackground(int lineCount);
    void Buy();
    void OnBought();
    static ShopTrigger GetShopTriggerReason(InventoryType boosterType);

    InventoryType _boosterType = InventoryType::None;
    int _boosterAmount = 0, _boosterCost = 0;
    std::function<void()> _onSuccess;
};
