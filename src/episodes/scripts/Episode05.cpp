/*
 * Reveals 27 items over four sets, where task n always shows item n - 1. PlayMapAction serves both
 * the map and the film, and the film differs just in order and pacing, which it reads from a table
 * of task numbers for each set. Two props, a hand and a glass, follow Orvo's reveals and are set
 * again in ClearSets and SetCurrentState.
 */
#include "episodes/framework/EpisodeOld.h"

/// "Spooky Castle": two lost travellers dine with a vampire and join his family.
class Episode05 final : public EpisodeOld {
public:
    static void Describe(Description<Episode05>& d) {
        d.Base<EpisodeOld>();
        FIELDS(_orvoSet2Hand, _orvoSet3Glass);
    }

private:
    static constexpr int OrvoInHallTask = 13, OrvoAtTableTask = 18, LastTask = 27;

    void ClearSets() override {
        // The range includes both ends, so 27 tasks give the indexes 0 to 26.
        HideItems(0, LastTask - 1);
        _orvoSet2Hand->SetActive(false);
        // The glass starts out visible, unlike the hand, because it stands on the table before he
        // takes it.
        _orvoSet3Glass->SetActive(true);
    }

    void SetCurrentState(DoneTasks done) override {
        ShowDoneItems(done);
        if (done.Has(OrvoInHallTask)) _orvoSet2Hand->SetActive(true);
        if (done.Has(OrvoAtTableTask)) _orvoSet3Glass->SetActive(false);
    }

    Routine PlayMapAction(int actionId) override {
        FadeInOptions options{.enablesAnimator = true};
        // The prop changes only after the fade, when Orvo himself is fully visible; an earlier
        // change would show the hand without its owner.
        if (actionId == OrvoInHallTask) options.onCompleteFade = [this] { _orvoSet2Hand->SetActive(true); };
        if (actionId == OrvoAtTableTask) options.onCompleteFade = [this] { _orvoSet3Glass->SetActive(false); };
        return PlayDefaultAppearance(actionId - 1, std::move(options));
    }

    Routine PlayFinalShow(float delay) override {
        // In the film Orvo sits down at the table before Bunny does.
        static const std::vector<int> tasksBySet[] = {
            {1, 2, 3, 4, 5, 6, 7, 8},
            {9, 10, 11, 12, 13, 14},
            {15, 16, 18, 17, 19, 20},
            {21, 22, 23, 24, 25, 26, 27},
        };
        co_await BeginShow(delay);
        for (int setNo = 1; setNo <= std::ssize(tasksBySet); ++setNo) {
            // The film opens on the first set, so a cut is needed only before sets 2, 3 and 4.
            if (setNo > 1) co_await CutToSet(setNo);
            const std::vector<int>& tasks = tasksBySet[setNo - 1];
            // The last task of a set is recognised by its number, which works because no number
            // occurs twice in a list. In the third set that is 20, although 18 comes before 17.
            for (const int task : tasks)
                co_await Cue(PlayMapAction(task), task == tasks.back() ? LastCueInterval : CueInterval);
        }
    }

    Ref<SceneObject> _orvoSet2Hand;   // on Bunny's shoulder
    Ref<SceneObject> _orvoSet3Glass;  // on the table, until Orvo holds it
};

REGISTER_COMPONENT(Episode05);
