#include "app/ReadLog.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "app/time/TimerService.h"
#include "engine/test/TestEngine.h"

TEST(TimeUtils, WritesDurations) {
    struct Case {
        int64_t seconds;
        const char *shortTime, *minutes, *hours;
    };
    for (const auto& [seconds, shortTime, minutes, hours] : {Case{0, "0s", "00:00", "00:00:00"},
                                                             {60, "1m", "01:00", "00:01:00"},
                                                             {61, "1m 1s", "01:01", "00:01:01"},
                                                             {3600, "1h", "60:00", "01:00:00"},
                                                             {3601, "1h", "60:01", "01:00:01"},
                                                             {3660, "1h 1m", "61:00", "01:01:00"},
                                                             {86399, "23h 59m", "1439:59", "23:59:59"},
                                                             {86400, "1d", "1440:00", "24:00:00"},
                                                             {90000, "1d 1h", "1500:00", "25:00:00"}}) {
        EXPECT_EQ(TimeUtils::ToShortTimeFormat(seconds), shortTime);
        EXPECT_EQ(TimeUtils::ToMinutes(seconds), minutes);
        EXPECT_EQ(TimeUtils::ToHours(seconds), hours);
    }
    EXPECT_EQ(TimeUtils::ToHoursForLifePanel(3661), "01<size=4.5>:</size>01<size=4.5>:</size>01");
}

TEST(TimeUtils, RoundsToTheNearestSecond) {
    for (const auto& [milliseconds, seconds] : {std::pair{2499, 2}, {2500, 2}, {2501, 3}, {3500, 4}})
        EXPECT_EQ(TimeUtils::ToUnixTimeInSeconds(DateTime::FromMilliseconds(milliseconds)), seconds) << milliseconds;
}

class Clocks : public testing::Test {
protected:
    static constexpr int64_t Noon = 1'767'268'800;  // 2026-01-01 12:00 UTC
    Clocks() {
        engine.SetUtc(Noon * 1000);
        engine.SetZone(120);
        engine.Step();
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        time = ScopeManager::ApplicationScope()->CreateSceneObject("Time")->AddComponent<TimeService>();
        time->Initialize();
    }
    TestEngine engine;
    TimeService* time;
};

TEST_F(Clocks, ReportSecondsAndTheLocalMidnight) {
    int seconds = 0;
    const auto counting = time->OnSecondPass.Subscribe([&] { ++seconds; });
    EXPECT_EQ(time->LeftLocalTimeUntilNextMidnightInSeconds(), 10 * 3600);
    engine.Step();
    EXPECT_EQ(seconds, 1);  // the first one at once
    engine.StepSeconds(3);
    EXPECT_EQ(seconds, 4);
    engine.SetUtc((Noon - 100) * 1000);  // the player turns the clock back
    engine.Step(2);
    EXPECT_EQ(seconds, 5);

    const int64_t midnight = time->NextLocalMidnightTimeInSeconds();
    engine.SetUtc((Noon + 10 * 3600) * 1000 - 17);
    engine.Step(2);
    EXPECT_EQ(time->NextLocalMidnightTimeInSeconds(), midnight);
    engine.StepSeconds(1.1f);
    EXPECT_EQ(time->NextLocalMidnightTimeInSeconds(), midnight + 24 * 3600);

    engine.SetZone(-360);  // a flight west
    engine.StepSeconds(1.1f);
    EXPECT_EQ(time->NextLocalMidnightTimeInSeconds(), midnight);
}

TEST_F(Clocks, RunTimedActionsInOrder) {
    TimerService& timer = TimerService::Instance();
    std::string said;
    const int64_t now = time->CurrentTimeInSeconds();
    const auto say = [&](const char* word) { return [&said, word] { said += word; }; };
    timer.RegisterAction("late", now + 2, say("late "));
    timer.RegisterAction("b", now, say("b "));
    timer.RegisterAction("b", now, say("never "));  // the first stays
    timer.RegisterAction("b", now + 1, say("again "));
    timer.RegisterAction("a", now, [] { throw std::runtime_error("broken"); });  // must not hold up the others
    timer.RegisterAction("past", now - 1, say("never "));
    timer.RegisterAction("gone", now + 1, say("never "));
    timer.DeregisterAction("gone");
    timer.DeregisterAction("unknown");
    engine.Step();
    EXPECT_EQ(said, "b ");
    engine.StepSeconds(3);
    EXPECT_EQ(said, "b again late ");
    EXPECT_EQ(ReadLog("broken").size(), 1u);
    EXPECT_EQ(ReadLog("Timer did not set").size(), 1u);
}
