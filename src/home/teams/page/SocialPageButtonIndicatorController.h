#pragma once

#include "app/scopes/ServiceScope.h"

class BottomPanelButton;

/// The badge on the social page's button: "!" without a team, a green "1" when the player may ask for lives, otherwise
/// the number of requests that the player can help.
class SocialPageButtonIndicatorController final : public MainSceneScoped<SocialPageButtonIndicatorController> {
public:
    void Initialize(BottomPanelButton* socialButton);
    void Destroy() override { _inboxCountChanged.End(); }
    void UpdateInfoIndicator();

    void OnTeamJoin() { Enter(State::LifeRequest); }
    void OnTeamLeave() { Enter(State::NoTeam); }
    /// Pass true for a request that the player can help.
    void OnLifeRequestRegistered(bool updateCount) { AddRequests(updateCount ? 1 : 0); }
    void OnLifeRequestDeregistered(bool updateCount) { AddRequests(updateCount ? -1 : 0); }
    void OnLifeRequestHelp() { AddRequests(-1); }
    void SetAskLivesAvailable(bool available);

private:
    enum class State { Disabled, LifeRequest, NoTeam };

    void ChooseState();
    Routine WaitForSocialInfo();
    void Enter(State state);
    void AddRequests(int count);

    Ref<BottomPanelButton> _socialButton;
    State _state = State::Disabled;
    int _availableToHelpLifeRequestCount = 0;
    bool _askLivesAvailable = false;
    Subscription _inboxCountChanged;
};
