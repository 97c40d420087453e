/*
 * Drives a container of rewards from closed to empty. Open plays the opening state and throws the
 * items one by one, and each throw starts OnPlayClaimEnd, through which a subclass decides when
 * the player may tap. Collect later sends the same items to their panels and reports to the host.
 * It works on the list that ThrowItem fills, so it has nothing to send before Open has thrown.
 */
#include "home/rewards/chests/ContainerReward.h"

#include <stdexcept>

#include "app/camera/CameraService.h"
#include "app/input/InputService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "home/rewards/contents/BaseChestReward.h"

static constexpr float Frame = 1.0f / 60;
static constexpr double ThrowInterval = 0.05;

void ContainerReward::Describe(Description<ContainerReward>& d) {
    d.Base<TappableReward>();
    FIELDS(RewardContainers, RewardScaleContainers, TapHint);
}

void ContainerReward::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    // Checked before the base takes the reward over, because ThrowItem indexes the containers by
    // item without a check.
    if (rewardData->Rewards.size() > RewardContainers.size()) throw std::logic_error("too many rewards for " + Name());
    TappableReward::Initialize(std::move(rewardData), host);
    // Reads the member, since the parameter has been moved from.
    for (const auto& item : RewardData->Rewards) _contentPages.Add(*GetChestRewardTemplate(item->RewardType)->Object());
}

// On a screen of 10 by 20 world units, the share {-0.15, 0.225} becomes {-1.5, 4.5}.
Vec2 ContainerReward::OnScreen(Vec2 share) {
    const CameraService& camera = CameraService::Instance();
    return share * Vec2(camera.ScreenWidth, camera.ScreenHeight);
}

Routine ContainerReward::PlayIdleAnimation(double delay, StateId idleState) {
    co_await Seconds(delay);
    // The container may have been opened during the delay, and the idle state would cut the
    // opening off.
    if (!_isOpened) Animator->Play(idleState);
}

Routine ContainerReward::Open(StateId openState, double delay) {
    FadeGlow();
    _isOpened = true;
    Animator->Play(openState);
    RewardClaimAnimation->PlayFadeOutText();
    co_await Seconds(delay);
    AudioService::Instance().Play(AudioTag::Main_Reward_Chest_Open);
    if (ContentCount() == 0) Run(OnPlayClaimEnd(-1));  // an empty one must still let the player go on
    // OnPlayClaimEnd is started and not awaited, so its wait does not hold up the next throw. The
    // pause follows the last item too, so Open returns 0.05 s after the last throw.
    for (int i = 0; i < ContentCount(); ++i) {
        ThrowItem(i);
        Run(OnPlayClaimEnd(i));
        co_await Seconds(ThrowInterval);
    }
}

void ContainerReward::ThrowItem(int index) {
    const ::RewardData& reward = *RewardData->Rewards[size_t(index)];
    SceneObject* const container = RewardContainers[size_t(index)].Get();
    SceneObject* const scaleContainer = RewardScaleContainers[size_t(index)].Get();
    const Ref<BaseChestReward> item = Instantiate(GetChestRewardTemplate(reward.RewardType), scaleContainer);
    item->SetSortingOffset(RewardClaimAnimation->GetSortingOffset());
    item->Object()->SetLocalScale(_itemScale);
    item->InitializeWith(reward);
    _contents.push_back(item);

    container->SetLocalPosition(_throwStart);
    scaleContainer->SetLocalPosition(_itemOffset);
    scaleContainer->SetLocalScale(0.65f);
    const Vec2 target = GetSlotPosition(index, ContentCount());
    const float scale = reward.RewardType == RewardType::Coin ? 0.9f : 1;
    Sequence flight(this);
    // Separate eases for x and y bend the path, and OutBack carries the item past its height and
    // back. The place is reached at frame 35; the scale peaks at frame 28 and settles in the 7
    // frames after landing. A coin grows to 0.99 and settles at 0.9.
    flight.Append(MoveWorldXTo(container, target.x, 35 * Frame).SetEase(Ease::OutSine));
    flight.Join(MoveWorldYTo(container, target.y, 35 * Frame).SetEase(Ease::OutBack, 2.3f));
    flight.Join(ScaleTo(scaleContainer, 1.1f * scale, 28 * Frame).SetEase(Ease::Linear));
    flight.AppendCallback([item] {
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
        // By now the item may be gone or already on its way to its panel.
        if (item && !item->IsFlying()) item->PlayHitParticle();
    });
    flight.Append(ScaleTo(scaleContainer, scale, 7 * Frame).SetEase(Ease::InSine));
}

Routine ContainerReward::OnPlayClaimEnd(int index) {
    co_await Seconds(ThrowDuration);
    OfferTap(index);
}

void ContainerReward::OfferTap(int index) {
    TapToClaimButton->Object()->SetActive(true);
    // Of three items, 0 and 1 stop here and 2 goes on. The -1 of an empty reward goes on too,
    // since -1 + 1 is not below 0.
    if (index + 1 < ContentCount()) return;
    SetTapEnabled(true);
    TapHint->SetActive(true);
    InputService::Instance().LastPress.reset();  // whoever taps through a reward means every tap
}

// `order` needs a valid index for each thrown item; surplus entries are not read. `finish` keeps
// the latest landing, not the last start: flights of 0.8 s from 10.0 and 0.5 s from 10.2 give
// 10.8.
Routine ContainerReward::Collect(std::vector<int> order, double pause) {
    TapHint->SetActive(false);
    double finish = Time::Game();
    for (size_t k = 0; k < _contents.size(); ++k) {
        const Ref<BaseChestReward> item = _contents[size_t(order[k])];
        if (k > 0 && item->ShouldWaitForNextAnimation()) co_await Seconds(pause);
        finish = std::max(finish, Time::Game() + item->StartCollectToSourceAnimation());
    }
    co_await Seconds(std::max(0.0, finish - Time::Game()));
    // Rounding can end the wait one frame before the last landing, and the host destroys whatever still flies.
    co_await While(
        [this] { return std::ranges::any_of(_contents, [](const auto& item) { return item && item->IsFlying(); }); });
    RewardClaimAnimation->OnAnimationFinished(true);
}
