#pragma once

#include "engine/render/Sprite.h"
#include "home/rewards/chests/ContainerReward.h"

enum class RewardChestColor { GlossyRed, Red, Blue };

/// The chest of an episode or a marathon step. It holds up to six items, which leave on a second tap.
class RewardChest final : public ContainerReward {
public:
    static void Describe(Description<RewardChest>& d);

    std::vector<Ref<SpriteRenderer>> SpriteRenderers;
    std::vector<Asset<Sprite>> RewardChestSprites, RedChestSprites, BlueChestSprites;  // one for each renderer

    void Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) override;
    void SetColor(RewardChestColor color);
    void PlayBounceAnimation() { Animator->Play("chestBounce"); }
    void PlayHitActions() override;
    void StartCollectToSourceAnimation(IClaimAnimation&) override { Run(PlayAnimation()); }

protected:
    Vec2 GetSlotPosition(int index, int count) const override;

private:
    Routine PlayAnimation();
};
