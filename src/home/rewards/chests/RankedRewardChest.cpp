/*
 * Opens a chest, spreads its items over the screen and sends them off, with or without a tap.
 * PlayAnimation clears a flag, opens, sets the flag and hands over to OnPlayAnimationEnd;
 * DisappearAndCollect waits for that flag, so a request made during the opening is carried out
 * after it. The base version makes the request itself, whereas the duck race version leaves it to
 * the tap that it offers. The clip event handlers at the end are independent of this flow.
 */
#include "home/rewards/chests/RankedRewardChest.h"

#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "data/rewards/RewardDataUtils.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(RankedRewardChest);
REGISTER_COMPONENT(DuckRaceRewardChest);
REGISTER_COMPONENT(ChestAnimationController);

/// Shares of the screen, by the number of items.
static const std::vector<Vec2> Layouts[] = {
    {},
    {{0, 0.25f}},
    {{-0.15f, 0.225f}, {0.15f, 0.225f}},
    {{-0.3f, 0.225f}, {0, 0.25f}, {0.3f, 0.225f}},
    {{-0.37f, 0.175f}, {-0.12f, 0.225f}, {0.14f, 0.22f}, {0.375f, 0.175f}},
    {{-0.3f, 0.275f}, {0, 0.3f}, {0.3f, 0.275f}, {-0.15f, 0.175f}, {0.15f, 0.175f}},
    {{-0.3f, 0.275f}, {0, 0.3f}, {0.3f, 0.275f}, {-0.3f, 0.175f}, {0, 0.2f}, {0.3f, 0.175f}}};
// In world units, not a share of the screen.
static constexpr float Ratio9x16RowSpread = 0.21f;

void RankedRewardChest::Describe(Description<RankedRewardChest>& d) {
    d.Base<ContainerReward>();
    FIELDS(RewardGlowParticle, Shadow);
}

// Rank 2 gives the path ending in "RankedRewardChest2ndRank". A rank outside 1 to 3 adds no suffix
// and gets the plain chest. The strings are parts of resource paths and must match them.
Template<RankedRewardChest> RankedRewardChest::GetRankedRewardChest(int rank) {
    constexpr const char* podium[] = {"1stRank", "2ndRank", "3thRank"};
    return ResourcesService::Instance().GetTemplate<RankedRewardChest>(
        std::string("UI/RankedChestReward/RankedRewardChest") + (rank >= 1 && rank <= 3 ? podium[rank - 1] : ""));
}

void RankedRewardChest::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    ContainerReward::Initialize(std::move(rewardData), host);
    _itemOffset = {0, 0.2f};
    InitializeTapToClaim([this] { PlayDisappearAndCollectRewards(); });
}

void RankedRewardChest::SetShadowActive(bool active) { Shadow->Object()->SetActive(active); }

void RankedRewardChest::PlayState(StateId state) {
    Animator->PlayAt(state, 0);
    // Applies the pose at once; otherwise the old one could stay visible until the animator's next
    // update.
    Animator->Advance(0);
}

void RankedRewardChest::PlayHitActions() {
    RewardBase::PlayHitActions();
    PlayGlowParticles();
    Run(PlayIdleAnimation(1 / 6.0, "chestidle"));
}

// `count` picks the layout, so it must not exceed 6. For six items on a 9:16 screen, the upper
// three move up and the lower three down: at a screen height of 20, item 0 lies at 5.5 + 0.35 +
// 0.21 = 6.06 and item 3 at 3.5 + 0.35 - 0.21 = 3.64.
Vec2 RankedRewardChest::GetSlotPosition(int index, int count) const {
    Vec2 position = OnScreen(Layouts[count][size_t(index)]) + Vec2(0, 0.35f);
    if (count == 6 && CameraService::Instance().Ratio == AspectRatio::Ratio9x16)
        position.y += index < 3 ? Ratio9x16RowSpread : -Ratio9x16RowSpread;
    return position;
}

Routine RankedRewardChest::PlayAnimation() {
    _isChestOpenAnimationPlayed = false;
    SetTapActive(false);
    co_await Open("chestopen", 1 / 6.0);
    // With the 3 frames that Open waits after the last throw, this makes 37 frames, which is
    // ThrowDuration: the idle state starts when the last item is in place.
    co_await Seconds(34 / 60.0);
    Animator->Play("chestOpenIdle");
    _isChestOpenAnimationPlayed = true;
    co_await OnPlayAnimationEnd();
}

Routine RankedRewardChest::OnPlayAnimationEnd() {
    co_await Seconds(1);
    Animator->SetTrigger("open_idle");
    // The flag is set by now, so the collecting does not have to wait.
    PlayDisappearAndCollectRewards();
}

std::vector<int> RankedRewardChest::GetCollectAnimationOrders(int count) const {
    return RewardDataUtils::GetChestRewardAnimationOrders(count);
}

Routine RankedRewardChest::DisappearAndCollect() {
    // A tap can come while the lid is still opening. To start then would let PlayAnimation replace
    // the disappearing state with the open idle one.
    co_await Until([this] { return _isChestOpenAnimationPlayed; });
    Animator->Play("chestDisappear");
    RewardGlowParticle->Stop(StopMode::StopAndClear);
    RewardClaimAnimation->PlayFadeOutAnimation();
    AudioService::Instance().Play(AudioTag::Trophy_Reward_Throw);
    co_await Collect(GetCollectAnimationOrders(ContentCount()), 1 / 6.0);
}

// ---- the duck race ----

Routine DuckRaceRewardChest::OnPlayClaimEnd(int index) {
    // Offers the tap at the throw, without the base's wait for the landing. An early tap is held
    // back by the flag in DisappearAndCollect.
    OfferTap(index);
    co_return;
}

Routine DuckRaceRewardChest::OnPlayAnimationEnd() {
    // Only changes the idle state; the contents stay out until PlayDisappearAndCollectRewards is
    // called.
    co_await Seconds(16 / 3.0);
    Animator->SetTrigger("open_idle");
}

std::vector<int> DuckRaceRewardChest::GetCollectAnimationOrders(int count) const {
    return RewardDataUtils::GetDuckRaceRewardsAnimationOrders(count);
}

// ---- clip events ----

void ChestAnimationController::Describe(Description<ChestAnimationController>& d) {
    METHOD(PlayOnPlayButtonMove);
    METHOD(PlayOnChestJump);
    METHOD(PlayOnChestLand);
}

// Pairs each sound with a light haptic, weaker than the medium one of a landing item.
static void PlayWithHaptic(AudioTag sound) {
    AudioService::Instance().Play(sound);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
}

void ChestAnimationController::PlayOnPlayButtonMove() { PlayWithHaptic(AudioTag::Team_Quest_Chest_Hit); }
void ChestAnimationController::PlayOnChestJump() { PlayWithHaptic(AudioTag::Team_Quest_Chest_Jump); }
void ChestAnimationController::PlayOnChestLand() { PlayWithHaptic(AudioTag::Team_Quest_Chest_Land); }
