/*
 * Checks which notifications wait on the phone after the game is left, by reading the file that
 * the local scheduler writes. OpenAt sets the local time and the number of lives, pausing the
 * engine schedules the reminders and resuming clears them. Expected times are written as day and
 * time, with the game played on day 01, so the effect of the quiet hours can be read off directly.
 */
#include "app/ReadLog.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/LifeService.h"
#include "device/OnAndroid.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "device/notifications/NotificationService.h"
#include "device/notifications/NotificationTemplates.h"

namespace {

constexpr int Hour = 3600;
using Schedule = std::map<std::string, std::string>;

/// The local day and time, as in "01 14:30", of each notification in the scheduler's file whose identifier has `text`.
Schedule Pending(const std::string& text = "") {
    Schedule schedule;
    const Json file = Json::Parse(Files::Read(LocalNotificationScheduler::FilePath()).value_or(""));
    // From a local time such as "2030-01-01 14:30:00" the eight characters from index 8 are "01
    // 14:30". `emplace` fails if an identifier occurs twice, which the test then reports instead
    // of hiding the duplicate.
    for (const Json& notification : file["notifications"].Items())
        if (const std::string& identifier = notification["intentData"].Text(); identifier.find(text) != identifier.npos)
            EXPECT_TRUE(schedule.emplace(identifier, notification["localTime"].Text().substr(8, 8)).second)
                << identifier;
    return schedule;
}

class Notifications : public WholeGame {
protected:
    void OpenAt(int hour, int minute, int lives) {
        OpenHome(7);
        engine->SetZone(120);
        // The zone is 120 minutes ahead of UTC, so the local hour is counted from UTC midnight
        // less two. For 14:10 that is 12 * 3600 + 600 = 43800 seconds. Hour 0 gives 22:00 UTC of
        // the day before, which is local midnight. The lives are used up after the clock is set,
        // and this can lower their number but not raise it.
        SetNow(Now() / 86400 * 86400 + (hour - 2) * Hour + minute * 60);
        while (LifeService::Instance().CurrentLifeAmount() > lives) LifeService::Instance().TryUseLife();
    }
};

}  // namespace

TEST_F(Notifications, MinimisingSchedulesThemAndComingBackClearsThem) {
    OpenAt(14, 10, 2);
    engine->Pause(true);
    // At 14:10 with 2 lives, one life is back after 30 minutes and the missing three after 90, at
    // 15:40. The daily reminders keep the time of day: Day1 falls on 02 and Day28 on 29.
    const Schedule expected{
        {"LifeRestored", "01 14:40"},
        {"FullLife", "01 15:40"},
        {"Day1Notification", "02 14:10"},
        {"Day2Notification", "03 14:10"},
        {"Day3LowLevelNotification", "04 14:10"},
        {"Day7LowLevelNotification", "08 14:10"},
        {"Day14Notification", "15 14:10"},
        {"Day28Notification", "29 14:10"},
    };
    EXPECT_EQ(Pending(), expected);
    engine->Pause(false);
    EXPECT_EQ(Pending(), Schedule());
    Restart();
    // The log still holds one line for each notification of the single pause, so neither the
    // return nor the restart has scheduled more.
    EXPECT_EQ(ReadLog("Notification set").size(), expected.size()) << "closing the game schedules nothing";
}

TEST_F(Notifications, ANewRunCancelsWhatAnEarlierOneScheduled) {
    OpenAt(14, 10, 2);
    NotificationService::Instance().SetAskLifeAvailableNotification(Hour);
    // The second request replaces the first: 14:10 plus two hours is 16:10. The restart cancels
    // the reminders set by the pause but has to leave this one.
    NotificationService::Instance().SetAskLifeAvailableNotification(2 * Hour);
    engine->Pause(true);
    Restart(60);
    EXPECT_EQ(Pending(), (Schedule{{"AskLifeAvailable", "01 16:10"}}));
    EXPECT_EQ(NotificationTemplates::FullLifeNotification.IdentifierInt(), -1519372026) << "ids must never change";
}

TEST_F(Notifications, LifeRemindersDependOnTheLivesAndAvoidTheQuietHours) {
    struct Case {
        int hour, lives, unlimitedMinutes;
        Schedule expected;
    };
    // A life takes 30 minutes. Full lives need no reminder, and a single missing life gives just
    // FullLife. 180 unlimited minutes from 14:00 end at 17:00 and are announced two hours earlier,
    // while 90 minutes are too short for that. At 23:00 the reminder for midnight is dropped, and
    // at 9:00 the one for 9:30 is, but 10:00 is allowed.
    const Case cases[] = {
        {14, 5, 0, {}},
        {14, 4, 0, {{"FullLife", "01 14:30"}}},
        {14, 2, 180, {{"UnlimitedLivesReminder", "01 15:00"}}},
        {14, 2, 90, {}},
        {23, 3, 0, {{"LifeRestored", "01 23:30"}}},  // full at midnight
        {9, 3, 0, {{"FullLife", "01 10:00"}}},
    };
    for (const auto& [hour, lives, unlimitedMinutes, expected] : cases) {
        OpenAt(hour, 0, lives);
        if (unlimitedMinutes) LifeService::Instance().AddUnlimitedLives(unlimitedMinutes * 60);
        engine->Pause(true);
        Schedule pending = Pending();
        // The daily reminders are set in all these cases and have a test of their own.
        std::erase_if(pending, [](const auto& one) { return one.first.starts_with("Day"); });
        EXPECT_EQ(pending, expected) << hour << " o'clock with " << lives << " lives";
    }
}

TEST_F(Notifications, DailyRemindersMoveOutOfTheQuietHours) {
    struct Case {
        int hour, minute, milliseconds;
        std::string expected;
    };
    // A reminder for 6:40 moves to 10:40, keeping its minutes. 400 milliseconds before midnight
    // the clock already shows 0:00 of day 01, so the third day is 04 and not 03.
    const Case cases[] = {
        {6, 40, 0, "04 10:40"},
        // The game's clock rounds to seconds, so it already shows the full hour.
        {0, 0, -400, "04 10:00"},
        {10, 0, -400, "04 10:00"},
    };
    for (const auto& [hour, minute, milliseconds, expected] : cases) {
        OpenAt(hour, minute, 5);
        // Sets the clock again in milliseconds, since OpenAt works in whole seconds. The step lets
        // the game take over the new time before it is paused.
        engine->SetUtc(Now() * 1000 + milliseconds);
        engine->Step();
        engine->Pause(true);
        EXPECT_EQ(Pending("Day3"), (Schedule{{"Day3LowLevelNotification", expected}})) << hour << ":" << minute;
    }
}

TEST_F(Notifications, TheInboxReminderComesOnceADay) {
    OpenAt(14, 0, 0);
    InboxService::Instance().AddInboxLife(1, InboxSourceType::Chest, "");
    // The waits add up, so the pauses come 0, 30 and 630 seconds after the start. The return after
    // the first pause clears the reminder, so the second has to set it afresh, but the third must
    // not.
    for (const auto& [secondsLater, isSet] : {std::pair(0, true), {30, true}, {600, false}}) {
        PassTime(secondsLater);
        engine->Pause(true);
        EXPECT_EQ(!Pending("Inbox").empty(), isSet) << secondsLater;
        engine->Pause(false);
    }
}

TEST_F(Notifications, SwitchingThemOffCancelsAllAndLasts) {
    OpenAt(14, 0, 2);
    NotificationService::Instance().SetAskLifeAvailableNotification(Hour);
    NotificationService::Instance().AllowNotifications(false);
    // The restart shows that the choice is stored: the pause after it would otherwise schedule the
    // daily reminders and those for the missing lives.
    Restart();
    engine->Pause(true);
    EXPECT_EQ(Pending(), Schedule());
}

TEST_F(OnAndroid, NotificationsNeedThePermissionOfTheSystem) {
    OpenHome();
    engine->Pause(true);
    EXPECT_EQ(Pending(), Schedule());
    engine->Pause(false);
    SetPermission(NotificationAuthorization::Authorized);
    engine->Pause(true);
    // The fixture starts with the permission undetermined, which gave nothing above. Once it is
    // granted, the reminders for days 1, 2, 3, 7, 14 and 28 are set.
    EXPECT_EQ(Pending("Day").size(), 6u);
}
