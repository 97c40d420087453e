#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/util/LockHolds.h"

/// What the player and the home flow tasks must not do while the home scene plays a sequence. Every lock starts at zero
/// with the scene. Pair each increase with one decrease, also when the sequence is cut short.
class MainSceneStateService final : public MainSceneScoped<MainSceneStateService> {
public:
    LockCounter LogicLock{"Logic Lock Counter"};                   // home flow tasks and purchase claims wait
    LockCounter PageLock{"Page Lock Counter"};                     // no page change by the bottom bar
    LockCounter EpisodeActionLock{"Episode Action Lock Counter"};  // no star task
    LockCounter EpisodePageLock{"Episode Page Lock Counter"};      // no button of the episode page
    LockCounter EpisodeUnlockWithRewardAnimationLock{"Episode Set or Movie Unlock Lock Counter"};

    /// Returns whether the player must stay on this page. Tasks that wait for their turn keep the player on the episode
    /// page, where they run; a player whom a dialog has led to another page may go on from there.
    bool ArePagesLocked() const;
    /// While it is held, the home lane starts no task.
    LockCounter& FlowTaskConsumeLock() const;

    LockHolds HoldPageAndActionLocks() { return LockHolds(PageLock, EpisodeActionLock); }
    LockHolds HoldAllButtonLocks() { return LockHolds(PageLock, EpisodeActionLock, EpisodePageLock); }

    /// The same for a home flow task that waits for its turn. See `ArePagesLocked`.
    LockHolds HoldAllButtonLocksUntilTurn() {
        return LockHolds(PageLock, EpisodeActionLock, EpisodePageLock, _waitingTasks);
    }

    // For locks that one object raises and another lowers.
    void IncreasePageAndActionLocks() {
        PageLock.Increase();
        EpisodeActionLock.Increase();
    }
    void DecreasePageAndActionLocks() {
        PageLock.Decrease();
        EpisodeActionLock.Decrease();
    }
    void IncreaseAllButtonLocks() {
        IncreasePageAndActionLocks();
        EpisodePageLock.Increase();
    }
    void DecreaseAllButtonLocks() {
        DecreasePageAndActionLocks();
        EpisodePageLock.Decrease();
    }

private:
    LockCounter _waitingTasks{"Waiting Home Task Counter"};  // each holds the page lock once
};
