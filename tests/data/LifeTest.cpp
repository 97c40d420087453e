/*
 * Checks how lives are used, come back, are given and wait in the inbox, by moving the fixture's
 * clock and comparing what the services tell with what the inventory holds. The figures rest on a
 * full set of five and 1800 seconds for each life that comes back. A new time reaches the services
 * through the frames that SetNow steps, so a test moves the clock first and looks afterwards.
 * Restarts and changes of user separate what is stored from what is held only for the moment.
 */
#include "data/PlayerData.h"
#include "data/SavedRows.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "protocol/core/inventoryMetaData.pb.h"

namespace {

class Lives : public PlayerData {
protected:
    static LifeService& Own() { return LifeService::Instance(); }
    static int Stored() { return InventoryService::Instance().GetItemAmount(InventoryType::Life); }
    // The wait for the next life counts from here. It moves on by 1800 seconds with a life that
    // comes back, so it need not be the time of a use.
    static int64_t Anchor() { return InventoryService::Instance().LastLifeUsedTime(); }
    /// Leaves the full set at noon.
    static void Use(int count) {
        for (int i = 0; i < count; ++i) EXPECT_TRUE(Own().TryUseLife());
    }
};

}  // namespace

TEST_F(Lives, ComeBackOneByOne) {
    EXPECT_EQ(Own().State(), LifeState::Full);
    EXPECT_EQ(Own().RemainingTimeText(), "Full");
    const int64_t start = Now();
    Use(1);
    EXPECT_EQ(Own().RemainingTimeToFullLifeInSeconds(), 1800);
    SetNow(start + 60);
    Use(1);  // does not restart the clock
    Own().UpdateCurrentLifeStates();
    // The wait began with the first use: 1800 - 60 = 1740 seconds. The second missing life adds a
    // whole 1800 behind it.
    EXPECT_EQ(Own().RemainingTimeText(), "29:00");
    EXPECT_EQ(Own().RemainingTimeToFullLifeInSeconds(), 1740 + 1800);
    SetNow(start + 1799);
    EXPECT_EQ(Stored(), 3);
    SetNow(start + 1800);
    EXPECT_EQ(Stored(), 4);
    EXPECT_EQ(Own().RemainingTimeText(), "00:00");
    SetNow(start + 1801);
    EXPECT_EQ(Own().RemainingTimeText(), "29:59");
    SetNow(start + 3600);
    EXPECT_EQ(Own().State(), LifeState::Full);

    int ticks = 0;
    const auto counting = Own().OnRemainingTimeChanged.Subscribe([&] { ++ticks; });
    SetNow(start + 3601);
    EXPECT_EQ(ticks, 0);  // at rest
}

TEST_F(Lives, ComeBackWhileTheGameIsClosed) {
    const int64_t start = Now();
    Use(3);
    Quit();
    SetNow(start + 3 * 1800 + 100);
    Start();
    EXPECT_EQ(Own().CurrentLifeAmount(), 5);
    // 5500 seconds have passed, but the anchor moves only by the 5400 that paid for three lives,
    // not up to the present.
    EXPECT_EQ(Anchor(), start + 3 * 1800);
    EXPECT_EQ(ReadLog("Ready to restore life").size(), 3u);
}

TEST_F(Lives, AreStoredTogetherWithTheTimeOfTheNextOne) {
    const int64_t start = Now();
    Use(2);
    const std::string before = SavedRows({"inventory"});
    std::string during;
    // Looks at the rows while observers are being told, as if the game ended right there. Old
    // count and old time must still stand together: a new count beside the old time would bring
    // the same life twice.
    const auto killing = Own().OnCurrentLifeChanged.Subscribe([&] { during = SavedRows({"inventory"}); });
    SetNow(start + 1800);
    EXPECT_EQ(during, before);
    EXPECT_NE(SavedRows({"inventory"}), before);
}

TEST_F(Lives, FollowTheClockOfTheDevice) {
    Use(2);
    const int64_t start = Now();
    SetNow(start - 3600);
    // The anchor now lies an hour ahead, so the wait is 3600 + 1800 = 5400 seconds. This small
    // step back is simply waited out.
    EXPECT_EQ(Own().RemainingTimeText(), "90:00");
    SetNow(start);
    EXPECT_EQ(Stored(), 3);
    SetNow(start + 3600);
    EXPECT_EQ(Stored(), 5);

    for (const int hoursAhead : {12, 24, 30 * 24}) {
        SCOPED_TRACE(hoursAhead);
        SetNow(start + hoursAhead * 3600);  // by mistake
        Own().AddLives(5);
        Use(2);
        SetNow(start);
        // An anchor 12 hours or more ahead is not waited out like the single hour above. The wait
        // begins anew at the corrected time, so three lives become four after 1800 seconds.
        EXPECT_EQ(Own().RemainingTimeText(), "00:00");
        SetNow(start + 1800);
        EXPECT_EQ(Stored(), 4);
    }
}

TEST_F(Lives, RunOutAndComeBackAlsoAfter2038) {
    const int64_t start = 2'200'000'000;  // needs more than 32 bits
    SetNow(start);
    Use(5);
    EXPECT_FALSE(Own().TryUseLife());
    SetNow(start + 1800);
    EXPECT_EQ(Stored(), 1);

    for (int i = 0; i < 2; ++i) Own().AddUnlimitedLives(600);
    EXPECT_EQ(Own().UnlimitedLivesRemainingTimeInSeconds(), 1200);
    Restart();
    EXPECT_EQ(Own().State(), LifeState::Unlimited);
    // At exactly 1200 seconds the unlimited time is over. The 3000 seconds since the set ran out
    // make only one life, hence Filling.
    SetNow(start + 1800 + 1200);
    EXPECT_EQ(Own().State(), LifeState::Filling);
}

TEST_F(Lives, RunOutAndAreGiven) {
    Use(5);
    EXPECT_FALSE(Own().TryUseLife());
    int changes = 0;
    const auto counting = Own().OnCurrentLifeChanged.Subscribe([&] { ++changes; });
    Own().AddLife();
    Own().AddLives(7);
    Own().AddLives(2);  // said all the same
    EXPECT_EQ(Stored(), 5);
    EXPECT_EQ(changes, 3);
    EXPECT_EQ(ReadLog("Life: Added").front(), "Info | Life: Added 1 life. Current life amount: 1.");
    EXPECT_EQ(ReadLog("Life: Added").back(), "Info | Life: Added 2 lives. Current life amount: 5.");
}

TEST_F(Lives, CanBeUnlimited) {
    Use(5);
    Own().AddUnlimitedLives(7200);
    Own().AddIncomingUnlimitedLives(7200);
    EXPECT_EQ(Own().State(), LifeState::Unlimited);
    // The visual state leaves out incoming time: 7200 - 7200 = 0 seconds to show, though lives are
    // already free to use.
    EXPECT_EQ(Own().VisualState(), LifeState::Filling);  // the heart is still flying
    EXPECT_TRUE(Own().TryUseLife());
    EXPECT_EQ(Stored(), 0);
    Own().AddIncomingUnlimitedLives(-7200);
    EXPECT_EQ(Own().VisualState(), LifeState::Unlimited);
    EXPECT_EQ(Own().VisualUnlimitedTimeText(), "02<size=4.5>:</size>00<size=4.5>:</size>00");

    const int64_t start = Now();
    SetNow(start + 3600);
    EXPECT_EQ(Own().UnlimitedTimeText(), "01:00:00");
    SetNow(start + 3601);
    EXPECT_EQ(Own().UnlimitedTimeText(), "59:59");
    EXPECT_EQ(Stored(), 2);  // the refill continues meanwhile
    Restart();
    EXPECT_EQ(Own().State(), LifeState::Unlimited);
    SetNow(start + 7200);
    EXPECT_EQ(Own().State(), LifeState::Filling);
}

TEST_F(Lives, BelongToThePlayer) {
    UserService::SetUser(1);
    Use(4);
    Own().AddUnlimitedLives(600);
    Own().AddIncomingUnlimitedLives(600);
    InboxService::Instance().AddInboxLife(3, InboxSourceType::Chest, "");
    InboxService::Instance().UpdateDelayedInboxLifeCount(2);

    UserService::SetUser(0);  // in the middle of a frame
    EXPECT_EQ(Own().CurrentLifeAmount(), 5);
    EXPECT_EQ(Own().State(), LifeState::Full);
    EXPECT_EQ(InboxService::Instance().GetCount(), 0);
    Use(1);

    UserService::SetUser(1);
    EXPECT_EQ(Own().CurrentLifeAmount(), 1);
    // Incoming time and delayed inbox lives do not outlast the change of user. Otherwise the heart
    // would have 600 - 600 seconds to show, and the inbox 3 - 2 = 1 life.
    EXPECT_EQ(Own().VisualState(), LifeState::Unlimited);
    EXPECT_EQ(InboxService::Instance().GetCount(), 3);
}

TEST_F(Lives, TakeOverWhatTheServerSays) {
    Use(4);
    int changes = 0;
    const auto counting = Own().OnCurrentLifeChanged.Subscribe([&] { ++changes; });
    const auto sent = InventoryService::Instance().GetInventoryMetaData();
    auto inventory = sent;
    inventory.set_life(3);
    inventory.set_unlimitedlife(60);
    InventoryService::Instance().UpdateInventoryFromBackend(sent, inventory, {});
    EXPECT_EQ(Own().CurrentLifeAmount(), 3);
    EXPECT_EQ(Own().State(), LifeState::Unlimited);
    EXPECT_EQ(changes, 1);
    // One second past the 60 that were granted, a use costs a life again.
    SetNow(Now() + 61);
    Use(1);
    EXPECT_EQ(Stored(), 2);
}

TEST_F(Lives, WaitInTheInbox) {
    InboxService& inbox = InboxService::Instance();
    const auto senders = [&] {
        std::string all;
        for (const auto& life : inbox.GetAllInboxEntity()) all += life->From + ",";
        return all;
    };
    inbox.AddInboxLife(1, InboxSourceType::TeamHelp, "Ann");
    inbox.AddInboxLife(11, -1, "");
    inbox.AddInboxLife(-2, InboxSourceType::Chest, "");
    inbox.AddInboxLife(2, InboxSourceType::Chest, "");
    inbox.UpdateDelayedInboxLifeCount(2);
    // 1 + 11 + 2 lives are stored, the negative amount adds none, and the 2 delayed ones are not
    // counted: 14 - 2 = 12.
    EXPECT_EQ(inbox.GetCount(), 12);
    inbox.AddInboxLife(5, InboxSourceType::DailyBonus, "");  // three fit beside those that are seen
    inbox.UpdateDelayedInboxLifeCount(-4);
    // The bonus stopped at 15 seen lives, so 14 + 3 = 17 are stored. The delay of 2 - 4 ends at
    // zero; at -2 the count would be 19.
    EXPECT_EQ(inbox.GetCount(), 17);
    const size_t lines = ReadLog("Inbox:").size();
    inbox.AddInboxLife(1, InboxSourceType::Chest, "");
    EXPECT_EQ(ReadLog("Inbox:").size(), lines);
    EXPECT_EQ(senders(), "Ann," + std::string(11, ',') + "Chest,Chest,DailyBonus,DailyBonus,DailyBonus,");

    const auto first = inbox.GetAllInboxEntity().front()->Id;
    EXPECT_EQ(inbox.RemoveById(first)->From, "Ann");
    EXPECT_EQ(inbox.RemoveById(first), nullptr);  // a second tap
    EXPECT_EQ(inbox.GetCount(), 16);
}

TEST_F(Lives, OfTeammatesFitIntoAnInboxThatWasFilledAfterTheyWereAskedFor) {
    InboxService& inbox = InboxService::Instance();
    inbox.AddInboxLife(InboxService::LifeAskLimit, InboxSourceType::Chest, "");
    inbox.AddInboxLife(5, InboxSourceType::DailyBonus, "");
    // Chest and bonus lives stop at 15. Help from teammates may go past that, so 15 + 5 make 20.
    for (int mate = 0; mate < 5; ++mate) inbox.AddInboxLife(1, InboxSourceType::TeamHelp, "Ann");
    EXPECT_EQ(inbox.GetCount(), 20);
}
