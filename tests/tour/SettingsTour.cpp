/*
 * Shows the settings and the prompts for a review, for feedback and for notifications.
 */
#include "device/WithHaptics.h"
#include "device/notifications/NotificationService.h"
#include "device/support/SupportService.h"
#include "engine/input/InputField.h"
#include "home/prompts/PreReviewDialog.h"
#include "home/prompts/ReviewUtils.h"
#include "tour/Tour.h"

TEST_F(Tour, Settings_Dialog) {
    OpenHome(7);
    Tap("SettingsPanel");
}

TEST_F(Tour, Settings_WithHapticsAndAnAnswer) {
    OpenHome(7);
    WithHaptics::Install();
    // An unread message is reported before the settings open, so they come up with it.
    SupportService::Instance().OnUnreadMessageCountChange(1);
    // The order matters: the first tap opens the panel that holds the other buttons.
    for (const char* button : {"SettingsPanel", "Music/Button", "Notifications/Button", "TeamChat/Button", "InfoButton",
                               "InfoButton", "InfoButton"})
        Tap(button);
}

TEST_F(Tour, Prompt_ReviewAndFeedback) {
    OpenHome(7);
    ReviewUtils::ShowReviewDialog();
    engine->StepSeconds(1);
    Look("review");
    Tap("DenyButton");
    engine->StepSeconds(1);
    Look("feedback");
    Tap("Field");
    // The field is tapped first so that the keyboard writes into it. The tags in the text show how
    // typed markup is displayed.
    Keyboard::SetText("Level 23 was too hard for me, and I would love <b>more</b> film sets to build.");
    engine->StepSeconds(0.2f);
    Look("typed");
}

TEST_F(Tour, Prompt_Notifications) {
    OpenHome(7);
    NotificationService::Instance().ShowPreNotificationDialog();
    engine->StepSeconds(1);
    Look();
    Tap("DenyButton");
}
