/*
 * Runs the settings button in the top bar and its badge. Initialize shows the badge if support has
 * unread messages, and a tap opens the dialog and clears it.
 */
#include "home/panels/SettingsPanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "device/HapticFeedbackService.h"
#include "device/support/SupportService.h"
#include "home/panels/InfoIndicator.h"
#include "home/settings/SettingsDialog.h"

REGISTER_COMPONENT(SettingsPanel);

static constexpr float WideOffset = 0.201f;

void SettingsPanel::Describe(Description<SettingsPanel>& d) { FIELDS(SettingsButton, InfoIndicator); }

void SettingsPanel::Initialize() {
    // The shift must come before InitialPosition is stored below, as GetRestPosition starts from
    // that value. With true, only 3:4 screens are shifted.
    ShiftOnWideScreen(WideOffset, true);
    GatherRenderers(Inactive::Include);
    AssignButton(*SettingsButton, [this] { ShowSettingsDialog(); });
    InitialPosition = Object()->Position();
    UpdateInfoIndicator(SupportService::Instance().UnreadMessageCount() > 0);
}

void SettingsPanel::UpdateInfoIndicator(bool show) { InfoIndicator->Enable(show); }

void SettingsPanel::ShowSettingsDialog() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::SettingsButton;
    const bool hasHaptics = HapticFeedbackService::Instance().Available();
    // The template with the haptic setting is used only on devices that have haptics.
    DialogService::Instance().OpenDialog<SettingsDialog>(hasHaptics ? SettingsDialog::TemplatePathWithHaptic
                                                                    : SettingsDialog::TemplatePath);
    // Opening the dialog is enough to clear the badge; the number of unread messages is not asked
    // for again.
    UpdateInfoIndicator(false);
}
