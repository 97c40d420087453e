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
    for (BasePlayablePartyService* kind : PartyService::PlayablePartyServiceList())
        for (const auto& party : std::vector(kind->Parties()))
            if (party->IsPartyActive()) kind->SetEventAsSeen(party->Id);
    OpenList();
}

TEST_F(PartyTour, Parties_Puzzle) {
    OpenWithParties({PuzzleParty});
    OpenList();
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
