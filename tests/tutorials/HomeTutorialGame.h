/*
 * Brings the game to the start of a chosen home tutorial. The first-episode ways store progress
 * and clear the keys of the tutorials that are due, then restart; the later ones open home or win
 * a level with tutorials on. Each ends in WaitForTutorial(), which fails unless exactly that
 * tutorial starts. Members of Game are reached through this->, since the base depends on a
 * template parameter.
 */
#pragma once

#include "data/stores/UserPropertiesDao.h"
#include "episodes/EpisodeGame.h"
#include "parties/PartyGame.h"
#include "tutorials/FollowHomeTutorial.h"
#include "tutorials/MainTutorialService.h"

/// Adds to an `EpisodeGame` the ways to the home scene's tutorials. Each returns with its tutorial running.
template <class Game> class WithHomeTutorials : public Game {
public:
    using Tutorials = MainTutorialService;

    void OpenFirstTask() {
        OpenFirstEpisode(0, 2, {Tutorials::DidShowTaskButtonTutorialKey, Tutorials::DidShowPlayButtonTutorialKey});
        WaitForTutorial("Task Map Button Tutorial");
    }
    void OpenPlayButton() {
        OpenFirstEpisode(1, 0, {Tutorials::DidShowPlayButtonTutorialKey});
        WaitForTutorial("Play Button Tutorial");
    }
    void OpenSecondTask() {
        OpenFirstEpisode(1, 1, {Tutorials::DidShowSecondTaskButtonTutorialKey});
        WaitForTutorial("Second Task Map Button Tutorial");
    }
    void OpenEpisodeComplete() {
        // Four tasks are done and five stars are in hand, so buying the fifth below starts the
        // tutorial.
        OpenFirstEpisode(4, 5, {Tutorials::DidShowEpisodeCompleteTutorialKey});
        this->BuyOnMap(5);
        WaitForTutorial("Episode Complete Tutorial");
    }
    void OpenHammer() {
        this->tutorials = true;
        this->OpenHome(9);
        WaitForTutorial("Hammer Booster Introduction Tutorial");
    }
    void OpenParty() {
        // Winning level 14 brings the player to 15, where the party tutorial is due once a party
        // exists.
        WinWithTutorialsAfter(14);
        PartyGame::AddParty(PartyType::Reflex, 1);
        WaitForTutorial("Party Button Tutorial");
    }
    void OpenTeamPage() {
        WinWithTutorialsAfter(20);
        WaitForTutorial("Team Page Tutorial");
    }

protected:
    /// At home, with that many tasks of the first film done and the tutorials of these keys due.
    void OpenFirstEpisode(int doneCount, int stars, std::initializer_list<const char*> dueKeys) {
        this->tutorials = true;
        this->OpenHome(120);
        // Progress and keys are changed in the running game, and the restart below makes it start
        // from them.
        StoreEpisodeProgress(1, doneCount, stars);
        for (const char* const key : dueKeys) UserPropertiesDao::Instance().UnsetKey(key);
        this->RestartAtHome();
    }
    /// Skips the level's own tutorial.
    void WinWithTutorialsAfter(int levelNo) {
        // Kept off while the level opens, so that its own tutorial does not start.
        this->tutorials = false;
        this->OpenLevel(levelNo);
        this->engine->StepSeconds(1);
        // The game is already running, so the live switch is set along with the fixture's flag,
        // before the win leads home.
        TutorialService::IsEnabled = this->tutorials = true;
        this->WinAndLeave();
    }
    void WaitForTutorial(const std::string& name) {
        ASSERT_TRUE(this->engine->StepUntil([&] { return HomeTutorials::Current() == name; })) << name;
    }
};
