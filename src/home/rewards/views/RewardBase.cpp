/*
 * Maps a reward type to the template of the view that shows it, and holds the default behaviour of
 * those views. Separate lookups serve a whole reward, an item in a chest and an item in a list. A
 * created view gets its data and host through `Initialize`, which must run before `SortLikeHost`
 * reads the host.
 */
#include "home/rewards/views/RewardBase.h"

#include "app/resources/ResourcesService.h"
#include "engine/particles/ParticleSystem.h"
#include "home/rewards/RewardFlight.h"
#include "home/rewards/contents/BaseChestReward.h"

template <class T> static Template<T> GetView(const std::string& name) {
    return ResourcesService::Instance().GetTemplate<T>("UI/DidaRuvu/Reward/" + name);
}

// Depends on the order of `RewardType`: a value inserted between `Hammer` and `Plane` counts as a
// booster in both chest lookups.
static bool IsBooster(RewardType type) { return type >= RewardType::Hammer && type <= RewardType::Plane; }

void RewardBase::Describe(Description<RewardBase>& d) { FIELDS(GlowParticle, HitParticle, TrailParticle); }

Template<RewardBase> RewardBase::GetRewardTemplate(RewardType type) {
    switch (type) {
        case RewardType::Coin: return GetView<RewardBase>("RewardCoins");
        case RewardType::CoinBasket: return GetView<RewardBase>("RewardCoinBasket");
        case RewardType::Life: return GetView<RewardBase>("RewardHeart");
        case RewardType::Chest: return GetView<RewardBase>("RewardChest");
        case RewardType::GiftBox: return GetView<RewardBase>("RewardGiftbox");
        case RewardType::Selectable: return GetView<RewardBase>("RewardSelectable");
        // This template lies outside the folder that `GetView` prepends, so it needs its full
        // path.
        case RewardType::DoubleCube:
            return ResourcesService::Instance().GetTemplate<RewardBase>("UI/Reward/DoubleCube");
        default: return GetView<RewardBase>("RewardSpecialItem");
    }
}

Template<BaseChestReward> RewardBase::GetChestRewardTemplate(RewardType type) {
    if (type == RewardType::Coin) return GetView<BaseChestReward>("ChestRewardCoins");
    if (type == RewardType::MovieShoot) return GetView<BaseChestReward>("ChestRewardMovieShoot");
    return GetView<BaseChestReward>(IsBooster(type) ? "ChestRewardSpecialItem" : "ChestRewardHeart");
}

// A coin would fall through to the heart view, so callers must keep coins out.
Template<BaseChestReward> RewardBase::GetChestRewardTemplateWithBlueText(RewardType type) {
    return GetView<BaseChestReward>(IsBooster(type) ? "ChestRewardSpecialItemBlueText" : "ChestRewardHeartBlueText");
}

void RewardBase::Initialize(std::shared_ptr<::RewardData> rewardData, IClaimAnimation& host) {
    RewardData = std::move(rewardData);
    // A plain pointer does not keep the host alive, so the host must outlast the view's use of it.
    RewardClaimAnimation = &host;
}

void RewardBase::SetSortingOffset(Sorting sorting) { ApplySortingOffset(*Object(), sorting); }

// Calling `SetSortingOffset` directly leaves the flag unset, so a later call here still applies
// the host's offset.
void RewardBase::SortLikeHost() {
    if (!std::exchange(_isSortedLikeHost, true)) SetSortingOffset(RewardClaimAnimation->GetSortingOffset());
}

void RewardBase::PlayHitActions() { HitParticle->Play(); }

void RewardBase::StopAllParticles() {
    for (ParticleSystem* const particles : Object()->GetComponentsBelow<ParticleSystem>()) particles->Stop();
}
