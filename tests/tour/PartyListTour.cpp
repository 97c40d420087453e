/*
 * Goes through the list of parties and the puzzle and coin levels that are entered from it.
 * OpenWithParties decides which parties exist, OpenList shows them, Reveal uncovers a new one and
 * Enter starts its level, so these calls keep that order. From there the tests follow the win, the
 * loss or the quit, some of them back to the home scene or the list.
 */
#include "level/parties/coin/CoinLevelDialogs.h"
#include "level/parties/coin/CoinPartyRiskDialog.h"
#include "level/parties/coin/LevelCoinPartyService.h"
#include "level/parties/puzzle/PuzzleLevelDialogs.h"
#include "parties/BasePlayablePartyService.h"
#include "parties/PartyListSteps.h"
#include "parties/PartyService.h"
#include "tour/Tour.h"

using enum StandIn::EventKind;
using PartyTour = PartyListSteps<Tour>;

TEST_F(PartyTour, Parties_List) {
    OpenWithParties({PuzzleParty, CoinParty, ReflexParty, LabyrinthParty});
    // Active parties are marked as seen before the list opens, and inactive ones are left alone.
    // The inner loop walks a copy of the parties, so it stays valid even if marking one changes
    // the original list.
    for (BasePlayablePartyService* kind : PartyService::PlayablePartyServiceList())
        for (const auto& party : std::vector(kind->Parties()))
            if (party->IsPartyActive()) kind->SetEventAsSeen(party->Id);
    OpenList();
}

TEST_F(PartyTour, Parties_Puzzle) {
    OpenWithParties({PuzzleParty});
    OpenList();
    // This look has to come before Reveal, which ends the state it shows.
    Look("New");
    Reveal();
    Tap("Contents/InfoButton");
    engine->StepSeconds(1);
    Look("Bubble");
    engine->Tap({0, 0});
    engine->StepSeconds(1);
}

TEST_F(PartyTour, Parties_PuzzleLevel) {
    OpenWithParties({PuzzleParty});
    OpenList();
    Reveal();
    Enter();
    Look("Board");
    SolvePuzzle();
    WaitForDialog<PuzzleLevelWonDialog>(40);
    engine->StepSeconds(3);
    Look("Won");
    Tap("ContinueButton");
    WaitForHome();
    engine->StepSeconds(6);
}

TEST_F(PartyTour, Parties_CoinLevel) {
    OpenWithParties({CoinParty});
    OpenList();
    Reveal();
    Enter();
    Look("Board");
    // The coins are set directly, so that there is something to risk without collecting them on
    // the board. The first time the moves run out the risk is offered, and after it is taken the
    // second time loses.
    LevelCoinPartyService::Instance().CurrentCoins = 40;
    RunOutOfMoves();
    WaitForDialog<CoinPartyRiskDialog>();
    engine->StepSeconds(1);
    Look("Risk");
    Tap("RiskButton");
    engine->StepSeconds(3);
    Look("Target");
    RunOutOfMoves();
    WaitForDialog<CoinPartyRiskLostDialog>();
    engine->StepSeconds(1);
    Look("Lost");
    Tap("Body/QuitButton");
    WaitForHome();
    engine->StepSeconds(4);
}

TEST_F(PartyTour, Parties_NoConnection) {
    // The home scene is opened without setting up parties, and the dialog must open all the same.
    OpenHome(45);
    Tap("PartyButton");
    WaitForDialog<PartyDialog>();
}

TEST_F(PartyTour, Parties_LabyrinthRow) {
    OpenWithParties({LabyrinthParty});
    OpenList();
    // The cover is tapped by hand instead of through Reveal, because the look at 0.9 seconds must
    // fall within the uncovering. The three seconds after it let that finish before the info
    // button is used.
    Tap("Cover/Button");
    engine->StepSeconds(0.9f);
    Look("Reveal");
    engine->StepSeconds(3);
    Tap("Contents/InfoButton");
    engine->StepSeconds(1);
    Look("Bubble");
    engine->Tap({0, 0});
    engine->StepSeconds(1);
}

TEST_F(PartyTour, Parties_PuzzleQuit) {
    OpenWithParties({PuzzleParty});
    OpenList();
    Reveal();
    Enter();
    engine->PressBack();
    WaitForDialog<PuzzleLevelQuitDialog>();
    engine->StepSeconds(1);
    Look("Quit");
    // Quitting does not lead straight home: the retry dialog follows, and its button starts the
    // level again.
    Tap("Body/QuitButton");
    WaitForDialog<PuzzleLevelRetryDialog>();
    engine->StepSeconds(1);
    Look("Retry");
    Tap("RetryButton");
    engine->StepSeconds(3);
}

TEST_F(PartyTour, Parties_CoinsTaken) {
    OpenWithParties({CoinParty});
    OpenList();
    Reveal();
    Enter();
    engine->PressBack();
    engine->StepSeconds(1);
    Look("Quit");
    // This returns to the level, so the coins set next still belong to the same try.
    Tap("BackButton");
    engine->StepSeconds(0.5f);
    LevelCoinPartyService::Instance().CurrentCoins = 120;
    RunOutOfMoves();
    Tap("ClaimButton");
    WaitForDialog<CoinLevelWonDialog>();
    engine->StepSeconds(2);
    Look("Won");
    Tap("ContinueButton");
    WaitForDialog<PartyDialog>();
    engine->StepSeconds(1);
    Look("NextTry");
    // Reveal is not needed again, since the party was uncovered before the first try.
    Enter();
    engine->PressBack();
    engine->StepSeconds(1);
    Look("LastTry");
}
