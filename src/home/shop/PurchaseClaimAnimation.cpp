#include "home/shop/PurchaseClaimAnimation.h"

#include "app/camera/CameraService.h"
#include "app/dialog/DialogOptions.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "home/MainSceneStateService.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"

REGISTER_COMPONENT(PurchaseClaimAnimation);

static constexpr float AppearDelay = 0.3f, BeforeClaimDelay = 0.25f, ClaimDelay = 0.05f;
static constexpr float RewardScale = 1.45f, LargeRewardScale = 1.6f, SingleRewardScale = 2;
static constexpr float RewardOffset = 1.25f, UpperRowY = 2.81f, LowerRowY = 0.81f;

void PurchaseClaimAnimation::Describe(Description<PurchaseClaimAnimation>& d) { FIELD(Background); }

void PurchaseClaimAnimation::OnCreate() {
    const CameraService& camera = CameraService::Instance();
    Background->Object()->SetLocalScale({camera.ScreenWidth + 1, camera.ScreenHeight + 1});
    Background->SetAlpha(0);
    MainSceneStateService& state = MainSceneStateService::Instance();
    _holds = state.HoldAllButtonLocks();
    _holds.Add(state.LogicLock);
}

float PurchaseClaimAnimation::GetAnimationWaitTime(const ClaimList& rewards, float initialDelay) {
    return float(rewards.size()) * AppearDelay + initialDelay + BeforeClaimDelay + 0.085f;
}

// An even count forms columns of two, an odd count a zig-zag row.
Vec2 PurchaseClaimAnimation::GetIconPosition(int index, int count) {
    if (count == 1) return {};
    const int column = (count % 2 == 1 ? index : index - index % 2) + (1 - count) / 2;
    return {float(column) * RewardOffset, index % 2 == 0 ? UpperRowY : LowerRowY};
}

float PurchaseClaimAnimation::PlayPurchaseClaimSequence(const ClaimList& rewards, float initialDelay,
                                                        bool shouldUseLarge) {
    const int count = int(rewards.size());
    const float scale = shouldUseLarge ? LargeRewardScale : count == 1 ? SingleRewardScale : RewardScale;
    AnimationLockCounter.Increase();
    _claimAnimationSequence = Sequence(this);
    _claimAnimationSequence.AppendInterval(initialDelay);
    _claimAnimationSequence.Insert(0, FadeTo(Background, ModalDefaults::Alpha, ModalDefaults::Duration));

    std::vector<Ref<BaseChestReward>> icons;
    for (int i = 0; i < count; ++i) {
        BaseChestReward& icon = CreateIcon(rewards[size_t(i)], GetIconPosition(i, count));
        _claimAnimationSequence.Insert(initialDelay + AppearDelay * float(i), PopUp(icon, scale));
        icons.emplace_back(&icon);
    }
    _claimAnimationSequence.AppendInterval(0.4f);
    for (const Ref<BaseChestReward>& icon : icons) {
        AnimationLockCounter.Increase();
        _claimAnimationSequence.AppendInterval(ClaimDelay).AppendCallback([this, icon] { SendOff(icon); });
    }
    _claimAnimationSequence.Append(FadeTo(Background, 0, 0.12f));
    _claimAnimationSequence.OnComplete([this] { EndOnePart(); });
    return GetAnimationWaitTime(rewards, initialDelay);
}

BaseChestReward& PurchaseClaimAnimation::CreateIcon(const InventoryTypeAmountPair& reward, Vec2 position) {
    const InventoryType type = reward.InventoryType;
    const bool isLife = type == InventoryType::Life || type == InventoryType::UnlimitedLife;
    const RewardType kind = isLife                        ? RewardType::Life
                            : type == InventoryType::Coin ? RewardType::Coin
                                                          : RewardType::Hammer;
    BaseChestReward& icon = *Instantiate(RewardBase::GetChestRewardTemplate(kind), Object());
    icon.Initialize(type, InventoryTypeUtil::IsUnlimited(type) ? reward.Amount / 60 : reward.Amount, true);
    icon.Object()->SetLocalPosition(position);
    icon.Object()->SetLocalScale(0.65f);
    icon.Object()->SetActive(false);
    return icon;
}

Sequence PurchaseClaimAnimation::PopUp(BaseChestReward& icon, float scale) {
    Sequence pop(this);
    pop.AppendCallback([&icon] {
        icon.Object()->SetActive(true);
        icon.FadeIn();
    });
    pop.Append(ScaleTo(icon.Object(), scale + 0.32f, 0.21f).SetEase(Ease::Linear));
    pop.AppendCallback([&icon] {
        icon.PlayHitParticle();
        HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
        AudioService::Instance().Play(AudioTag::UI_Inbox_Hearth_Hit);
    });
    pop.Append(ScaleTo(icon.Object(), scale - 0.12f, 0.1f).SetEase(Ease::OutQuad));
    pop.Append(ScaleTo(icon.Object(), scale, 0.07f).SetEase(Ease::OutQuad));
    return pop;
}

void PurchaseClaimAnimation::SendOff(Ref<BaseChestReward> icon) {
    icon->StartCollectToSourceAnimation(WhileAlive([this] { EndOnePart(); }));
}

void PurchaseClaimAnimation::EndOnePart() {
    AnimationLockCounter.Decrease();
    if (!AnimationLockCounter.IsLocked()) Destroy(Object());
}
