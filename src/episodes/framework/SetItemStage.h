#pragma once

#include "engine/animation/Tween.h"
#include "episodes/framework/SetItem.h"
#include "episodes/tasks/StarActionData.h"

struct PopOptions {
    float multiplier = 1;              // strength of the squash
    float interval = 0;                // between the objects of a distributed item
    std::function<void()> onBefore;    // right after the item is activated
    std::function<void()> onComplete;  // when the last object has come to rest
};

/// What whole episodes and single sets have in common: a list of items, and the tools with which scripts reveal them.
/// An `index` counts the items from 0.
class SetItemStage : public Component {
public:
    static constexpr float CueInterval = 0.42f;
    static constexpr float LastCueInterval = 1.2f;  // the usual wait after the last item of a set

    static void Describe(Description<SetItemStage>& d);

    std::vector<Ref<SetItem>> SetItems;  // in task order

    void Show(bool show) { Object()->SetActive(show); }
    /// Kills the running reveal tweens.
    void OnDisable() override;

protected:
    SetItem& Item(int index) const { return *SetItems.at(size_t(index)); }
    /// Throws if the template gives the item no animator.
    Animator& AnimatorOf(int index) const { return *Item(index).Animator; }
    /// `last` is included.
    void HideItems(int first, int last);
    /// `firstTask` is the task of item 0.
    void ShowDoneItems(DoneTasks done, int firstTask = 1);
    static void SetAllActive(const std::vector<Ref<SceneObject>>& objects, bool active);
    /// Plays `state` on one item's animator from the moment that another item's animator has reached.
    void PlayInStep(int index, StateId state, int leaderIndex);

    /// Pops the item up from nothing, and ends after 0.975 s.
    Routine PlayNewAppearance(int index, PopOptions options = {});
    /// The same for each object of a distributed item in turn.
    Routine PlayDistributedItemNewAppearance(int index, PopOptions options = {});

    /// Starts a routine beside the calling one, and returns a wait for its end.
    Wait Launch(Routine routine);
    /// One step of a final show: starts a reveal, and returns the wait before the next step.
    Wait Cue(Routine reveal, float seconds = CueInterval);
    /// Lists a sequence, so that it is killed when this object is hidden.
    void Track(Sequence sequence);

    /// Runs `callback` exactly once, when the routine ends, throws or is killed, unless the home scene is closing. The
    /// caller keeps the input locked until then.
    void StartGuarded(Routine routine, std::function<void()> callback);

private:
    Routine Pop(int index, std::vector<Ref<SceneObject>> targets, PopOptions options);
    Sequence PlayNewAppearanceSequence(SceneObject* target, float multiplier, float delay);

    std::vector<Sequence> _sequenceList;
};
