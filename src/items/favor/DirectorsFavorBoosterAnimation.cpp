/*
 * Presents boosters before a level and throws them onto the board. `PlayBoosterPlacementAnimation`
 * hangs the items in the animated containers, starts the clip and hands the pairs to `PlaceItems`.
 * That routine holds the board's locks while `ThrowItems` flies each item with a target to its
 * cell and `Land` seats it. Items without a target stay in their containers and are destroyed at
 * the end, together with the presenter.
 */
#include "items/favor/DirectorsFavorBoosterAnimation.h"

#include "app/camera/CameraService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/animation/Animator.h"
#include "engine/particles/ParticleSystem.h"
#include "items/favor/SpecialItemPlacementAnimation.h"
#include "items/specials/SpecialItem.h"

REGISTER_COMPONENT(DirectorsFavorBoosterAnimation);

using Presenter = DirectorsFavorBoosterAnimation;

static constexpr StateId PlayThrow = "PlayThrow";
// Times are counted in frames at 60 a second, so 58 frames are about 0.97 s.
static constexpr float Frame = 1 / 60.0f, FirstThrowTime = 58 * Frame, FirstThrowEnd = 65 * Frame,
                       ThrowDuration = 14 * Frame;
static constexpr float CreationSortingDuration = 3.5f, DestroyDelay = 0.85f, WideScreenSlide = 3.5f;

void Presenter::Describe(Description<Presenter>& d) {
    FIELDS(AnimationContainer, BombContainers, Animator, GlowParticle);
}

void Presenter::SetDirectorsFavorAnimationOffset() {
    const AspectRatio ratio = CameraService::Instance().Ratio;
    const float drop = ratio == AspectRatio::Ratio3x4 ? 1.3f : ratio == AspectRatio::Ratio9x21 ? 1.75f : 0.5f;
    // Relative to the current position, so each call lowers the container further.
    AnimationContainer->SetLocalPosition(AnimationContainer->LocalPosition() - Vec3(0, drop, 0));
}

void Presenter::PlayBoosterPlacementAnimation(std::vector<SpecialItemCellPair> pairs,
                                              std::function<void()> onComplete) {
    for (size_t i = 0; i < pairs.size(); ++i) {
        // The i-th item rides in the i-th container, so there must be at least as many containers
        // as pairs.
        pairs[i].SpecialItem->Object()->SetParent(BombContainers.at(i).Get(), Keep::Nothing);
        pairs[i].SpecialItem->Object()->SetLocalScale(1);
        pairs[i].SpecialItem->UpdateCreationSorting(CreationSortingDuration);
    }
    // A pair without a target cell is shown but not thrown.
    const int thrownCount = int(std::ranges::count_if(pairs, [](const auto& pair) { return pair.TargetCell; }));
    if (CameraService::Instance().Ratio < AspectRatio::Ratio9x16) PlayScreenSizeFix(thrownCount);
    // Chosen by all pairs, thrown or not; any count other than 2 or 4 plays the single clip.
    Animator->Play(pairs.size() == 4 ? "FourItemsPlayIn" : pairs.size() == 2 ? "DoubleItemPlayIn" : "SingleItemPlayIn");
    Animator->SetBool(PlayThrow, thrownCount > 0);
    AudioService::Instance().Play(AudioTag::Directors_Favor_Level_Start);
    // Ends the throw state after the last throw: 3 items give 65 + 2 × 14 = 93 frames, or 1.55 s.
    // With none thrown the flag is already false.
    DelayedCall(
        FirstThrowEnd + ThrowDuration * float(thrownCount - 1), [this] { Animator->SetBool(PlayThrow, false); }, this);
    // Comes last, because it moves `pairs` away.
    ScopeManager::LevelSessionScope()->CreateTask(PlaceItems(std::move(pairs), std::move(onComplete)));
}

/// The clips only cross a phone's width, so a wide screen adds a slide at both ends.
void Presenter::PlayScreenSizeFix(int thrownCount) {
    AnimationContainer->SetLocalPosition(Vec3(-WideScreenSlide, AnimationContainer->LocalPosition().y, 0));
    Sequence slide(this);
    slide.Append(MoveXTo(AnimationContainer, 0, 0.25f).SetEase(Ease::OutSine));
    // Keeps the container in view until the throws are over: two items wait 99 + 14 = 113 frames,
    // about 1.88 s.
    slide.AppendInterval(thrownCount > 0 ? 99 * Frame + ThrowDuration * float(thrownCount - 1) : 1.35f);
    slide.Append(MoveXTo(AnimationContainer, WideScreenSlide, 10 * Frame).SetEase(Ease::InSine));
}

Routine Presenter::PlaceItems(std::vector<SpecialItemCellPair> pairs, std::function<void()> onComplete) {
    StateService& state = StateService::Instance();
    // Taken before the first wait, so falling and input are held from the start.
    LockHolds locks(state.DirectorsFavorWillBeThrownLock, state.FallLock, state.InputLock);
    co_await Seconds(FirstThrowTime);
    GlowParticle->Stop();
    GlowParticle->SetSimulationSpeed(2);
    co_await ThrowItems(pairs);
    // The throws can end before the clip does, and the locks stay until both are done.
    co_await Until([this] { return Animator->Current().normalizedTime >= 1; });
    // Released before the callback, so `onComplete` runs with these holds gone.
    locks.Release();
    if (onComplete) onComplete();

    co_await Seconds(DestroyDelay);
    // Thrown items now belong to their cells; the others are still waiting and have to be
    // destroyed here.
    for (const auto& [item, cell] : pairs)
        if (!cell) SpecialItemBoosterService::Instance().DestroyWaitingItem(*item);
    Destroy(Object());
}

static void Land(SpecialItem& item, Cell& cell) {
    // The old item leaves first, so the cell is free when the booster is set into it.
    if (ItemBase* const replaced = cell.LogicalItem()) replaced->Remove();
    SpecialItemBoosterService::Instance().SetWaitingItemToCell(item, cell);
    // The item is on the board now, so the raised sorting from the presentation ends early.
    item.KillWaitAndStopSortingOverrideTask();
    item.PlayDirectorsFavorBoosterCreateParticle();
    item.StopTrailParticle();
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Gameplay_SpecialItem_Merge);
}

// Takes the pairs by value, so the routine has its own copy across frames.
Routine Presenter::ThrowItems(std::vector<SpecialItemCellPair> pairs) {
    std::vector<std::pair<SpecialItemCellPair, std::unique_ptr<SpecialItemPlacementAnimation>>> flights;
    // `i` counts all pairs, including those without a target, so an item's index matches its
    // container.
    for (size_t i = 0; i < pairs.size(); ++i)
        if (const auto& [item, cell] = pairs[i]; cell)
            flights.emplace_back(pairs[i], std::make_unique<SpecialItemPlacementAnimation>(*item, *cell, int(i)));
    while (!flights.empty()) {
        // Runs backwards, so erasing a landed flight does not shift those still to be updated.
        for (size_t i = flights.size(); i-- > 0;) {
            // `Update` returns true once the flight is over; until then the item is left to fly
            // on.
            if (!flights[i].second->Update()) continue;
            Land(*flights[i].first.SpecialItem, *flights[i].first.TargetCell);
            flights.erase(flights.begin() + std::ptrdiff_t(i));
        }
        co_await NextFrame();
    }
}
