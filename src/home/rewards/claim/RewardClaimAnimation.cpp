/*
 * Carries one reward's claim from setting up the stage to destroying the host. `Create` starts the
 * stage at once, and the caller then picks a chest, a choice or the marathon's icon to present.
 * Views made here are kept in `_claimRewardBase` and receive the tap through it, while the icon's
 * routine waits for `_tappedToClaim` instead. `OnAnimationFinished` is the one place that ends the
 * stage and removes the host.
 */
#include "home/rewards/claim/RewardClaimAnimation.h"

#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "event_ui/marathon/MarathonRewardIcon.h"
#include "events/marathon/MarathonEventService.h"
#include "home/rewards/claim/ClaimStage.h"

REGISTER_COMPONENT(RewardClaimAnimation);

// With a `ScreenHeight` of 10, the chest rests at y = 0.28.
static constexpr float ChestHeight = 0.028f, ChestScale = 2.5f;  // the height is a share of the screen's

void RewardClaimAnimation::Describe(Description<RewardClaimAnimation>& d) { FIELD(Stage); }

RewardClaimAnimation& RewardClaimAnimation::Create() {
    auto& host = CreateFromTemplate<RewardClaimAnimation>(TemplatePath, ScopeManager::MainSceneScope()->ScopeObject());
    // The flag is set on every accepted tap, but a view is started only if one exists. With
    // `_claimRewardBase` null, the flag alone moves the marathon routine on.
    host.Stage->Begin([&host] {
        host._tappedToClaim = true;
        if (host._claimRewardBase) host._claimRewardBase->StartCollectToSourceAnimation(host);
    });
    host.Stage->HoldMusic();
    host.Stage->PlayBackgroundFadeIn();
    return host;
}

// Asking for the tap before the texts are typed is fine, since the stage holds it back until they
// can be read.
void RewardClaimAnimation::WaitForTap() {
    Stage->SetTapEnabled(true);
    Stage->PlayRewardHitToTarget();
    Stage->AnimateText();
}

void RewardClaimAnimation::PresentChest(std::shared_ptr<RewardData> chest, RewardChestColor color) {
    WaitForTap();
    RewardChest* const view = Instantiate(RewardBase::GetRewardTemplate(RewardType::Chest).As<RewardChest>(), Object());
    _claimRewardBase = view;
    view->SetColor(color);
    view->Object()->SetPosition(Vec3(0, ChestHeight * CameraService::Instance().ScreenHeight, 0));
    // Multiplies the template's own scale, so a chest authored at 0.4 appears at 1.0.
    view->Object()->SetLocalScale(view->Object()->LocalScale() * ChestScale);
    view->Initialize(std::move(chest), *this);
    view->PlayBounceAnimation();
    view->PlayHitActions();
}

Routine RewardClaimAnimation::PresentChoice(std::shared_ptr<RewardData> choice, Vec3 from,
                                            RewardSelectable::OnSelected onSelected) {
    RewardSelectable* const view =
        Instantiate(RewardBase::GetRewardTemplate(RewardType::Selectable).As<RewardSelectable>(), Object());
    _claimRewardBase = view;
    view->Object()->SetPosition(from);
    view->Initialize(std::move(choice), *this);
    view->OnRewardSelected = std::move(onSelected);
    Stage->SetText("Choose Your Reward!", "", "");
    co_await view->PlayMarathonClaimAnimation();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    // Unlike `WaitForTap`, this doesn't enable the full-screen tap: the answer comes from the
    // options through `OnRewardSelected`.
    Stage->PlayRewardHitToTarget();
    Stage->AnimateText();
}

void RewardClaimAnimation::StartMarathonClaimAnimation(MarathonRewardIcon& rewardIcon) {
    StartRoutine(PlayMarathonClaimAnimation(&rewardIcon));
}

Routine RewardClaimAnimation::PlayMarathonClaimAnimation(Ref<MarathonRewardIcon> icon) {
    const std::shared_ptr<RewardData> reward = icon->CurrentReward();
    // The event and step are stored before the first wait. The choice's callback takes them by
    // value because the player can choose after this routine has ended.
    const MarathonPendingRewards::Step step{MarathonEventService::Instance().GetCurrentEventId(), icon->CurrentStep()};
    AudioService::Instance().Play(AudioTag::Marathon_Bar_Reward_Reveal_Rise);
    if (reward->RewardType == RewardType::Selectable) {
        icon->Object()->SetActive(false);
        co_await PresentChoice(reward, icon->Object()->Position(), [step](const auto& option) {
            MarathonEventService::Instance().ClaimSelectedReward(step, option);
        });
        co_return;
    }

    Stage->SetText("Congratulations!", "Tap to Claim", "");
    co_await icon->StartRewardClaimAnimations();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    AudioService::Instance().Play(AudioTag::Main_Reward_Hit);
    // The chest view replaces the icon and gets the tap itself, so the routine leaves without
    // finishing the host.
    if (reward->RewardType == RewardType::Chest) {
        icon->Hide();
        PresentChest(reward, RewardChestColor(MarathonEventData::GetChestColor(*reward)));
        co_return;
    }

    WaitForTap();
    // The flag is never reset, so a tap that comes before this line still counts.
    co_await Until([this] { return _tappedToClaim; });
    PlayFadeOutAnimation();
    co_await icon->PlayRewardClaimAnimation(step.eventId);
    OnAnimationFinished(false);
}

void RewardClaimAnimation::PlayFadeOutText() { Stage->PlayFadeOutText(); }

void RewardClaimAnimation::PlayFadeOutAnimation() {
    _onModalBackdropFadeOut();
    Stage->PlayBackgroundFadeOut();
}

void RewardClaimAnimation::OnAnimationFinished(bool) {
    Stage->End();
    _animationPlaying = false;
    Destroy(Object());
}
