/*
 * Opens a gift box, lays up to three items in one row and collects them on a tap, leaving the
 * throwing and the tap's timing to the base class.
 */
#include "home/rewards/chests/RewardGiftbox.h"

REGISTER_COMPONENT(RewardGiftbox);

static constexpr StateId Disappear = "GiftBoxDisappear";
static constexpr Vec2 Layout[] = {{-0.3f, 0.185f}, {0, 0.21f}, {0.3f, 0.185f}};  // shares of the screen

void RewardGiftbox::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    ContainerReward::Initialize(std::move(rewardData), host);
    _itemOffset = {0, 0.2f};
    InitializeTapToClaim([this] {
        Animator->PlayAt(Disappear, 0);
        RewardClaimAnimation->PlayFadeOutAnimation();
        // The fixed order also serves fewer items, as Collect stops at the number thrown: two
        // items use only 0 and 1.
        Run(Collect({0, 1, 2}, 1 / 6.0));
    });
}

void RewardGiftbox::PlayHitActions() {
    RewardBase::PlayHitActions();
    Run(PlayIdleAnimation(1 / 6.0, "GiftBoxIdle"));
}

// The place depends on the index alone, so a single item takes the left one.
Vec2 RewardGiftbox::GetSlotPosition(int index, int) const { return OnScreen(Layout[index]); }

Routine RewardGiftbox::PlayAnimation() {
    co_await Open("GiftBoxClaim", 1 / 3.0);
    co_await Seconds(52 / 60.0);
    // This is 55 frames after the last throw, and the tap was enabled at 37, so a disabled tap
    // here means that it has been used.
    if (TapEnabled()) Animator->Play("GiftBoxOpenIdle");  // otherwise the player has tapped and it is disappearing
}
