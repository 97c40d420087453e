/*
 * Shows the coin balance less the coins still in flight, so the number rises as they land. The
 * caller adds coins to the inventory, reports them through AddDelayedCoins, and calls
 * PlayHitAnimation for each landing. Changes of the inventory refresh the text as well.
 */
#include "home/panels/CoinPanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inventory/InventoryService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

REGISTER_COMPONENT(CoinPanel);

static constexpr float WideOffset = -0.05f;

void CoinPanel::Describe(Description<CoinPanel>& d) {
    FIELDS(CoinHitParticle, CoinAmountText, GlowRenderer, ShopButton);
}

void CoinPanel::Initialize() {
    ShiftOnWideScreen(WideOffset);
    RefreshView();
    GatherRenderers(Inactive::Skip);
    AssignButton(*ShopButton, ShopButtonClicked);
    InitialPosition = Object()->Position();
    _coinsAmountChanged = InventoryService::OnCoinsAmountChanged.Subscribe(WhileAlive([this] { RefreshView(); }));
}

void CoinPanel::RefreshView() {
    // With 500 coins owned and 30 in flight the panel shows 470.
    CoinAmountText->SetText(std::to_string(InventoryService::Instance().Coins() - _delayedCoinsAmount));
}

void CoinPanel::AddDelayedCoins(int delayedCoins) {
    _delayedCoinsAmount += delayedCoins;
    RefreshView();
}

void CoinPanel::ClearDelayedCoins() {
    _delayedCoinsAmount = 0;
    RefreshView();
}

void CoinPanel::PlayHitAnimation(int increaseAmount) {
    // After a clear, 10 landing coins give min(10, 0) = 0, so the text cannot rise above the
    // inventory.
    AddDelayedCoins(-std::min(increaseAmount, _delayedCoinsAmount));  // they may have been cleared in mid-flight
    const int64_t frame = Time::Frame();
    // A skipped landing does not update _lastFrame: landings in frames 100, 101 and 102 pulse in
    // 100 and 102.
    if (frame - _lastFrame <= 1) return;  // one pulse for coins that land together
    _lastFrame = frame;
    PlayHitPulse({GlowRenderer.Get()}, HapticFeedbackType::Medium, *CoinHitParticle);
}

void CoinPanel::ShopButtonClicked() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Coins;
    MainSceneUI::Instance().ChangePage(Pages::ShopPageIndex, true);
}
