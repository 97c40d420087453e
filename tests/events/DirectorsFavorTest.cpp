#include "analytics/SentEvents.h"
#include "backend/channel/TessarBackendService.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/TestLevel.h"
#include "board/boosters/SpecialItemBoosterService.h"
#include "board/grid/Grid.h"
#include "data/stores/UserPropertiesDao.h"
#include "engine/core/World.h"
#include "event_ui/directors_favor/DirectorsFavorEventDisplay.h"
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"
#include "events/EventGames.h"
#include "events/EventInfoCommand.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "items/specials/SpecialItem.h"
#include "level/dialogs/LevelWonDialog.h"
#include "tutorials/GameTutorialService.h"

static const std::vector<int> FourItems{ItemType::RocketItem, ItemType::BombItem, ItemType::MagnetItem,
                                        ItemType::PlaneMachineItem};

static size_t SpecialItemsInTheLevel() {
    size_t count = 0;
    for (const SceneObject* const root : World::Get().Roots())
        count += size_t(std::ranges::count_if(root->GetComponentsBelow<SpecialItem>(Inactive::Include),
                                              [](const SpecialItem* item) { return !item->IsInPool; }));
    return count;
}

TEST(DirectorsFavorThrow, ItemsWithoutACellLeaveWithThePresenter) {
    TestLevel level("rcg/ccc");
    int completions = 0;
    SpecialItemBoosterService& boosters = SpecialItemBoosterService::Instance();
    const Subscription counting = boosters.OnBoosterPopulationCompleted.Subscribe([&] { ++completions; });
    boosters.TryPopulateDirectorsFavorBoosters(FourItems);
    level.Step(30);
    EXPECT_EQ(SpecialItemsInTheLevel(), 4u);
    EXPECT_TRUE(StateService::Instance().InputLock.IsLocked());
    level.RunUntilSettled();
    EXPECT_EQ(completions, 1);
    level.Step(60);
    EXPECT_TRUE(level.Picture() == "RcB/ccc" || level.Picture() == "BcR/ccc") << level.Picture();
    EXPECT_EQ(SpecialItemsInTheLevel(), 2u);
}

TEST(DirectorsFavorThrow, TheBoardIsFreeAsSoonAsTheLastItemHasLanded) {
    for (const int itemCount : {1, 2, 4}) {
        TestLevel level("rgb/grb");
        SpecialItemBoosterService::Instance().TryPopulateDirectorsFavorBoosters(
            {FourItems.begin(), FourItems.begin() + itemCount});
        const LockCounter& inputLock = StateService::Instance().InputLock;
        const auto landed = [&] { return std::ranges::count_if(level.Picture(), isupper); };
        while (landed() < itemCount) {
            ASSERT_TRUE(inputLock.IsLocked()) << landed() << " of " << itemCount;
            level.Step();
        }
        level.Step(3);
        EXPECT_FALSE(inputLock.IsLocked()) << itemCount;
    }
}

TEST(DirectorsFavorThrow, ARetryInMidFlightLeavesNothingBehind) {
    TestLevel level("rgb/grb");
    SpecialItemBoosterService::Instance().TryPopulateDirectorsFavorBoosters(FourItems);
    level.Step(80);
    level.Retry();
    level.RunUntilSettled();
    EXPECT_EQ(SpecialItemsInTheLevel(), 0u);
}

class DirectorsFavor : public WithEvents<WholeGame> {
protected:
    static DirectorsFavorEventService& Service() { return DirectorsFavorEventService::Instance(); }

    void Open(int state) {
        OpenWithEvents({Kind::DirectorsFavor}, 41);
        DismissAnnouncement<DirectorsFavorInfoDialog>();
        DirectorsFavorEventDao& dao = DirectorsFavorEventDao::Instance();
        if (state >= 0) dao.SetEventState(dao.GetActiveEntry()->Id, state);
    }

    /// Returns the types of the items that the favor has put on the board.
    std::vector<int> EnterAndReceive() {
        EnterLevel();
        engine->StepUntil([] { return !StateService::Instance().InputLock.IsLocked(); });
        return ItemsFromTheFavor();
    }

    static std::vector<int> ItemsFromTheFavor() {
        std::vector<int> types;
        for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
            if (const auto* const item = dynamic_cast<const SpecialItem*>(cell->LogicalItem()))
                if (item->PopulateType == PopulateType::DirectorsFavor) types.push_back(item->ItemType);
        std::ranges::sort(types);
        return types;
    }
};

TEST_F(DirectorsFavor, GrowsWithEachWinAndEndsWithALoss) {
    Open(-1);
    for (const int itemCount : {0, 1, 2}) {
        EXPECT_EQ(EnterAndReceive(), std::vector(FourItems.begin(), FourItems.begin() + itemCount));
        WinAndLeave();
        WaitForBackend();
        EXPECT_EQ(Service().State(), itemCount);
        EXPECT_EQ(SentEvents("LevelEnd").back().data["directors_favor"].Integer(), itemCount);
    }
    EXPECT_EQ(EnterAndReceive(), FourItems);
    EXPECT_TRUE(Service().ShouldShowEventWarning());
    Lose();
    Tap("RetryButton");
    engine->StepSeconds(1);
    EXPECT_TRUE(Service().GetRewards().empty());
    WinAndLeave();
    EXPECT_EQ(Service().State(), 0);

    Restart(Service().RemainingTime() + 60);
    ASSERT_TRUE(WaitForDialog<DirectorsFavorInfoDialog>());
    EXPECT_EQ(Service().State(), -1) << "the next event starts anew";
    Restart(Service().RemainingTime() + 60);
    WaitForBackend();
    engine->StepSeconds(1);
    EXPECT_FALSE(TopDialog()) << "a player gets two announcements";
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(DirectorsFavor, TheWonDialogShowsTheOldStateAndThenTheNewOne) {
    Open(0);
    EnterAndReceive();
    LeaveMoves(1);
    Win();
    const auto display = [] {
        return ScopeManager::LevelSessionScope()->ScopeObject()->GetComponentBelow<DirectorsFavorEventDisplay>();
    };
    ASSERT_TRUE(engine->StepUntil(display, 40));
    EXPECT_TRUE(display()->RewardVisuals[0]->IsActive());
    engine->StepSeconds(1.5f);
    EXPECT_FALSE(display()->RewardVisuals[0]->IsActive());
    EXPECT_TRUE(display()->RewardVisuals[1]->IsActive());
    PassTime(Service().RemainingTime());
    engine->StepSeconds(1);
    EXPECT_FALSE(display()) << "it leaves when the event ends";
}

TEST_F(DirectorsFavor, OnlyAWinOrABoardWithoutMovesKeepsTheStreak) {
    Open(2);
    server->SetReachable(false);
    EnterAndReceive();
    Win();
    Restart();
    EXPECT_EQ(Service().State(), 2);

    EnterAndReceive();
    LeaveNoPossibleMove();
    Restart();
    EXPECT_EQ(Service().State(), 2);

    EnterLevel();
    Restart();
    EXPECT_EQ(Service().State(), -1);
}

/// On a retry, the tutorial can end before the booster panel has risen. Both then ask for the starting boosters.
TEST_F(DirectorsFavor, ItemsAreThrownOnceWhenATutorialEndsEarlyOnARetry) {
    Open(2);
    EnterAndReceive();
    Service().RestoreState();
    TutorialService::IsEnabled = true;
    UserPropertiesDao::Instance().UnsetKey(Format(GameTutorialService::DidShowItemIntroductionTutorialKey, 41));
    Level::Instance().Retry();
    engine->Step(5);
    ASSERT_TRUE(GameTutorialService::Instance().IsTutorialActive());
    GameTutorialService::Instance().EndCurrentTutorial();
    engine->StepSeconds(5);
    EXPECT_EQ(ItemsFromTheFavor(), FourItems);
    ExpectFreeLocks();
}

TEST_F(DirectorsFavor, AStreakDoesNotCarryIntoAnEventThatArrivesDuringTheLevel) {
    Open(2);
    EnterAndReceive();
    PassTime(Service().RemainingTime() + 60);
    EXPECT_FALSE(Service().ShouldShowEventWarning());
    TessarBackendService::Instance().Send(std::make_shared<EventInfoCommand>());
    WaitForBackend();
    Win();
    EXPECT_EQ(Service().State(), 0);
}

TEST_F(DirectorsFavor, BelongsToOnePlayerFromLevel19) {
    OpenWithEvents({Kind::DirectorsFavor}, 18);
    EXPECT_FALSE(Service().IsEventAvailable());
    WinWithMovesLeft(1);
    EXPECT_TRUE(Service().IsEventAvailable());
    EXPECT_EQ(Service().State(), -1) << "level 18 does not count";

    server->Order(Fault{Fault::TokenRevoked});
    TessarBackendService::Instance().Send(std::make_shared<EventInfoCommand>());
    ASSERT_TRUE(engine->StepUntil([] { return UserId() == 0; }));
    EXPECT_EQ(Service().RemainingTime(), 0);
    WaitForBackend();
    EXPECT_TRUE(Service().IsEventAvailable());
}
