#include "compose_levels/Dress.h"
#include "compose_levels/Plan.h"
#include "level_text/LevelCheck.h"
#include "play_levels/Difficulty.h"
#include "play_levels/Tuner.h"

TEST(Composer, DressesEveryLayoutAsASoundLevel) {
    const std::vector<Layout> layouts = Layout::ReadAll(LAYOUT_SOURCES);
    Dice dice(1);
    for (const Layout& layout : layouts) {
        const int levelNo = 51 + dice.Below(950);
        std::optional<Cast> cast;
        for (int i = 0; i < 20 && !cast; ++i) cast = Cast::Choose(layout, levelNo, nullptr, dice);
        ASSERT_TRUE(cast) << layout.name;
        const std::string text =
            Dress{&layout, *cast, 0, dice.Below(Dress::MaxPressure + 1), uint32_t(levelNo)}.Write(20);
        SCOPED_TRACE(text);
        for (const LevelTextError& mistake :
             FindDesignMistakes(LevelText::Read(text), "Level" + std::to_string(levelNo)))
            ADD_FAILURE() << mistake.what();
    }
}

TEST(Composer, RestsLayoutsAndShowsOffNewItems) {
    const std::vector<Layout> layouts = Layout::ReadAll(LAYOUT_SOURCES);
    const std::map<int, Plan> plans = Plan::ForAllLevels(layouts, 160);
    std::map<const Layout*, int> lastUsed;
    for (const auto& [levelNo, plan] : plans) EXPECT_GT(levelNo - std::exchange(lastUsed[plan.layout], levelNo), 30);
    for (const int byHand : {50, 51, 151}) EXPECT_FALSE(plans.contains(byHand));
    for (const int levelNo : {72, 73, 74})
        EXPECT_EQ(plans.at(levelNo).casts.front().kinds.at(Role::Giant)->name, "bird-house");
}

TEST(Difficulty, ComesInWaves) {
    std::map<int, int> levelsByMark;
    for (int levelNo = 1; levelNo <= 1000; ++levelNo) {
        const Difficulty::Mark mark = Difficulty::PlannedMark(levelNo);
        ++levelsByMark[mark];
        if (mark == Difficulty::Normal) continue;
        EXPECT_FALSE(levelNo > 50 && !Plan::IsComposed(levelNo)) << "introduction " << levelNo;
        EXPECT_GT(Difficulty::BandOf(levelNo + 1, Difficulty::PlannedMark(levelNo + 1)).target, 0.75) << levelNo;
    }
    EXPECT_NEAR(levelsByMark[Difficulty::Hard], 100, 3);
    EXPECT_NEAR(levelsByMark[Difficulty::SuperHard], 50, 3);
}

TEST(Tuner, RewritesOnlyTheLineOfMoves) {
    EXPECT_EQ(Tuner::WithMoves("# moves 3\nrisk-moves 5\nmoves 20\n| r |", 31),
              "# moves 3\nrisk-moves 5\nmoves 31\n| r |");
}
