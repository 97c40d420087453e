/*
 * Connects the settings switches to the services that keep their values, and opens customer
 * support. `Initialize` reads each service once to set the sprites; after that a tap flips the
 * sprite, passes the new value to the service and reports it to the statistics. The sprite itself
 * is the switch's state, so other code that shows or hides it also changes what the next tap does.
 * Quick taps on the info button toggle the support text.
 */
#include "home/settings/SettingsDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/input/InputService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "device/notifications/NotificationService.h"
#include "device/support/SupportService.h"
#include "home/panels/InfoIndicator.h"
#include "home/teams/SocialService.h"

REGISTER_COMPONENT(SettingsDialog);

static constexpr double TripleTapGap = 0.3;  // seconds

// The callback runs long after this function has returned, so it captures copies, never
// references.
static void BindToggle(ActionButton& button, Ref<SpriteRenderer> disabledSprite, UserFlowAction action, bool isOn,
                       std::function<void(bool)> apply) {
    disabledSprite->Object()->SetActive(!isOn);
    button.AssignAction([=] {
        InputService::Instance().IgnoreRepetition();
        // A visible disabled sprite means the switch is off now, so this tap turns it on. The
        // value must be read before the sprite is flipped.
        const bool turnsOn = disabledSprite->Object()->IsActive();
        disabledSprite->Object()->SetActive(!turnsOn);
        apply(turnsOn);
        UserFlowStatisticsService::Instance().ExceptionalFlowSettingsButton(action, turnsOn);
    });
}

void SettingsDialog::Describe(Description<SettingsDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(SfxButton, MusicButton, VibrationButton, NotificationButton, TeamChatButton);
    FIELDS(SfxButtonDisabledSprite, MusicButtonDisabledSprite, VibrationButtonDisabledSprite,
           NotificationButtonDisabledSprite, TeamChatButtonDisabledSprite);
    FIELDS(VibrationToggle, SupportButton, SupportInfoIndicator, SupportText, InfoButton);
}

void SettingsDialog::Initialize() {
    InitializeToggles();
    SupportText->SetText(Format("v{0} / {1}", Application::Version(), UserService::Instance().UserId()));
    SupportText->Object()->SetActive(false);
    EnableSupportNotificationIndicator(SupportService::Instance().UnreadMessageCount() > 0);
    SupportButton->AssignAction(UserFlowAction::Support, [] { SupportService::Instance().ShowHelpshift(); });
    InfoButton->AssignAction([this] { OnInfoButtonPressed(); });
}

void SettingsDialog::InitializeToggles() {
    const HapticFeedbackService& haptics = HapticFeedbackService::Instance();
    // Without haptics the whole row is hidden, though its button is still bound below.
    VibrationToggle->SetActive(haptics.Available());
    BindToggle(*VibrationButton, VibrationButtonDisabledSprite, UserFlowAction::Vibration, haptics.Enabled(),
               [](bool on) { HapticFeedbackService::Instance().SetEnabled(on); });

    const AudioService& audio = AudioService::Instance();
    BindToggle(*SfxButton, SfxButtonDisabledSprite, UserFlowAction::Sfx, audio.SfxEnabled(),
               [](bool on) { AudioService::Instance().SetSfxEnabled(on); });
    BindToggle(*MusicButton, MusicButtonDisabledSprite, UserFlowAction::Music, audio.MusicEnabled(),
               [](bool on) { AudioService::Instance().SetMusicEnabled(on); });

    const NotificationService& notifications = NotificationService::Instance();
    // Shows as on only if the player allows notifications and the system has authorized them;
    // either one missing shows it as off.
    BindToggle(*NotificationButton, NotificationButtonDisabledSprite, UserFlowAction::Notification,
               notifications.AreNotificationsAllowed() && notifications.IsAuthorized(),
               [](bool on) { NotificationService::Instance().AllowNotifications(on); });

    BindToggle(*TeamChatButton, TeamChatButtonDisabledSprite, UserFlowAction::TeamChat,
               SocialService::Instance().TeamChatEnabled(),
               [](bool on) { SocialService::Instance().SetTeamChatEnabled(on); });
}

void SettingsDialog::EnableSupportNotificationIndicator(bool state) {
    SupportInfoIndicator->Enable(state, {.animate = false});
}

void SettingsDialog::OnInfoButtonPressed() {
    const double now = Time::Real();
    // Counts the quick taps that follow a first one. Taps at 10.0, 10.2 and 10.4 s give 0, 1 and
    // 2, and the third toggles the text. A gap of 0.3 s or more sets the count to 0, so that tap
    // starts a new series.
    _infoBarTapCount = now - std::exchange(_lastTapTime, now) < TripleTapGap ? _infoBarTapCount + 1 : 0;
    if (_infoBarTapCount < 2) return;
    _infoBarTapCount = 0;
    SupportText->Object()->SetActive(!SupportText->Object()->IsActive());
}
