/*
 * Fills one dialog template from a table of offers and sells the chosen booster for coins.
 * Initialize copies the matching row into the widgets and remembers type, amount and cost, which
 * Buy later uses. Buy tries the purchase with the player's coins first and turns to the shop if
 * they don't suffice. Initialize must therefore run before the button can work.
 */
#include "level/dialogs/BuyBoosterDialog.h"

#include "analytics/InventoryChangedData.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "app/ui/widgets/StateLayout.h"
#include "data/inventory/InventoryService.h"
#include "device/ShopService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(BuyBoosterDialog);

void BuyBoosterDialog::Describe(Description<BuyBoosterDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(TitleText, InfoText, AmountText, CostText, BuyButton, BoosterSpriteRenderer, BoosterSprites);
    FIELDS(TwoLinesTouchBlockSize, TwoLinesTouchBlockCenter);
}

// ---- what is sold ----

namespace {
// One row per booster. A new booster also needs a sprite at the given index, a template state
// named like its title and a case in GetShopTriggerReason.
struct Offer {
    InventoryType type;
    size_t sprite;
    int lineCount;
    const char* title;  // also the name of the template's state
    const char* info;
    int cost;
};
// The line count must agree with the line breaks in the info text, because ResizeBackground goes
// by the count.
const Offer Offers[] = {
    {InventoryType::Hammer, 0, 1, "Hammer", "Removes any cube or obstacle!", BuyBoosterDialog::HammerCost},
    {InventoryType::AnvilAndGlove, 1, 2, "Wrecking Ball", "Smashes everything\nin a row and column!",
     BuyBoosterDialog::AnvilAndGloveCost},
    {InventoryType::Dice, 2, 1, "Dice", "Shuffles all the cubes!", BuyBoosterDialog::DiceCost},
    {InventoryType::Rocket, 3, 1, "Rocket", "Start the level with a rocket!", BuyBoosterDialog::RocketCost},
    {InventoryType::Bomb, 4, 1, "Bomb", "Start the level with a bomb!", BuyBoosterDialog::BombCost},
    {InventoryType::Plane, 5, 1, "Plane", "Start the level with a plane!", BuyBoosterDialog::PlaneCost},
};
}  // namespace

void BuyBoosterDialog::Initialize(InventoryType boosterType, std::function<void()> onSuccess) {
    _boosterType = boosterType;
    _onSuccess = std::move(onSuccess);
    for (const Offer& offer : Offers) {
        if (offer.type != boosterType) continue;
        TitleText->SetText(offer.title);
        InfoText->SetText(offer.info);
        BoosterSpriteRenderer->SetSprite(BoosterSprites[offer.sprite]);
        // Comes before ResizeBackground, which shows the TwoLines state on the same container for
        // a longer text.
        StateLayout::Show(*RelativeContainer, offer.title);
        ResizeBackground(offer.lineCount);
        _boosterAmount = DefaultBoosterAmount;
        _boosterCost = offer.cost;
    }
    AmountText->Set(_boosterAmount);
    CostText->SetText(std::to_string(_boosterCost));
    BuyButton->AssignAction(UserFlowAction::BuyButton, [this] { Buy(); });
}

void BuyBoosterDialog::ResizeBackground(int lineCount) {
    // Texts of one line keep the template's own touch block.
    if (lineCount < 2) return;
    StateLayout::Show(*RelativeContainer, "TwoLines");
    TouchBlockSize = TwoLinesTouchBlockSize;
    TouchBlockCenter = TwoLinesTouchBlockCenter;
}

// ---- buying ----

void BuyBoosterDialog::Buy() {
    if (TryPurchaseBooster(_boosterType, _boosterCost, _boosterAmount)) return OnBought();
    ShopService::Instance().TriggerShopDialog(GetShopTriggerReason(_boosterType), WhileAlive([this](bool isBought) {
                                                  if (isBought) OnBought();
                                              }));
}

void BuyBoosterDialog::OnBought() {
    // The dialog is closed before the callback runs, so the callback can open something else.
    // Calling an empty std::function would throw, hence the test.
    Close();
    if (_onSuccess) _onSuccess();
}

// Works from its arguments alone, so it can sell without an open dialog. A pack of hammers is
// reported as -1900 coins and +3 hammers.
bool BuyBoosterDialog::TryPurchaseBooster(InventoryType boosterType, int cost, int amount) {
    InventoryService& inventory = InventoryService::Instance();
    return inventory.ChangeTogether([&] {
        // The && makes the order matter: the booster is added and reported only after the coins
        // have been spent. If spending fails, the second half is skipped and the result is false.
        return InventoryChangedData::ChangeAndReport(
                   InventoryChangedData::BoosterPurchase, InventoryType::Coin, -cost,
                   [&] { return inventory.TrySpendItemAmount(InventoryType::Coin, cost); }) &&
               InventoryChangedData::ChangeAndReport(InventoryChangedData::BoosterPurchase, boosterType, amount, [&] {
                   // Forced: paid boosters ignore the inventory limit.
                   inventory.AddItemAmount(boosterType, amount, {.forced = true});
                   return true;
               });
    });
}

// Tells the shop which booster the player was short of coins for; a type without its own reason
// falls back to the general one.
ShopTrigger BuyBoosterDialog::GetShopTriggerReason(InventoryType boosterType) {
    switch (boosterType) {
        case InventoryType::Hammer: return ShopTrigger::HammerPurchase;
        case InventoryType::AnvilAndGlove: return ShopTrigger::WreckingBallPurchase;
        case InventoryType::Dice: return ShopTrigger::DicePurchase;
        case InventoryType::Rocket: return ShopTrigger::RocketPurchase;
        case InventoryType::Bomb: return ShopTrigger::BombPurchase;
        case InventoryType::Plane: return ShopTrigger::PlanePurchase;
        default: return ShopTrigger::Shop;
    }
}
