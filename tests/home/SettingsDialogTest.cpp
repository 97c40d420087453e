#include "app/ReadLog.h"
#include "app/ui/touch/ActionButton.h"
#include "device/AudioService.h"
#include "device/OnAndroid.h"
#include "device/WithHaptics.h"
#include "device/notifications/NotificationService.h"
#include "home/settings/SettingsDialog.h"
#include "home/teams/SocialService.h"

using SettingsInDialog = WholeGame;

TEST_F(SettingsInDialog, EverySwitchActsAtOnceAndLasts) {
    struct Case {
        const char* button;
        const char* action;
        bool (*isOn)();
    };
    const Case cases[] = {
        {"Sound/Button", "Sfx", [] { return AudioService::Instance().SfxEnabled(); }},
        {"Music/Button", "Music", [] { return AudioService::Instance().MusicEnabled(); }},
        {"Vibration/Button", "Vibration", [] { return HapticFeedbackService::Instance().Enabled(); }},
        {"Notifications/Button", "Notification",
         [] { return NotificationService::Instance().AreNotificationsAllowed(); }},
        {"TeamChat/Button", "TeamChat", [] { return SocialService::Instance().TeamChatEnabled(); }},
    };
    OpenHome(7);
    for (const bool turnsOn : {false, true}) {
        WithHaptics::Install();
        Tap("SettingsPanel");
        for (const auto& [button, action, isOn] : cases) {
            EXPECT_NE(isOn(), turnsOn) << button;
            Tap(button);
            EXPECT_EQ(isOn(), turnsOn) << button;
            const std::string flow = Format("User flow: EpisodePage -({0})-> {1}", action, turnsOn ? "On" : "Off");
            EXPECT_EQ(ReadLog(flow).size(), 1u) << button;
        }
        Restart();
        EXPECT_EQ(AudioService::Instance().PlayingSong() != nullptr, turnsOn);
    }
}

TEST_F(SettingsInDialog, OnlyThreeQuickTapsToggleTheVersionLine) {
    OpenHome();
    Tap("SettingsPanel");
    const SettingsDialog& dialog = *WaitForDialog<SettingsDialog>();
    EXPECT_FALSE(dialog.VibrationToggle->IsActive());
    std::string shown;
    for (const float wait : {1.f, 0.1f, 0.4f, 0.1f, 0.1f, 1.f, 0.1f, 0.1f}) {
        engine->StepSeconds(wait);
        Tap(*dialog.InfoButton);
        shown += dialog.SupportText->Object()->IsActive() ? 'v' : '-';
    }
    EXPECT_EQ(shown, "----vvv-");
}

TEST_F(OnAndroid, TheNotificationSwitchShowsOffWithoutThePermission) {
    OpenHome();
    Tap("SettingsPanel");
    EXPECT_TRUE(WaitForDialog<SettingsDialog>()->NotificationButtonDisabledSprite->Object()->IsActive());
    Tap("Notifications/Button");
    EXPECT_TRUE(NotificationService::Instance().AreNotificationsAllowed());
}
