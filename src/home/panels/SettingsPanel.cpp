#include "home/panels/SettingsPanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/NotBuiltYet.h"
#include "app/ui/touch/ActionButton.h"
#include "device/SupportService.h"
#include "home/MainSceneUI.h"
#include "home/panels/InfoIndicator.h"
#include "home/panels/Panels.h"

REGISTER_COMPONENT(SettingsPanel);

static constexpr float WideOffset = 0.201f;

void SettingsPanel::Describe(Description<SettingsPanel>& d) { FIELDS(SettingsButton, InfoIndicator); }

void SettingsPanel::Initialize() {
    ShiftOnWideScreen(WideOffset, true);
    GatherRenderers(Inactive::Include);
    AssignButton(*SettingsButton, [this] { ShowSettingsDialog(); });
    InitialPosition = Object()->Position();
    UpdateInfoIndicator(SupportService::Instance().UnreadMessageCount() > 0);
}

void SettingsPanel::UpdateInfoIndicator(bool show) { InfoIndicator->Enable(show); }

void SettingsPanel::ShowSettingsDialog() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::SettingsButton;
    NOT_BUILT_YET("settings dialog");
    MainSceneUI::Instance().Panels->ShowComingSoonMessage();
    UpdateInfoIndicator(false);
}
