/*
 * Turns a hit coin into a flight to the coin display. Execute frees the cell and starts the
 * flight, while PlayCollectAnimation can also be called directly for a coin that was not hit on
 * the board. On landing, OnArrived uses the execute type to decide which counter rises and how the
 * coin is removed. OnRecycle then undoes what the flight changed.
 */
#include "items/CoinItem.h"

#include "app/resources/ItemResourcesObject.h"
#include "board/goals/GoalTypeCountService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/SortingService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/collect/CoinCollectAnimation.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "level/ui/top/CoinDisplay.h"

REGISTER_COMPONENT(CoinItem);

void CoinItem::Describe(Description<CoinItem>& d) {
    d.Base<ItemBase>();
    FIELDS(_animator, _collectTrail);
}

void CoinItem::StartTurning(Animator& animator) {
    const bool isSecondHalf = Random::Integer(0, 2) == 0;
    animator.SetEnabled(true);
    animator.SetSpeed(0.7f);
    // Picks a start from 0 to 0.117 or from 0.267 to 0.383, never from the gap between.
    animator.PlayAt("Cycle", isSecondHalf ? Random::Number(0.26666668f, 0.38333333f) : Random::Number(0, 0.11666667f));
}

void CoinItem::Execute(const ExecuteBy& executeBy) {
    // Counted as incoming until OnArrived takes it back after the flight.
    GoalTypeCountService::Instance().IncreaseIncomingGoalType(GoalType);
    Removed = true;
    SetLogicalCell(nullptr);  // the cell is free at once
    PlayParticle(0);
    PlayCollectAnimation(executeBy);
}

void CoinItem::PlayCollectAnimation(const ExecuteBy& executeBy) {
    Removed = true;  // a coin spawned by a special item is also over a cell, but must not be hit there
    SetPhysicalCell(nullptr);
    ChangeSorting(SortingService::Instance().GetSortingForCollection());
    StartTurning(*_animator);
    _collectTrail->SetActive(true);

    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    CoinDisplay* const display = topPanel ? topPanel->GetCoinDisplay() : nullptr;
    // Without a display there is no flight, and the coin counts as arrived at once.
    if (!display) return OnArrived(executeBy);
    display->IncreaseAnimationCount();
    const auto animation = std::make_shared<CoinCollectAnimation>(Object(), Sorting.Order, _animator.Get());
    animation->TryPlayCollectAnimation(
        display->GoalPosition(),
        [this, executeBy, display = Ref<CoinDisplay>(display)] {
            OnArrived(executeBy);
            // The display may be gone when the coin lands, so the Ref is checked.
            if (display) display->PlayCollectAnimation();
        },
        [this] { DestroyItem(); });
}

void CoinItem::OnArrived(const ExecuteBy& executeBy) {
    AudioService::Instance().Play(AudioTag::Item_Coin_Land_Single, AudioPlayMode::Frame, 3);
    // Self leaves the incoming goal count alone, which PlayCollectAnimation doesn't raise, and the
    // coin goes without adding to the score.
    if (executeBy.ExecuteType == ExecuteType::Self) {
        LevelGoalService::Instance().IncreaseCoinDisplay();
        DestroyItem();
    } else {
        LevelCoinPartyService::Instance().IncreaseCoin();
        GoalTypeCountService::Instance().DecreaseIncomingGoalType(GoalType);
        ItemBase::Execute(executeBy);
    }
}

void CoinItem::DestroyItem() { PoolingExtensions::Recycle(*this); }

void CoinItem::OnRecycle() {
    _animator->SetEnabled(false);
    _collectTrail->SetActive(false);
    SpriteRenderer* const picture = _spriteRenderers[0].Get();
    // A pooled coin must start with the first sprite, unflipped and at full size.
    if (ItemResourcesObject()) picture->SetSprite(ItemResourcesObject()->GetSprite(0));
    picture->SetFlipX(false);
    Object()->SetLocalScale(1);
    ItemBase::OnRecycle();
}
