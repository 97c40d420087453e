#pragma once

#include "episodes/framework/SetItemStage.h"

/// Base of the script of one set of an `Episode`. Its routines and tweens end when the set is hidden.
class EpisodeSet : public SetItemStage {
public:
    static void Describe(Description<EpisodeSet>& d) { d.Base<SetItemStage>(); }

    /// Hides every item. Overrides also reset what else they switch.
    virtual void Clear() { HideItems(0, int(SetItems.size()) - 1); }
    /// Gets the done tasks of the whole episode.
    virtual void SetCurrentState(DoneTasks done) = 0;
    /// This set's part of the final show.
    virtual Routine GetSetShowTask(bool playAudio) = 0;
    /// `index` counts within the set. The callback runs exactly once.
    void TriggerMapAction(int index, std::function<void()> callback) {
        StartGuarded(PlayMapAction(index), std::move(callback));
    }

protected:
    virtual Routine PlayMapAction(int index) { return PlayNewAppearance(index); }
};
