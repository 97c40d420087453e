/*
 * Joins several set scripts into one episode. Their items are strung together into one list, so
 * tasks are numbered across all sets, and `PlayMapAction` turns such a number back into a set and
 * an index within it. The final show plays the sets in order, with a cut through black between
 * them.
 */
#include "episodes/framework/Episode.h"

#include "episodes/framework/EpisodeSet.h"

REGISTER_COMPONENT(Episode);

static constexpr float PauseAfterCut = 0.5f;

void Episode::Describe(Description<Episode>& d) { FIELD(Sets); }

void Episode::Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) {
    for (const Ref<EpisodeSet>& set : Sets) {
        // Must come before the base call, which creates the task buttons from `SetItems`.
        SetItems.insert(SetItems.end(), set->SetItems.begin(), set->SetItems.end());
        set->Show(false);
    }
    BaseEpisode::Initialize(episodeNo, pageWidth, reason);
}

void Episode::ShowSet(int setNo) {
    for (int i = 0; i < std::ssize(Sets); ++i) Sets[size_t(i)]->Show(i + 1 == setNo);
}

void Episode::ClearSets() {
    for (const Ref<EpisodeSet>& set : Sets) set->Clear();
}

void Episode::SetCurrentState(DoneTasks done) {
    for (const Ref<EpisodeSet>& set : Sets) set->SetCurrentState(done);
}

Routine Episode::PlayMapAction(int actionId) {
    int index = actionId - 1;
    auto set = Sets.begin();
    // With sets of 3 and 4 items, task 5 starts as index 4, becomes 1 after the first set, and so
    // means the second item of the second set. `TriggerMapAction` has checked the range, so the
    // loop stops before the end of `Sets`.
    for (; index >= std::ssize((*set)->SetItems); ++set) index -= int((*set)->SetItems.size());
    Signal revealed;
    (*set)->TriggerMapAction(index, [revealed]() mutable { revealed.Set(); });
    co_await revealed;
}

Routine Episode::PlayFinalShow(float delay) {
    ClearSets();
    ShowSet(1);
    co_await Seconds(delay);
    for (int setNo = 1; setNo <= std::ssize(Sets); ++setNo) {
        if (setNo > 1) {
            // Resumes at the moment of the change; the pause then covers the 0.25 s in which the
            // black clears.
            co_await Seconds(ShowSetWithFade(setNo));
            co_await Seconds(PauseAfterCut);
        }
        co_await Sets[size_t(setNo - 1)]->GetSetShowTask(Reason == EpisodeShowReason::DisplayMovie);
    }
}
