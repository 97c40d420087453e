#include "level/dialogs/BuyBoosterDialog.h"

#include "analytics/InventoryChangedData.h"
#include "analytics/LevelStatistics.h"
#include "analytics/TessarAnalytics.h"
#include "app/camera/CameraService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "data/inventory/InventoryService.h"
#include "device/ShopService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/bottom/SettingsMenuController.h"

REGISTER_COMPONENT(BuyBoosterDialog);

void BuyBoosterDialog::Describe(Description<BuyBoosterDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(TitleText, InfoText, AmountText, CostText, BuyButtonContainer, BuyButton, BoosterSpriteRenderer,
           BackgroundSpriteRenderers);
    FIELD(BackgroundCurveTransforms).Optional();
    FIELD(InnerBackgroundBottomCurveTransform).Optional();
    FIELD(BoosterSprites);
}

// ---- what is sold ----

namespace {
struct Offer {
    InventoryType type;
    size_t sprite;
    float spriteScale;
    int lineCount;
    const char* title;
    const char* info;
    int cost;
    std::optional<Vec2> amountPosition = {};  // beside the picture, where the template's place doesn't fit
};
const Offer Offers[] = {
    {InventoryType::Hammer, 0, 1.75f, 1, "Hammer", "Removes any cube or obstacle!", BuyBoosterDialog::HammerCost,
     Vec2(1.911f, -0.285f)},
    {InventoryType::AnvilAndGlove, 1, 1.45f, 2, "Wrecking Ball", "Smashes everything\nin a row and column!",
     BuyBoosterDialog::AnvilAndGloveCost},
    {InventoryType::Dice, 2, 1.65f, 1, "Dice", "Shuffles all the cubes!", BuyBoosterDialog::DiceCost},
    {InventoryType::Rocket, 3, 1.65f, 1, "Rocket", "Start the level with a rocket!", BuyBoosterDialog::RocketCost,
     Vec2(1.862f, -0.285f)},
    {InventoryType::Bomb, 4, 1.65f, 1, "Bomb", "Start the level with a bomb!", BuyBoosterDialog::BombCost,
     Vec2(2.06f, -0.285f)},
    {InventoryType::Plane, 5, 1.65f, 1, "Plane", "Start the level with a plane!", BuyBoosterDialog::PlaneCost,
     Vec2(2.471f, -0.234f)},
};
}  // namespace

void BuyBoosterDialog::Initialize(InventoryType boosterType, std::function<void()> onSuccess) {
    _boosterType = boosterType;
    _onSuccess = std::move(onSuccess);
    // A settings menu that still slides away would keep its button above the dialog's backdrop.
    const GamePlaySceneUI* const ui = GamePlaySceneUI::Find();
    if (SettingsMenuController* const menu = ui ? ui->SettingsMenu() : nullptr) menu->CloseSettingsMenu(true);
    for (const Offer& offer : Offers) {
        if (offer.type != boosterType) continue;
        TitleText->SetText(offer.title);
        if (boosterType == InventoryType::AnvilAndGlove) TitleText->SetFontSize(9);
        InfoText->SetText(offer.info);
        BoosterSpriteRenderer->SetSprite(BoosterSprites[offer.sprite]);
        BoosterSpriteRenderer->Object()->SetLocalScale(offer.spriteScale);
        if (offer.amountPosition) AmountText->Object()->SetLocalPosition(Vec3(*offer.amountPosition));
        ResizeBackground(offer.lineCount);
        _boosterAmount = DefaultBoosterAmount;
        _boosterCost = offer.cost;
    }
    AmountText->Set(_boosterAmount);
    CostText->SetText(std::to_string(_boosterCost));
    BuyButton->AssignAction(UserFlowAction::BuyButton, [this] { Buy(); });
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4 &&
        ScopeManager::IsScopeActive(ServiceScopeEnum::GamePlayScope))
        RelativeContainer->SetLocalPosition(Vec3(0, -0.8f, 0));
}

void BuyBoosterDialog::ResizeBackground(int lineCount) {
    struct Shape {
        float height, y;
    };
    struct Layout {
        Shape frame, inset, frameCurve, insetCurve;
        float buttonY, bottomCurveY;
        Shape touchBlock;
    };
    static const Layout layouts[] = {
        {{11.01463f, 0.402f},
         {7.96f, -0.462f},
         {1.142882f, 0.538f},
         {1.23456f, -0.4331f},
         -2.775f,
         -4.175f,
         {9.66f, 0.065f}},
        {{11.61463f, 0.103f},
         {8.562f, -0.763f},
         {1.23937f, 0.2717f},
         {1.353578f, -0.7392f},
         -3.35f,
         -4.78f,
         {10.26f, -0.234f}},
    };
    const Layout& layout = layouts[lineCount - 1];
    for (size_t i = 0; i < BackgroundSpriteRenderers.size(); ++i) {
        const Shape& shape = i < 2 ? layout.frame : layout.inset;
        SetBackgroundShape(i, shape.height, shape.y);
    }
    for (size_t i = 0; i < BackgroundCurveTransforms.size(); ++i) {
        const Shape& shape = i < 2 ? layout.frameCurve : layout.insetCurve;
        SetBackgroundCurveShape(i, shape.height, shape.y);
    }
    BuyButtonContainer->SetPosition(Vec3(0, layout.buttonY, 0));
    if (InnerBackgroundBottomCurveTransform) InnerBackgroundBottomCurveTransform->SetLocalY(layout.bottomCurveY);
    TouchBlockSize.y = layout.touchBlock.height;
    TouchBlockCenter.y = layout.touchBlock.y;
}

void BuyBoosterDialog::SetBackgroundShape(size_t index, float height, float positionY) {
    SpriteRenderer& part = *BackgroundSpriteRenderers[index];
    part.SetSize({part.Size().x, height});
    part.Object()->SetLocalY(positionY);
}

void BuyBoosterDialog::SetBackgroundCurveShape(size_t index, float height, float positionY) {
    SceneObject& curve = *BackgroundCurveTransforms[index];
    curve.SetLocalScale({curve.LocalScale().x, height});
    curve.SetLocalY(positionY);
}

// ---- buying ----

void BuyBoosterDialog::Buy() {
    if (TryPurchaseBooster(_boosterType, _boosterCost, _boosterAmount)) return OnBought();
    ShopService::Instance().TriggerShopDialog(GetShopTriggerReason(_boosterType), WhileAlive([this](bool isBought) {
                                                  if (isBought) OnBought();
                                              }));
}

void BuyBoosterDialog::OnBought() {
    Close();
    if (_onSuccess) _onSuccess();
}

bool BuyBoosterDialog::TryPurchaseBooster(InventoryType boosterType, int cost, int amount) {
    InventoryService& inventory = InventoryService::Instance();
    return inventory.ChangeTogether([&] {
        InventoryChangedData::CacheCurrentInventory();
        if (!inventory.TrySpendItemAmount(InventoryType::Coin, cost)) return false;
        TessarAnalytics::InventoryChangedData(InventoryChangedData::BoosterPurchase,
                                              LevelStatistics::GetInventoryItemName(InventoryType::Coin),
                                              "-" + std::to_string(cost));
        InventoryChangedData::CacheCurrentInventory();
        // Forced: paid boosters ignore the inventory limit.
        inventory.AddItemAmount(boosterType, amount, {.forced = true});
        TessarAnalytics::InventoryChangedData(InventoryChangedData::BoosterPurchase,
                                              LevelStatistics::GetInventoryItemName(boosterType),
                                              std::to_string(amount));
        return true;
    });
}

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
