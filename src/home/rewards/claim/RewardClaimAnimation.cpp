#include "home/rewards/claim/RewardClaimAnimation.h"

#include "app/NotBuiltYet.h"
#include "app/camera/CameraService.h"
#include "app/resources/CreateFromTemplate.h"
#include "device/HapticFeedbackService.h"
#include "home/rewards/claim/ClaimStage.h"

REGISTER_COMPONENT(RewardClaimAnimation);

NOT_BUILT_YET(
    "StartMarathonClaimAnimation(MarathonRewardIcon): lifts the icon, then calls PresentChest or PresentChoice, or "
    "waits for _tappedToClaim and flies the icon");

static constexpr float ChestHeight = 0.028f, ChestScale = 2.5f;  // the height is a share of the screen's

void RewardClaimAnimation::Describe(Description<RewardClaimAnimation>& d) { FIELD(Stage); }

RewardClaimAnimation& RewardClaimAnimation::Create() {
    auto& host = CreateFromTemplate<RewardClaimAnimation>(TemplatePath, ScopeManager::MainSceneScope()->ScopeObject());
    host.Stage->Begin([&host] {
        host._tappedToClaim = true;
        if (host._claimRewardBase) host._claimRewardBase->StartCollectToSourceAnimation(host);
    });
    host.Stage->HoldMusic();
    host.Stage->PlayBackgroundFadeIn();
    return host;
}

void RewardClaimAnimation::PresentChest(std::shared_ptr<RewardData> chest, RewardChestColor color) {
    Stage->SetTapEnabled(true);
    Stage->PlayRewardHitToTarget();
    Stage->AnimateText();

    RewardChest* const view = Instantiate(RewardBase::GetRewardTemplate(RewardType::Chest).As<RewardChest>(), Object());
    _claimRewardBase = view;
    view->SetColor(color);
    view->Object()->SetPosition(Vec3(0, ChestHeight * CameraService::Instance().ScreenHeight, 0));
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
    Stage->PlayRewardHitToTarget();
    Stage->AnimateText();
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
