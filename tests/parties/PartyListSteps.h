#pragma once

#include <fstream>
#include <sstream>

#include "board/StateService.h"
#include "board/loading/LevelDataService.h"
#include "compose_parties/PartyLevels.h"
#include "home/parties/list/PartyDialog.h"
#include "parties/PartyRuns.h"
#include "server/InProcessServer.h"

/// Adds the way through the party list to a whole-game fixture.
template <class Game> class PartyListSteps : public Game {
protected:
    /// At home, a minute into a day on which the server lists these parties.
    void OpenWithParties(const std::vector<StandIn::EventKind>& kinds) {
        this->StartServer();
        this->server->Calendar().ListOnly(kinds);
        this->OpenHome(45);
        this->Restart(60);
        this->WaitForBackend();
    }

    void OpenList() {
        this->Tap("PartyButton");
        this->template WaitForDialog<PartyDialog>();
        this->WaitForBackend();
        this->engine->StepSeconds(0.5f);
    }

    /// Opens the curtain of the one new party, and waits for its coins.
    void Reveal() {
        this->Tap("Cover/Button");
        this->engine->StepSeconds(4);
    }

    void Enter() {
        this->Tap("Contents/PlayButton");
        ASSERT_TRUE(this->WaitForLevel());
        this->engine->StepSeconds(2);
    }

    /// Taps the solution that stands in the current puzzle's source file.
    void SolvePuzzle() {
        std::ifstream file(PartyLevels::FileOf("Puzzle", LevelDataService::Instance().LevelNo));
        const std::string prefix = "# solution ";
        std::string line;
        while (std::getline(file, line) && !line.starts_with(prefix)) {
        }
        ASSERT_TRUE(line.starts_with(prefix));
        std::istringstream taps(line.substr(prefix.size()));
        GridPoint cell;
        for (char comma = 0; taps >> cell.x >> comma >> cell.y;) {
            this->engine->StepSeconds(2);
            PartyRuns::TapCell(*this->engine, cell);
        }
    }
};
