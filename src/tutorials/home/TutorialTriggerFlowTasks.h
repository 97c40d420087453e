/*
 * Turns each home tutorial into a task of the main scene's flow. The locks are taken when the lane
 * starts; at the task's turn `Run` releases them, calls `Trigger` and waits until all dialogs are
 * closed. Subclasses supply the turn, the delay, the service call and, where needed, a narrower
 * set of locks or a check made beforehand.
 */
#pragma once

#include "app/util/LockHolds.h"
#include "home/flow/BaseMainSceneFlowTask.h"
#include "tutorials/MainTutorialService.h"

/// Keeps the home scene's buttons locked until its turn, starts a tutorial, and holds up the lane until that has ended.
class TutorialTriggerFlowTask : public BaseMainSceneFlowTask {
public:
    void OnLaneStarted() override { _locks = HoldLocks(); }
    std::optional<Wait> DelayBeforeRunSeconds() const override { return Seconds(_delay); }
    Routine Run() override;
    // For a task that is killed before `Run`, this is what frees the buttons.
    void Kill() override { _locks.Release(); }

protected:
    using Turn = MainSceneFlowTaskOrder;
    explicit TutorialTriggerFlowTask(Turn order, float delay = 1) : BaseMainSceneFlowTask(order), _delay(delay) {}

    // Called from `OnLaneStarted`, so a subclass can narrow the locks. The default takes all
    // button locks.
    virtual LockHolds HoldLocks() const;
    // Called with the locks already released. If it opens no dialog, `Run` waits only for those
    // that are open anyway.
    virtual void Trigger(MainTutorialService& tutorials) const = 0;
    /// The locks of a trigger that leaves the star tasks free.
    static LockHolds HoldPageLocks();
    /// Returns false if another task would keep the player from changing the page.
    static bool IsPageLockHeldAtMostOnce();
    Routine LogAndDelay(const char* line);

private:
    const float _delay;  // seconds
    // Held from `OnLaneStarted` until `Run` or `Kill`.
    LockHolds _locks;
};

class TaskTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    TaskTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::TaskTutorialTrigger) {}

private:
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TryTriggerTaskMapButtonTutorial(); }
};

// Registered when the first task's tutorial ends. It takes only the page locks, so the star tasks
// stay usable while it waits for its turn.
class PlayButtonTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    PlayButtonTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::PlayButtonTutorialTrigger) {}

private:
    LockHolds HoldLocks() const override { return HoldPageLocks(); }
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TryTriggerPlayButtonTutorial(); }
};

class SecondTaskButtonTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    // Waits half a second instead of the default one.
    SecondTaskButtonTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::SecondTaskButtonTutorialTrigger, 0.5f) {}

private:
    LockHolds HoldLocks() const override { return HoldPageLocks(); }
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TryTriggerSecondTaskButtonTutorial(); }
};

class InGameBoosterTutorialFlowTask final : public TutorialTriggerFlowTask {
public:
    explicit InGameBoosterTutorialFlowTask(InventoryType boosterType)
        : TutorialTriggerFlowTask(Turn::InGameBoosterTutorial, 0.2f), _boosterType(boosterType) {}
    // The text repeats the 0.2 passed to the constructor, so the two must be changed together.
    Routine DelayBeforeRun() override { return LogAndDelay("Main scene tutorial will be started in 0.2 second."); }

private:
    void Trigger(MainTutorialService& tutorials) const override {
        tutorials.TriggerInGameBoosterTutorial(_boosterType);
    }

    // Chosen at registration and kept until the turn comes, when `Trigger` passes it on.
    const InventoryType _boosterType;
};

class TeamPageTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    TeamPageTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::TeamPageTutorialTrigger) {}
    // The tutorial asks the player to change the page, which a further hold would prevent: a count
    // of 1 passes, 2 does not.
    bool IsAvailablePreCheck() override { return IsPageLockHeldAtMostOnce(); }
    // The 1 second in the text is the base constructor's default delay, so a change there must be
    // made here as well.
    Routine DelayBeforeRun() override { return LogAndDelay("Team page tutorial will be started in 1 second."); }

private:
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TriggerTeamPageTutorial(); }
};

class LeaderboardPageTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    LeaderboardPageTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::LeaderboardPageTutorialTrigger) {}
    bool IsAvailablePreCheck() override { return IsPageLockHeldAtMostOnce(); }
    Routine DelayBeforeRun() override { return LogAndDelay("Leaderboard page tutorial will be started in 1 second."); }

private:
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TriggerLeaderboardPageTutorial(); }
};

class PartyTutorialTriggerFlowTask final : public TutorialTriggerFlowTask {
public:
    PartyTutorialTriggerFlowTask() : TutorialTriggerFlowTask(Turn::PartyTutorialTrigger) {}

private:
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TriggerPartyTutorial(0); }
};

class TeamQuestTryTriggerButtonTutorialFlowTask final : public TutorialTriggerFlowTask {
public:
    TeamQuestTryTriggerButtonTutorialFlowTask() : TutorialTriggerFlowTask(Turn::TeamQuestTryTriggerButtonTutorial) {}
    // Asks the service whether the tutorial is due, and doesn't look at the page lock as the page
    // tutorials do.
    bool IsAvailablePreCheck() override { return MainTutorialService::ShouldShowTeamQuestButtonTutorial(); }

private:
    void Trigger(MainTutorialService& tutorials) const override { tutorials.TryTriggerTeamQuestButtonTutorial(); }
};
