#pragma once

#include "engine/render/PagePreload.h"
#include "episodes/framework/SetItemStage.h"

enum class EpisodeShowReason {
    DisplayMovie = 0,  // replayed on the movies page
    PlayEpisode = 1,   // on the episode page, with its task buttons
};

/// The root of an episode's template. Scripts derive from `EpisodeOld` or `EpisodeSet`; see ../README.md.
class BaseEpisode : public SetItemStage {
public:
    static void Describe(Description<BaseEpisode>& d) { d.Base<SetItemStage>(); }

    int EpisodeNo = 0;
    EpisodeShowReason Reason = EpisodeShowReason::PlayEpisode;

    /// Runs once, right after the episode is created.
    virtual void Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason);
    void InitializeButtons(bool updateState);
    /// Hiding an episode resets its animators and stops its particles. This starts them again for the done tasks.
    void RestoreCurrentState() { SetCurrentState(GetDoneTasks()); }
    std::string GetEpisodeName() const;

    /// Reveals the item of a task. The callback runs exactly once, whatever becomes of the reveal.
    void TriggerMapAction(int actionId, std::function<void()> callback);
    /// Replays the whole film, with the same promise.
    void TriggerFinalMapAction(float delay, std::function<void()> callback);

    virtual void ShowSet(int setNo) = 0;
    /// Changes the set through black. Returns the seconds until the change; the black takes as long again to clear.
    float ShowSetWithFade(int setNo);
    /// The player has moved on to the next set, led by Orvo instead of a tutorial.
    virtual void OnNextSetShown() {}

protected:
    /// Hides every item, and resets what else the script switches.
    virtual void ClearSets() = 0;
    /// Shows the items of the done tasks without a reveal. Runs after `ClearSets`, and may run again later.
    virtual void SetCurrentState(DoneTasks done) = 0;
    /// The task counts as revealed when the routine ends.
    virtual Routine PlayMapAction(int actionId) = 0;
    virtual Routine PlayFinalShow(float delay) = 0;
    /// Whether new task buttons show their state at once.
    virtual bool ShouldUpdateButtons() const { return true; }

    bool IsFinalShow() const { return _isFinalShow; }
    DoneTasks GetDoneTasks() const;

private:
    Sequence _moveWithFadeSequence;
    /// Read while the screen darkens. Gently, since reading a whole set at once takes twice its memory for a moment.
    PagePreload _nextSet{PagePreload::Pace::Gentle};
    bool _isFinalShow = false;
};
