#include "analytics/SentEvents.h"
#include "backend/OnlineGame.h"
#include "board/goals/LevelMoveService.h"
#include "board/loading/LevelDataService.h"
#include "data/segmentation/LevelMoveSegmentationDaos.h"
#include "data/stores/GeneralDao.h"
#include "level/LevelMoveSegmentationService.h"
#include "protocol/level/LevelData.pb.h"
#include "server/features/SegmentationRules.h"

using enum LevelMoveSegmentType;

class MoveSegmentation : public OnlineGame {
protected:
    void AddOffsets(int levelNo, const std::vector<int>& offsets, bool isThreshold = false) {
        lists.LevelModify.set_version(1);
        auto& entry = *lists.LevelModify.add_data();
        entry.set_levelno(levelNo);
        entry.mutable_offsets()->Assign(offsets.begin(), offsets.end());
        entry.set_isthreshold(isThreshold);
    }
    void AddRule(int levelNo, int period) {
        lists.Rules.set_version(1);
        auto& rule = *lists.Rules.add_rules();
        rule.set_levelno(levelNo);
        rule.set_period(period);
        rule.set_trythresholdlow(1.5f);
        rule.set_trythresholdhigh(3);
        rule.set_egothreshold(1);
    }
    static int MovesOf(int levelNo, int movesInFile) {
        Data::Level::LevelData level;
        level.set_levelno(levelNo);
        level.set_move(movesInFile);
        Service().UpdateLevelData(level);
        return level.move();
    }
    static LevelMoveSegmentationService& Service() { return LevelMoveSegmentationService::Instance(); }

    StandIn::SegmentationRules& lists = server->Get<StandIn::SegmentationRules>();
};

TEST_F(MoveSegmentation, TheOffsetComesFromTheLevelOrElseFromItsMoves) {
    AddOffsets(30, {0, 3, 0}, true);
    AddOffsets(20, {0, 2, 0}, true);
    AddOffsets(7, {9, 9, 9});
    AddOffsets(7, {5, 0, -50});
    AddOffsets(8, {1, 1});
    OpenOnline(7);
    EXPECT_EQ(ReadLog("fewer than three offsets").size(), 1u);
    EXPECT_EQ(MovesOf(8, 19), 21);
    EXPECT_EQ(MovesOf(8, 20), 23);
    EXPECT_EQ(MovesOf(8, 30), 32) << "above every threshold, the lowest one applies";
    EXPECT_EQ(MovesOf(7, 25), 25);
    Service().SetLevelMoveSegment(Hard);
    EXPECT_EQ(MovesOf(7, 25), 1);

    lists.LevelModify.clear_data();
    lists.LevelModify.set_version(2);
    Restart();
    EXPECT_EQ(ReadLog("No entries found.").size(), 1u);
    EXPECT_EQ(GeneralDao::Instance().LevelMoveSegmentationLevelModifyVersion(), 1);
    Service().SetLevelMoveSegment(Easy);
    EXPECT_EQ(MovesOf(7, 25), 30);
}

TEST_F(MoveSegmentation, AWinMovesThePlayerByTheirRecentTries) {
    struct Case {
        LevelMoveSegmentType before;
        int triesOnLevelBefore, egos;
        const char* event;  // reason, new segment, old segment
    };
    const Case cases[] = {
        {Easy, 2, 0, "2 Medium Easy"},   {Hard, 1, 0, "2 Hard Hard"},   {Hard, 5, 0, "4 Medium Hard"},
        {Medium, 9, 1, "4 Easy Medium"}, {Hard, 3, 0, "3 Medium Hard"}, {Easy, 1, 2, "1 Easy Easy"},
    };
    AddRule(10, 50);  // replaced by the next one
    for (int i = 1; i <= std::ssize(cases); ++i) AddRule(10 * i, 2);
    OpenOnline(7);
    int& levelNo = LevelDataService::Instance().LevelNo = 0;
    for (const auto& [before, tries, egos, event] : cases) {
        levelNo += 10;
        Service().SetLevelMoveSegment(before);
        for (int i = 0; i < 20; ++i) Service().IncrementTryCount(levelNo - 2);  // outside the window
        for (int i = 0; i < tries; ++i) Service().IncrementTryCount(levelNo - 1);
        Service().IncrementTryCount(levelNo);
        for (int i = 0; i < egos; ++i) Service().IncrementEgoCount(levelNo);
        Service().UpdateSegmentOnLevelWon();
        EXPECT_EQ(SentSummaries("SetLevelMoveSegment").back(), Format("SetLevelMoveSegment 7 {0} -", event));
        EXPECT_EQ(EnumName(Service().LevelMoveSegment()), std::string_view(event + 2, std::strrchr(event, ' ')));
    }
}

TEST_F(MoveSegmentation, AWinCountsAlsoIfTheGameIsClosedWhileItIsCelebrated) {
    AddRule(7, 2);
    OpenOnline(7);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    Win();
    engine->StepSeconds(1);
    Restart();
    EXPECT_EQ(Service().LevelMoveSegment(), Hard);
    EXPECT_EQ(SentEvents("SetLevelMoveSegment").size(), 1u);
    ExpectNoErrors();
}

TEST_F(MoveSegmentation, APlayerWhoStaysAwayForAWeekGetsMoreMoves) {
    AddOffsets(8, {6, 0, -2});
    const auto movesOfNextLevel = [this] {
        WaitForBackend();
        Tap("PlayButton/Button");
        EXPECT_TRUE(WaitForLevel());
        return LevelMoveService::Instance().MovesLeft();
    };
    OpenLevel(7);
    WinAndLeave();
    Restart(6 * 24 * 3600);
    const int usual = movesOfNextLevel();
    Restart(24 * 3600);
    EXPECT_EQ(movesOfNextLevel(), usual + 6);
    EXPECT_EQ(SentEvents("LevelStart").back().data["level_move_segment_offset"].Integer(), 6);
    EXPECT_EQ(SentSummaries("SetLevelMoveSegment"), std::vector<std::string>{"SetLevelMoveSegment 8 0 Easy Medium -"});
}
