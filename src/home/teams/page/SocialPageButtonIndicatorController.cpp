#include "home/teams/page/SocialPageButtonIndicatorController.h"

#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "home/panels/BottomPanelButton.h"
#include "home/teams/SocialService.h"

static constexpr int Red = 0, Green = 1;

void SocialPageButtonIndicatorController::Initialize(BottomPanelButton* socialButton) {
    _socialButton = socialButton;
    _inboxCountChanged = InboxService::Instance().OnCountChanged.Subscribe([this] { UpdateInfoIndicator(); });
    ChooseState();
}

void SocialPageButtonIndicatorController::ChooseState() {
    if (!SocialService::Instance().DoesSocialFeaturesAvailable())
        _state = State::Disabled;
    else if (UserService::Instance().TeamId() != 0)
        _state = State::LifeRequest;
    else if (InventoryService::Instance().CurrentLevel() <= SocialService::MinLevel)
        _state = State::Disabled;
    else if (UserPropertiesDao::Instance().SocialInfoReceivedBefore())
        _state = State::NoTeam;
    else
        Scope()->CreateTask(WaitForSocialInfo());
    UpdateInfoIndicator();
}

Routine SocialPageButtonIndicatorController::WaitForSocialInfo() {
    while (!UserPropertiesDao::Instance().SocialInfoReceivedBefore()) co_await Seconds(0.5);
    ChooseState();
}

void SocialPageButtonIndicatorController::UpdateInfoIndicator() {
    if (!_socialButton) return;
    if (_state != State::LifeRequest)
        _socialButton->UpdateInfoIndicator(_state == State::NoTeam, Red, "!");
    else if (_askLivesAvailable && InboxService::Instance().GetCount() <= InboxService::LifeAskLimit)
        _socialButton->UpdateInfoIndicator(true, Green, "1");
    else if (_availableToHelpLifeRequestCount < 1)
        _socialButton->UpdateInfoIndicator(false, Red, "!");
    else
        _socialButton->UpdateInfoIndicator(true, Red, std::to_string(_availableToHelpLifeRequestCount));
}

void SocialPageButtonIndicatorController::SetAskLivesAvailable(bool available) {
    _askLivesAvailable = available;
    UpdateInfoIndicator();
}

void SocialPageButtonIndicatorController::Enter(State state) {
    _state = state;
    _availableToHelpLifeRequestCount = 0;
    SetAskLivesAvailable(false);
}

void SocialPageButtonIndicatorController::AddRequests(int count) {
    _availableToHelpLifeRequestCount = std::max(_availableToHelpLifeRequestCount + count, 0);
    UpdateInfoIndicator();
}
