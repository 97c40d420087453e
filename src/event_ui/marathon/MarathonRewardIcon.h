#pragma once

#include "data/rewards/RewardData.h"
#include "engine/core/Routine.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Sprite.h"

class Animator;
class ParticleSystem;
class SpriteRenderer;
class Text;

/// The reward of one marathon step, with its amount. On the home scene's bar it also rises to be claimed, and flies to
/// where the reward goes.
class MarathonRewardIcon final : public Component {
public:
    struct Picture {
        static void Describe(Description<Picture>& d);
        Asset<::Sprite> Sprite;
        float Scale = 1;
        Vec2 Position;
    };
    static void Describe(Description<MarathonRewardIcon>& d);

    Ref<SceneObject> Content, AmountBadgeHolder;
    Ref<SpriteRenderer> IconSprite, AmountBadgeSprite, AmountBadgeInfinitySprite, HeartInfinitySprite;
    Ref<Text> AmountText;
    Ref<::Animator> Animator;
    Ref<ParticleSystem> AppearParticle, ClaimParticle, GlowParticle, BounceParticle;
    /// Rocket, bomb, plane, heart, red chest, choice, coins, hammer, glove, dice, double cube, blue chest, glossy
    /// chest.
    std::vector<Picture> RewardSprites;
    std::vector<Asset<Sprite>> BadgeSprites;  // for boosters, for coins and lives, for minutes

    /// Shows three rockets if `reward` is null.
    void SetReward(std::shared_ptr<RewardData> reward, int step);
    const std::shared_ptr<RewardData>& CurrentReward() const { return _currentReward; }
    int CurrentStep() const { return _currentStep; }
    void Hide();
    /// Puts the icon back on the bar after a claim, with the next reward.
    void PlayChangeRewardAnimation(std::shared_ptr<RewardData> reward, int step);

    /// Rises to the middle of the screen.
    Routine StartRewardClaimAnimations();
    /// Flies away after the tap. Double score is given when it lands.
    Routine PlayRewardClaimAnimation(int eventId);

private:
    struct Flight;

    void PrepareAmountBadge();
    void SetSortingLayerId(int layerId);
    void StopParticles();
    Routine PlayCollectCoins();
    Routine Fly(Flight flight);

    std::shared_ptr<RewardData> _currentReward;
    int _currentStep = 0;
    std::optional<std::pair<Vec3, Vec2>> _restPositionAndScale;
};
