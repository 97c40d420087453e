#pragma once

#include "engine/util/Format.h"
#include "game/WholeGame.h"
#include "server/InProcessServer.h"

/// The whole game, or the tour, with a server that runs some kinds of event.
template <class Game> class WithEvents : public Game {
protected:
    using Kind = StandIn::EventKind;
    using Fault = StandIn::Fault;

    WithEvents() {
        if (!this->server) this->StartServer();
    }

    /// At home, a minute into the events, which have just been announced.
    void OpenWithEvents(const std::vector<Kind>& kinds, int playerLevel) {
        this->server->Calendar().ListOnly({});
        this->OpenHome(playerLevel);
        this->WaitForBackend();
        this->server->Calendar().ListOnly(kinds);
        this->Restart(60);
        this->WaitForBackend();
    }

    /// Gives the marathon steps of equal length. A reward is the inside of its JSON object.
    void SetMarathonSteps(int target, const std::vector<std::string>& rewards) {
        std::string steps;
        for (size_t i = 0; i < rewards.size(); ++i)
            steps += (i > 0 ? ",{" : "{") + Format(R"("step":{0},"target":{1},"reward":)", i + 1, target) + "{" +
                     rewards[i] + "}}";
        this->server->Calendar()[Kind::Marathon].data = R"({"marathon_type":1,"steps":[)" + steps + "]}";
    }

    void EnterLevel() {
        this->Tap("PlayButton/Button");
        ASSERT_TRUE(this->WaitForLevel());
        this->engine->StepSeconds(3);
    }

    /// Wins with no cube collected, so that the marathon counts two for each move left.
    void WinWithMovesLeft(int moves) {
        EnterLevel();
        this->LeaveMoves(moves);
        this->WinAndLeave();
    }

    /// Opens and closes the dialog that announces an event.
    template <class Dialog> void DismissAnnouncement() {
        ASSERT_TRUE(this->template WaitForDialog<Dialog>());
        this->Tap("CloseButton");
    }
};

namespace StepRewards {
inline const std::string Coins = R"("reward_type":1,"amount":100)", Lives = R"("reward_type":2,"amount":3)",
                         UnlimitedLives = R"("reward_type":2,"amount":30,"is_unlimited":true)",
                         UnlimitedBomb = R"("reward_type":8,"amount":15,"is_unlimited":true)",
                         Hammer = R"("reward_type":4,"amount":1)",
                         BlueChest = R"("reward_type":3,"amount":1,"chest_type":2)",
                         Choice = R"("reward_type":12,"amount":1)", DoubleScore = R"("reward_type":13,"amount":15)";
}
