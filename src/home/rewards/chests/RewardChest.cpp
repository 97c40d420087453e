/*
 * Opens a chest in one of three colours and keeps its items out until a tap. The host starts
 * PlayAnimation, which opens the chest through the base class and moves on to the idle states; the
 * base enables the tap when the last item has landed. The action set in Initialize then plays the
 * disappearing state and collects the items, so both paths drive the same animator.
 */
#include "home/rewards/chests/RewardChest.h"

#include "data/rewards/RewardDataUtils.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(RewardChest);

/// Shares of the screen, by the number of items.
static const std::vector<Vec2> Layouts[] = {
    {},
    {{0, 0.225f}},
    {{-0.15f, 0.225f}, {0.15f, 0.225f}},
    {{-0.3f, 0.225f}, {0, 0.25f}, {0.3f, 0.225f}},
    {{-0.15f, 0.3f}, {0.15f, 0.3f}, {-0.15f, 0.165f}, {0.15f, 0.165f}},
    {{-0.3f, 0.275f}, {0, 0.3f}, {0.3f, 0.275f}, {-0.14f, 0.175f}, {0.15f, 0.175f}},
    {{-0.3f, 0.275f}, {0, 0.3f}, {0.3f, 0.275f}, {-0.3f, 0.145f}, {0, 0.165f}, {0.3f, 0.145f}}};

void RewardChest::Describe(Description<RewardChest>& d) {
    d.Base<ContainerReward>();
    FIELDS(SpriteRenderers, RewardChestSprites, RedChestSprites, BlueChestSprites);
}

void RewardChest::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    ContainerReward::Initialize(std::move(rewardData), host);
    _throwStart = {0, 0.2f};
    _itemScale = 1.1f;
    // Set after the base's Initialize, and run only once the contents are out, as Collect needs
    // them.
    InitializeTapToClaim([this] {
        Animator->Play("chestDisappear");
        RewardClaimAnimation->PlayFadeOutAnimation();
        Run(Collect(RewardDataUtils::GetChestRewardAnimationOrders(ContentCount()), 1 / 12.0));
    });
}

void RewardChest::SetColor(RewardChestColor color) {
    // Sprites pair with renderers by index. A list shorter than the renderers makes `at` throw.
    const auto& sprites = color == RewardChestColor::GlossyRed ? RewardChestSprites
                          : color == RewardChestColor::Red     ? RedChestSprites
                                                               : BlueChestSprites;
    for (size_t i = 0; i < SpriteRenderers.size(); ++i) SpriteRenderers[i]->SetSprite(sprites.at(i));
}

void RewardChest::PlayHitActions() {
    RewardBase::PlayHitActions();
    Run(PlayIdleAnimation(0.4, "chestidle"));
}

// `count` must not exceed 6. Item 2 of 4 opens the lower row: on a screen of 10 by 20 it lies at
// {-1.5, 3.3 + 0.35 = 3.65}.
Vec2 RewardChest::GetSlotPosition(int index, int count) const {
    return OnScreen(Layouts[count][size_t(index)]) + Vec2(0, 0.35f);
}

Routine RewardChest::PlayAnimation() {
    co_await Open("chestopen", 1 / 6.0);
    co_await Seconds(34 / 60.0);
    // The tap is enabled 37 frames after the last throw, just as this wait ends (3 + 34 frames),
    // so a tap may already have started the disappearing, which the idle state must not replace.
    if (Animator->Current().Is("chestDisappear")) co_return;
    Animator->Play("chestOpenIdle");
    co_await Seconds(16 / 3.0);
    Animator->SetTrigger("open_idle");
}
