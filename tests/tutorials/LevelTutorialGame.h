#pragma once

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/Rescues.h"
#include "parties/PartyGame.h"
#include "parties/PartyRuns.h"
#include "tutorials/FollowLevelTutorial.h"
#include "tutorials/GameTutorialService.h"

/// Adds to a fixture of the whole game the ways into the levels that have a tutorial. Each returns with it running.
template <class Game> class WithLevelTutorials : public Game {
protected:
    void OpenMainTutorial(int levelNo) {
        this->tutorials = true;
        this->OpenLevel(levelNo);
        if (levelNo == GameTutorialService::PlaneTutorialLevelNo) ChargeThePlane();
        WaitForTutorial();
    }

    /// Makes a special item on the plane's level and sets it off, which starts the tutorial.
    void ChargeThePlane() {
        PartyRuns::TapCell(*this->engine, {1, 6});
        this->engine->StepSeconds(1.5f);
        for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
            if (ItemTypeExtensions::IsSpecialItem(cell->LogicalItem()->ItemType))
                return PartyRuns::TapCell(*this->engine, cell->Coordinate);
    }

    void OpenRescueTutorial(int mainLevel) {
        this->tutorials = false;
        this->OpenHome(mainLevel);
        UserPropertiesDao::Instance().UnsetKey(GameTutorialService::DidShowRescueLevelTutorialKey);
        Rescues::Offer();
        this->Tap("PlayButton/Button");
        this->Tap("Body/PlayButton");
        WaitForTutorial();
    }

    void OpenPartyTutorial(PartyType type) {
        this->tutorials = false;
        this->OpenHome(PartyGame::PlayerLevel);
        PartyGame::StartPartyLevel(type, type == PartyType::Puzzle ? 138 : 1);
        WaitForTutorial();
    }

    void WaitForTutorial() {
        TutorialService::IsEnabled = this->tutorials = true;
        ASSERT_TRUE(this->engine->StepUntil([] { return Game::IsInLevel() && LevelTutorials::IsRunning(); }));
    }
};
