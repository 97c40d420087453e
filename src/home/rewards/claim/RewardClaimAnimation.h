#pragma once

#include "engine/core/Event.h"
#include "home/rewards/chests/RewardChest.h"
#include "home/rewards/views/RewardSelectable.h"

class ClaimStage;
class MarathonRewardIcon;

/// The claim host that covers the home scene without being a dialog. It holds the locks and the music from its
/// creation, and destroys itself when everything has landed.
class RewardClaimAnimation final : public Component, public IClaimAnimation {
public:
    static constexpr const char* TemplatePath = "UI/Reward/RewardClaimAnimation";
    static void Describe(Description<RewardClaimAnimation>& d);

    Ref<ClaimStage> Stage;

    /// Creates one in the home scene.
    static RewardClaimAnimation& Create();
    bool AnimationPlaying() const { return _animationPlaying; }
    void SetOnModalBackdropFadeOut(Callback<> action) { _onModalBackdropFadeOut = std::move(action); }

    /// Lifts the icon off the marathon's bar and lets the player claim its reward.
    void StartMarathonClaimAnimation(MarathonRewardIcon& rewardIcon);
    /// Drops a chest in the middle of the screen and waits for the player to open it.
    void PresentChest(std::shared_ptr<RewardData> chest, RewardChestColor color);
    /// Swings two options in from the world position `from`. `onSelected` must give the chosen one.
    Routine PresentChoice(std::shared_ptr<RewardData> choice, Vec3 from, RewardSelectable::OnSelected onSelected);

    Sorting GetSortingOffset() const override { return {SortingLayerUtils::DialogLayerId, 0}; }
    void PlayFadeOutText() override;
    void PlayFadeOutAnimation() override;
    void OnAnimationFinished(bool animationFinished) override;
    SceneObject* GetTransform() const override { return Object(); }

private:
    Routine PlayMarathonClaimAnimation(Ref<MarathonRewardIcon> icon);
    void WaitForTap();

    Ref<RewardBase> _claimRewardBase;  // null for rewards that the marathon's icon animates itself
    Callback<> _onModalBackdropFadeOut;
    bool _animationPlaying = true, _tappedToClaim = false;
};
