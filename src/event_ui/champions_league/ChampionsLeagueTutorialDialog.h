/*
 * Declares the league's tutorial dialog, which adds to the shared event tutorial its template, its
 * flow state, a static way to open it and its own shown mark.
 */
#pragma once

#include "event_ui/frame/BaseEventTutorialDialog.h"

/// Explains rounds, streaks and the ranking.
class ChampionsLeagueTutorialDialog final : public BaseEventTutorialDialog {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueTutorialDialog";
    static void Describe(Description<ChampionsLeagueTutorialDialog>& d) { d.Base<BaseEventTutorialDialog>(); }
    static void Open(ShowOptions options);

    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueTutorialDialog; }

private:
    void SetTutorialShown() override;
};
