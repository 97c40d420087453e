#include "analytics/UserFlowStatisticsService.h"

#include "analytics/events/ProfileEvents.h"
#include "app/log/LogManager.h"
#include "data/inventory/InventoryType.h"

using Action = UserFlowAction;
using State = UserFlowState;

void UserFlowStatisticsService::SetCurrentState(State state) {
    SendStateChangeStatistics(_currentState, CurrentAction, state);
    _currentState = state;
    CurrentAction = Action::None;
}

void UserFlowStatisticsService::SendStateChangeStatistics(State oldState, Action action, State newState) {
    const std::string from = oldState.Name(), by = action.Name(), to = newState.Name();
    TessarAnalytics::UserFlowData(from, by, to);
    LogManager::LogInfo(LogTag::Flow, "User flow: " + from + " -(" + by + ")-> " + to);
}

void UserFlowStatisticsService::ExceptionalFlowInboxLifeUsed(State lastState) {
    SendStateChangeStatistics(_currentState, Action::InboxLife, lastState);
}
void UserFlowStatisticsService::ExceptionalFlowSettingsButton(Action action, bool enabled) {
    SendStateChangeStatistics(_currentState, action, enabled ? State::On : State::Off);
}
void UserFlowStatisticsService::ExceptionalFlowInfoPopup(Action infoAction) {
    SendStateChangeStatistics(_currentState, infoAction, _currentState);
}
void UserFlowStatisticsService::ExceptionalFlowPartyBefore() {
    SendStateChangeStatistics(_currentState, Action::Reach75Stars, _currentState);
}
void UserFlowStatisticsService::ExceptionalPlayLevelBefore() {
    SendStateChangeStatistics(_currentState, Action::MoreLevelsComingSoon, _currentState);
}
void UserFlowStatisticsService::ExceptionalForcedUpdateButton() {
    SendStateChangeStatistics(_currentState, Action::ForcedUpdateButton, State::StorePage);
}
void UserFlowStatisticsService::ExceptionalUpdateAvailableButton() {
    SendStateChangeStatistics(_currentState, Action::UpdateAvailableButton, State::StorePage);
}
void UserFlowStatisticsService::ExceptionalQuitGameButton() {
    SendStateChangeStatistics(_currentState, Action::GameQuitButton, State::QuitGame);
}
void UserFlowStatisticsService::ExceptionalAchievementClaimButton() {
    SendStateChangeStatistics(_currentState, Action::AchievementRewardAutoClaim, State::AchievementClaimDialog);
}
void UserFlowStatisticsService::ExceptionalAchievementClaimClose() {
    SendStateChangeStatistics(State::AchievementClaimDialog, Action::Close, _currentState);
}
void UserFlowStatisticsService::ExceptionalPreNotificationAllow() {
    SendStateChangeStatistics(State::PreNotificationDialog, Action::PreNotificationAllowButton,
                              State::NativeNotificationAuthorizationPopup);
}
void UserFlowStatisticsService::ExceptionalPreRateUsAllow() {
    SendStateChangeStatistics(State::PreRateUsDialog, Action::PreRateUsConfirmButton, State::NativeReviewPopup);
}
void UserFlowStatisticsService::ExceptionalLeaderboardTabButton(State oldState, State newState) {
    SendStateChangeStatistics(oldState, Action::LeaderboardTabButton, newState);
}

Action UserFlowStatisticsService::GetBoosterBuyFlowAction(InventoryType inventoryType) {
    switch (inventoryType) {
        case InventoryType::Hammer: return Action::BuyButton_Hammer;
        case InventoryType::AnvilAndGlove: return Action::BuyButton_AnvilAndGlove;
        case InventoryType::Dice: return Action::BuyButton_Dice;
        case InventoryType::Rocket: return Action::BuyButton_Rocket;
        case InventoryType::Bomb: return Action::BuyButton_Bomb;
        case InventoryType::Plane: return Action::BuyButton_Plane;
        default: return Action::BuyButton;
    }
}

Action UserFlowStatisticsService::GetMainSceneBottomPanelButtonFlowAction(int pageIndex) {
    if (std::abs(pageIndex) > 2) throw std::out_of_range(Format("The home scene has no page {0}", pageIndex));
    constexpr Action buttons[] = {Action::MoviesPageButton, Action::LeaderboardPageButton, Action::EpisodePageButton,
                                  Action::SocialPageButton, Action::ShopPageButton};
    return buttons[pageIndex + 2];
}
