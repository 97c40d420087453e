#pragma once

#include "backend/OnlineGame.h"

/// Runs one command through every fault that the server can have. A feature adds a row as a test in its own file:
///
///     TEST_F(FaultTable, SetAvatar) {
///         OpenOnline(30);
///         RunFaults({.make = [] { return std::make_shared<SetAvatarCommand>(3); }});
///     }
///
/// After each fault it checks that the command has ended exactly once, that no lock is held, that the player and the
/// coins are the same, and that the next request goes through.
class FaultTable : public OnlineGame {
protected:
    struct Row {
        /// Called once per fault. It may also put the game into the state in which it sends the command.
        std::function<std::shared_ptr<Command>()> make;
        /// The feature's own checks, once the backend is idle again. `isApplied` says whether the server ran the
        /// command, `isAnswered` whether the game got the reply.
        std::function<void(bool isApplied, bool isAnswered)> check;
        /// For a command that reports a change made by `make`: whether the game still has a change to send. An answer
        /// must settle what the command held, and nothing that has changed since.
        std::function<bool()> isUnsent;
        /// Set it for a command that costs or pays coins, and count them in `check`.
        bool changesCoins = false;
    };

    void RunFaults(const Row& row);

private:
    struct Case;
    void RunFault(const Row& row, const Case& fault);
};
