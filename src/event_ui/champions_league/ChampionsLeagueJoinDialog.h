#pragma once

#include "app/dialog/DialogBase.h"
#include "events/champions_league/ChampionsLeagueEventService.h"

class Animator;
class ChampionsLeagueBackgroundController;

/// Offers the league through a window onto its background. After the join, the window grows until it fills the screen.
/// In the last hour of a league it counts down to the next one instead.
class ChampionsLeagueJoinDialog final : public DialogBase {
public:
    static constexpr const char* TemplatePath = "UI/ChampionsLeague/ChampionsLeagueJoinDialog";
    static constexpr int RemainingTimeLimitForJoin = 3600;  // seconds
    static void Describe(Description<ChampionsLeagueJoinDialog>& d);

    Ref<ActionButton> JoinButton;
    Ref<Text> InfoText;
    Ref<::Animator> Animator;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::ChampionsLeagueJoinDialog; }
    void OnCloseButtonPressed() override;
    void OnDestroy() override;

private:
    enum class Step { Offer, Countdown, Waiting, Joined };

    void UpdateDialogState();
    void SetStep(Step step, const std::string& text);
    void OnSecondsPass();
    void OnJoinButtonPressed();
    void Join();
    void OnJoinAnswered(ChampionsLeagueEventService::JoinResult result);
    void CloseDialogSuccessfully();
    void ReturnBackgroundToItsLayer();

    Step _step = Step::Offer;
    Ref<ChampionsLeagueBackgroundController> _backgroundController;
    bool _isBackgroundLifted = false;
};
