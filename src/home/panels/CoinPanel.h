#pragma once

#include "engine/core/Event.h"
#include "home/panels/TopPanelItem.h"

class Text;

/// Shows the coins that have landed. Coins in flight are already owned but not shown yet.
class CoinPanel final : public TopPanelItem {
public:
    static constexpr Vec2 IconPlace{-1.325f, 0.5f};
    static void Describe(Description<CoinPanel>& d);

    Ref<ParticleSystem> CoinHitParticle;
    Ref<Text> CoinAmountText;
    Ref<SpriteRenderer> GlowRenderer;
    Ref<ActionButton> ShopButton;

    void Initialize();
    void RefreshView();
    /// Call right after adding the coins to the inventory.
    void AddDelayedCoins(int delayedCoins);
    /// Call when a flight is interrupted.
    void ClearDelayedCoins();
    /// Call when `increaseAmount` coins have landed.
    void PlayHitAnimation(int increaseAmount);
    void OnDisable() override { _coinsAmountChanged.End(); }

private:
    static void ShopButtonClicked();
    int _delayedCoinsAmount = 0;
    int64_t _lastFrame = -2;  // of the last pulse
    Subscription _coinsAmountChanged;
};
