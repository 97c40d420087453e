/*
 * Shows the gold of the step and, once the mole arrives, sends it to the top panel's counter as
 * flying coins. Initialize creates the coins, hidden, only if the reward can still be earned.
 * OnMoleReached divides the outstanding gold among them, and each landing calls OnCoinArrived,
 * which raises the counter by that coin's share. The last landing reports the animation as
 * finished. The counter's own text serves as the record of what has been shown so far.
 */
#include "level/parties/labyrinth/pieces/LabyrinthRewardContainer.h"

#include "app/random/RandomService.h"
#include "app/resources/ResourcesService.h"
#include "board/grid/SortingService.h"
#include "device/HapticFeedbackService.h"
#include "items/collect/CoinRotateAndCollectAnimation.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/top/CoinDisplay.h"
#include "parties/labyrinth/LabyrinthPartyService.h"

REGISTER_COMPONENT(LabyrinthRewardContainer);

static constexpr int CoinCount = 5;
static constexpr float CoinSpread = 0.6f;

static CoinDisplay& Counter() { return *GamePlaySceneUI::Instance().TopPanelController->GetCoinDisplay(); }
// Text that does not begin with a number counts as 0.
static int ShownGold() { return std::atoi(Counter().GetCurrentAmountText().c_str()); }

void LabyrinthRewardContainer::Describe(Description<LabyrinthRewardContainer>& d) {
    FIELDS(AmountText, RewardDataContainer, RewardSprite);
}

void LabyrinthRewardContainer::Initialize() {
    const LabyrinthPartyService& party = LabyrinthPartyService::Instance();
    RewardDataContainer->SetActive(party.EligibleToGetReward());
    // _coins stays empty here, so a later OnMoleReached has nothing to fly.
    if (!party.EligibleToGetReward()) return;
    AmountText->SetText(std::to_string(party.ActiveLabyrinth->CurrentStep().RewardAmount));
    const auto coin =
        ResourcesService::Instance().GetTemplate<CoinRotateAndCollectAnimation>("UI/CoinRotateAndCollect");
    for (int i = 0; i < CoinCount; ++i)
        _coins.emplace_back(Instantiate(coin, RewardDataContainer.Get()))->Object()->SetActive(false);
}

void LabyrinthRewardContainer::OnMoleReached() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    // The gain is the total less what the counter shows, not RewardAmount, so the counter ends at
    // the true total even if it lagged before.
    const int gain = LabyrinthPartyService::Instance().ActiveLabyrinth->CurrentCollectedGold - ShownGold();
    RandomService& random = RandomService::Instance();
    // Set before the first coin starts, so that the countdown cannot reach 0 early.
    _flyingCoins = int(_coins.size());
    for (size_t i = 0; i < _coins.size(); ++i) {
        // The last coin also takes the remainder: a gain of 23 gives 4 to each of the first four
        // coins and 4 + 3 = 7 to the fifth.
        const int increase = gain / CoinCount + (i + 1 == _coins.size() ? gain % CoinCount : 0);
        const Ref<SceneObject> coin = _coins[i]->Object();
        const float x = random.Random(-CoinSpread, CoinSpread), y = random.Random(-CoinSpread, CoinSpread);
        coin->SetLocalPosition(Vec3(x, y, 0));
        coin->SetLocalScale(0.3f);
        coin->SetActive(true);
        // The coin grows from 0.3 to the scale of the counter, so it matches the counter's size as
        // it gets there.
        ScaleTo(coin, Counter().Object()->LocalScale(), 0.55f).SetEase(Ease::OutCubic);
        _coins[i]->PlayCollectAnimation(WhileAlive([this, coin, increase] {
                                            coin->SetActive(false);
                                            OnCoinArrived(increase);
                                        }),
                                        [] {});
    }
}

void LabyrinthRewardContainer::OnCoinArrived(int increase) {
    LabyrinthPartyService& party = LabyrinthPartyService::Instance();
    // Adding to the text as it stands at this moment lets the coins land in any order.
    party.UpdateCurrentCollectedGoldText(ShownGold() + increase);
    // The next step replaces the board, and would cut off the coins that still fly.
    if (--_flyingCoins == 0) party.SetCoinAnimationStatus(true);
}

void LabyrinthRewardContainer::SetSortingForTutorial(bool enable) {
    if (!enable) {
        _cachedRewardSpriteSorting.ApplyTo(*RewardSprite);
        _cachedAmountTextSorting.ApplyTo(*AmountText);
        return;
    }
    // Both sortings must be stored before the highlight overwrites them, or disabling would have
    // nothing to go back to.
    _cachedRewardSpriteSorting = {RewardSprite->LayerId(), RewardSprite->Order()};
    _cachedAmountTextSorting = {AmountText->LayerId(), AmountText->Order()};
    const Sorting highlight = SortingService::Instance().GetSortingForTutorialHighlight();
    // The offsets 100 and 101 keep the amount in front of the sprite.
    highlight.ApplyTo(*RewardSprite, 100);
    highlight.ApplyTo(*AmountText, 101);
}
