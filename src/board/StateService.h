#pragma once

#include "app/levels/MatchType.h"
#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"

/// Flags and locks of one attempt at a level. A retry creates new counters, so release the same one that you raised.
class StateService final : public LevelSessionScoped<StateService> {
public:
    int MatchState = ::MatchState::None;  // written every frame by the hint service
    bool FallExist = false;
    bool LevelWinFlowStarted = false;
    bool AcceptPmGeneratorScore = true;

    LockCounter MainLoopLock{"Main Loop Lock Counter"};  // the board stands still
    LockCounter LogicLock{"Logic Lock Counter"};         // no end-of-move checks run
    LockCounter FallLock{"Fall Lock Counter"};           // no new falls
    LockCounter InputLock{"Input Lock Counter"};         // taps are refused
    LockCounter WinLock{"Win Lock Counter"};             // the level can't be won
    LockCounter ShuffleAnimationActiveLock{"Shuffle Animation Lock Counter"};
    LockCounter DirectorsFavorWillBeThrownLock{"Directors Favor Will Be Thrown Lock Counter"};

    bool IsAnyLockActive() const;
};
