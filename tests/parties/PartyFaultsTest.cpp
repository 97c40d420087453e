#include "backend/FaultTable.h"
#include "parties/PartyCommands.h"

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
