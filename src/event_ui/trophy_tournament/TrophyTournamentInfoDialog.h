#pragma once

#include "app/dialog/DialogBase.h"

class CountdownLabel;

/// Explains the tournament. Either way out asks for a nickname, since nobody can join without one.
class TrophyTournamentInfoDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/TrophyTournament/TrophyTournamentInfoDialog";
    static void Describe(Description<TrophyTournamentInfoDialog>& d);

    Ref<ActionButton> PlayButton;
    Ref<CountdownLabel> RemainingTimeText;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::TrophyTournamentInfoDialog; }
    void OnCloseButtonPressed() override;

private:
    void Play();
};
