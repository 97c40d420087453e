/*
 * Plays the two reward animations of the parties on the home scene. The puzzle one is a coroutine
 * that builds an icon for each reward, pops them up together, sends them off and cleans up once
 * the last has landed. The coin one only assembles a sequence and returns it, so the caller
 * decides whether to wait. Both hang their objects below the main scene's scope.
 */
#include "home/parties/PartyRewardAnimations.h"

#include "app/ui/Sorting.h"

#include "app/resources/CreateFromTemplate.h"
#include "app/scopes/ServiceScope.h"
#include "home/rewards/CoinRewardAnimationUtil.h"
#include "home/rewards/contents/BaseChestReward.h"
#include "home/rewards/views/RewardBase.h"

REGISTER_COMPONENT(PuzzlePartyRewardAnimation);

static constexpr float PoppedScale = 1.66f, FlightTime = 50 / 60.0f;
static constexpr Vec3 CoinHeapPosition{0, 0.53f, 0};

void PuzzlePartyRewardAnimation::Describe(Description<PuzzlePartyRewardAnimation>& d) { FIELD(RewardScaleContainers); }

Routine PuzzlePartyRewardAnimation::Play(RewardList rewardData) {
    const Ref<PuzzlePartyRewardAnimation> self = &CreateFromTemplate<PuzzlePartyRewardAnimation>(
        "UI/Party/Puzzle/PuzzlePartyRewardAnimation", ScopeManager::MainSceneScope()->ScopeObject());
    std::vector<Ref<BaseChestReward>> icons;
    Sequence popUp(self.Get());
    for (size_t i = 0; i < rewardData.size(); ++i) {
        // The checked access throws if the template has fewer slots than there are rewards.
        SceneObject* const slot = self->RewardScaleContainers.at(i).Get();
        icons.emplace_back(Instantiate(RewardBase::GetChestRewardTemplate(rewardData[i]->RewardType), slot));
        icons.back()->InitializeWith(*rewardData[i]);
        // The slot starts at zero, so that the icon grows out of nothing. All the tweens start at
        // time 0, so the whole pop-up takes 0.3 s plus the 0.2 s pause, however many rewards there
        // are.
        slot->SetLocalScale(0);
        popUp.Insert(0, ScaleTo(slot, PoppedScale, 0.3f).SetEase(Ease::OutBack, 2));
    }
    popUp.AppendInterval(0.2f);
    co_await popUp;
    for (const auto& icon : icons)
        if (icon) icon->StartCollectToSourceAnimation();
    // The flight gets at least 50 frames, about 0.83 s. After that the loop waits for stragglers,
    // and an icon that has been destroyed counts as landed.
    co_await Seconds(FlightTime);
    co_await While(
        [&icons] { return std::ranges::any_of(icons, [](const auto& icon) { return icon && icon->IsFlying(); }); });
    if (self) ::Destroy(self->Object());
}

Sequence CoinPartyReward::StartCollectToSourceAnimation(int amount) {
    SceneObject* const parent = ScopeManager::MainSceneScope()->CreateSceneObject("CoinAnimationParent");
    SceneObject* const heap = &CreateFromTemplate<SceneObject>("UI/DidaRuvu/Reward/RewardCoinShower", parent);
    heap->SetPosition(CoinHeapPosition);
    Sequence claim(parent);
    CoinRewardAnimationUtil::AppendDefaultCoinAnimation(claim, {.scaleTransform = heap,
                                                                .gameObject = heap,
                                                                .rotateCoinParentTransform = parent,
                                                                .rotateCoinPosition = CoinHeapPosition,
                                                                .sortingLayerId = SortingLayerUtils::UiLayerId,
                                                                .claimCoinAmount = amount});
    claim.OnComplete([heap = Ref<SceneObject>(heap)] { Destroy(heap.Get()); });
    return claim;
}
