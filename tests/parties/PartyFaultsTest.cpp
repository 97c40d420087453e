#include "backend/FaultTable.h"
#include "parties/PartyCommands.h"
#include "parties/puzzle/PuzzleService.h"
#include "parties/tables/PartyDaos.h"

TEST_F(FaultTable, PartyInfo) {
    OpenOnline(45);
    int successes = 0, failures = 0;
    RunFaults({.make =
                   [&] {
                       successes = failures = 0;
                       return std::make_shared<PartyInfoCommand>(
                           PartyInfoCallbacks{[&] { ++successes; }, [&] { ++failures; }});
                   },
               .check =
                   [&](bool, bool isAnswered) {
                       EXPECT_EQ(successes, int(isAnswered));
                       EXPECT_EQ(failures, int(!isAnswered));
                   }});
}

TEST_F(FaultTable, SetPartyState) {
    OpenOnline(45);
    PuzzleService::Instance().UpdatePartyList(
        {MakePartyRow(PartyType::Puzzle, {7, int(Now()), int(Now() + 86400), 2})});
    int tries = 0;
    RunFaults({.make =
                   [&] {
                       PuzzlePartyDao::Instance().SetState(7, ++tries);
                       return PuzzleService::Instance().GetSyncCommands().at(0);
                   },
               .check = [&](bool, bool) { EXPECT_EQ(PuzzlePartyDao::Instance().GetPuzzleState(7), tries); },
               .isUnsent = [] { return !PuzzleService::Instance().GetSyncCommands().empty(); }});
}
