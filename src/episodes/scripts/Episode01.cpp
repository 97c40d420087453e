/*
 * Scripts the first episode, in which items 0 and 1 belong to set 1 and items 2 to 4 to set 2. Set
 * 2 can be cleared by itself, because the final show replays only that set, and its lights are
 * switched along with its items. The methods at the end let the tutorials direct the figure in set
 * 1 and the move to set 2.
 */
#include "episodes/scripts/Episode01.h"

#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "tutorials/MainTutorialService.h"

REGISTER_COMPONENT(Episode01);

namespace {
enum ItemIndex { MakeUp, Drink, Steamer, Lady, Captain };
}

void Episode01::Describe(Description<Episode01>& d) {
    d.Base<EpisodeOld>();
    FIELDS(_orvoAnimator, _set2BackgroundAnimator, _set1OrvoTransform, _set1OrvoBang, _set1OrvoHair);
}

void Episode01::Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) {
    EpisodeOld::Initialize(episodeNo, pageWidth, reason);
    if (reason == EpisodeShowReason::DisplayMovie) ShowSet(2);  // the dressing room is not part of the film
}

bool Episode01::ShouldUpdateButtons() const {
    // These tutorials bring the buttons in themselves.
    return !MainTutorialService::ShouldShowTaskMapButtonTutorial() &&
           !MainTutorialService::ShouldShowPlayButtonTutorial() &&
           !MainTutorialService::ShouldShowSecondTaskButtonTutorial();
}

void Episode01::ClearSets() {
    // Items are hidden as ranges, so the order of ItemIndex has to match the item list and keep
    // each set together.
    HideItems(MakeUp, Drink);
    ClearSet2();
}

void Episode01::ClearSet2() {
    HideItems(Steamer, Captain);
    SetActiveSet2Lights(false);
}

void Episode01::SetActiveSet2Lights(bool isActive) {
    // Starting at 1, the end of the clip, shows the lights already on. PlaySet2LightAnimation
    // plays the same state to show them coming on.
    if (isActive)
        _set2BackgroundAnimator->PlayAt("Set2BackLights", 1);
    else
        _set2BackgroundAnimator->Play("Idle");
}

void Episode01::SetCurrentState(DoneTasks done) {
    ShowDoneItems(done);
    const int drinkCost = StarTaskDataService::GetTask(1, 2).StarAmount;
    // True once task 1 is done and the stars cover task 2. If that costs 2, one star shows the
    // first object below and two stars the second, never both.
    const bool isReady = done.Has(1) && StarTaskService::Instance().GetCurrentStarAmount() >= drinkCost;
    _set1OrvoBang->SetActive(!isReady);
    _set1OrvoHair->SetActive(isReady);
    // Task 2 is the last of set 1, so from then on set 2 is the one to light.
    if (done.Has(2)) SetActiveSet2Lights(true);
}

Routine Episode01::PlayMapAction(int actionId) {
    // Actions count from 1 and items from 0: action 3 is item 2, Steamer.
    switch (const int index = actionId - 1) {
        case Steamer: return PlayNewAppearance(index, {.multiplier = 0.5f});
        // PlayInStep has to wait for onBefore, when Captain is already active. It starts at the
        // point Lady's animator has reached, so the two move together.
        case Captain: return PlayNewAppearance(index, {.onBefore = [this] { PlayInStep(Captain, "Action", Lady); }});
        default: return PlayNewAppearance(index);
    }
}

Routine Episode01::PlayFinalShow(float delay) {
    ClearSet2();
    ShowSet(2);
    // With a delay of 0.5 the lights start at 1.2 s and the items at 1.62, 2.04 and 2.46 s. The
    // last wait of 1.4 s is longer than a pop, so the show ends at 3.86 s with everything at rest.
    co_await Seconds(delay + 0.7f);
    PlaySet2LightAnimation();
    co_await Seconds(CueInterval);
    co_await Cue(PlayMapAction(3));
    co_await Cue(PlayMapAction(4));
    co_await Cue(PlayMapAction(5), 1.4f);
}

// ---- for the tutorials ----

void Episode01::PlayOrvoTalkingAnimation(bool useCrossFade) {
    constexpr StateId talking = "Set1OrvoTalking1Animation";
    if (useCrossFade)
        _orvoAnimator->CrossFade(talking, 0.01f);
    else
        _orvoAnimator->PlayAt(talking, 0);
}

void Episode01::PlayOrvoShowingFirstTaskAnimation() { _orvoAnimator->CrossFade("Set1OrvoTalking2Animation", 0.005f); }
void Episode01::PlayOrvoShowingSecondTaskAnimation() { _orvoAnimator->CrossFade("Set1OrvoTalking3Animation", 0.01f); }
void Episode01::PlayOrvoThumbsUpAnimation() { _orvoAnimator->CrossFade("Set1OrvoThumbsUpAnimation", 0.01f); }
void Episode01::PlayOrvoIdleAnimation() { _orvoAnimator->Play("Set1OrvoIdleAnimation"); }
Vec3 Episode01::GetOrvoPosition() const { return _set1OrvoTransform->Position(); }

// The change is a fade that starts with this call. The returned wait only covers its length.
Wait Episode01::ScrollToSet2() { return Seconds(ShowSetWithFade(2)); }
void Episode01::PlaySet2LightAnimation() { _set2BackgroundAnimator->Play("Set2BackLights"); }
