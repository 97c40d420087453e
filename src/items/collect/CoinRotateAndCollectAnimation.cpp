/*
 * Gives the coin the sorting for collection, turns it and hands its flight to a
 * CoinCollectAnimation aimed at the top panel's coin display. The caller's onComplete is wrapped
 * so that the display reacts right after it.
 */
#include "items/collect/CoinRotateAndCollectAnimation.h"

#include "board/grid/SortingService.h"
#include "items/CoinItem.h"
#include "items/collect/CoinCollectAnimation.h"
#include "level/GamePlaySceneUI.h"
#include "level/ui/top/AbstractTopPanelController.h"
#include "level/ui/top/CoinDisplay.h"

REGISTER_COMPONENT(CoinRotateAndCollectAnimation);

void CoinRotateAndCollectAnimation::Describe(Description<CoinRotateAndCollectAnimation>& d) {
    FIELDS(_animator, _collectTrail, _renderer);
}

void CoinRotateAndCollectAnimation::PlayCollectAnimation(std::function<void()> onComplete,
                                                         std::function<void()> onStop) {
    const Sorting sorting = SortingService::Instance().GetSortingForCollection();
    _renderer->SetLayerId(sorting.LayerId);
    _renderer->SetOrder(sorting.Order);
    CoinItem::StartTurning(*_animator);
    _collectTrail->SetActive(true);

    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    CoinDisplay* const display = topPanel ? topPanel->GetCoinDisplay() : nullptr;
    // Without a display there is nowhere to fly, so the coin counts as collected at once.
    if (!display) return onComplete();
    display->IncreaseAnimationCount();
    const auto animation = std::make_shared<CoinCollectAnimation>(Object(), sorting.Order, _animator.Get());
    // Slower than the default 0.5 to 0.9 s; set before the start, which computes the duration.
    animation->MinDuration = 1;
    animation->MaxDuration = 1.2f;
    // The display may be gone when the coin arrives, so the callback holds a Ref and checks it.
    animation->TryPlayCollectAnimation(
        display->GoalPosition(),
        [onComplete = std::move(onComplete), display = Ref<CoinDisplay>(display)] {
            onComplete();
            if (display) display->PlayCollectAnimation();
        },
        std::move(onStop));
}
