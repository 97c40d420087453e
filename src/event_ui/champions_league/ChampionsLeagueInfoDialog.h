#pragma once

#include "event_ui/champions_league/ChampionsLeagueScrollableDialog.h"

class LoadingAnimationContainer;

/// The standings while the league runs, with a button for the next round. It asks the server for the list, and closes
/// if that fails or the league ends.
class ChampionsLeagueInfoDialog final : public ChampionsLeagueScrollableDialog {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueInfoDialog";
    static void Describe(Description<ChampionsLeagueInfoDialog>& d);

    Ref<ActionButton> RoundButton;
    Ref<Text> RoundText;
    Ref<LoadingAnimationContainer> LoadingAnimation;

    void Initialize() override;
    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueInfoDialog; }

private:
    void OnInfoReceived(int status, const InfoMeta* info);
    void CloseIfEnded();
};
