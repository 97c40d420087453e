/*
 * Restarts the game in the middle of a party level, once for each mode in the table at the end,
 * and checks that exactly one end report comes out of it, carrying the field of that mode.
 */
#include "analytics/SentEvents.h"
#include "parties/PartyGame.h"

namespace {

struct Mode {
    PartyType type;
    int levelNo;
    // Key that the report's data must hold. It also becomes the suffix of the test's name, so it
    // has to be unique and made of letters, digits and underscores.
    const char* ownField;
};

class PartyReports : public PartyGame, public testing::WithParamInterface<Mode> {};

// The report is written while the level is torn down, and still needs the mode's services.
TEST_P(PartyReports, ClosingTheGameEndsTheAttemptOnce) {
    OpenPartyLevel(GetParam().type, GetParam().levelNo);
    Restart();
    const std::vector<SentEvent> ends = SentEvents("LevelEnd");
    ASSERT_EQ(ends.size(), 1u);
    EXPECT_EQ(ends[0].data["level_status"].Text(), "FailKill");
    EXPECT_TRUE(ends[0].data.Has(GetParam().ownField));
    ExpectNoErrors();
}

INSTANTIATE_TEST_SUITE_P(Modes, PartyReports,
                         testing::Values(Mode{PartyType::Coin, 101, "risk_moves"},
                                         Mode{PartyType::Reflex, 1, "reflex_target_score"},
                                         Mode{PartyType::Labyrinth, 1, "tunnel_stages"}),
                         [](const auto& mode) { return std::string(mode.param.ownField); });

}  // namespace
