#pragma once

#include "home/panels/TopPanelItem.h"

class InfoIndicator;

/// Opens the settings. Its badge shows unread replies from support.
class SettingsPanel final : public TopPanelItem {
public:
    static void Describe(Description<SettingsPanel>& d);

    Ref<ActionButton> SettingsButton;
    Ref<::InfoIndicator> InfoIndicator;

    void Initialize();
    void UpdateInfoIndicator(bool show);

private:
    void ShowSettingsDialog();
};
