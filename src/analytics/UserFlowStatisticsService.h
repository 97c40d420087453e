#pragma once

#include "analytics/UserFlow.h"
#include "app/scopes/ServiceScope.h"
#include "data/inventory/InventoryType.h"

/// The player's way through the interface. Screens and dialogs set the state, buttons and flow tasks the action just
/// before.
class UserFlowStatisticsService final : public ApplicationScoped<UserFlowStatisticsService> {
public:
    /// Reported with the next change of the state, whatever causes that.
    UserFlowAction CurrentAction = UserFlowAction::StartGame;

    UserFlowState CurrentState() const { return _currentState; }
    /// Reports the change, also to the same state, and forgets the action.
    void SetCurrentState(UserFlowState state);
    void SendStateChangeStatistics(UserFlowState oldState, UserFlowAction action, UserFlowState newState);

    void ExceptionalQuitGameButton() {
        SendStateChangeStatistics(_currentState, UserFlowAction::GameQuitButton, UserFlowState::QuitGame);
    }
    void ExceptionalFlowSettingsButton(UserFlowAction action, bool enabled) {
        SendStateChangeStatistics(_currentState, action, enabled ? UserFlowState::On : UserFlowState::Off);
    }
    void ExceptionalPreRateUsAllow() {
        SendStateChangeStatistics(UserFlowState::PreRateUsDialog, UserFlowAction::PreRateUsConfirmButton,
                                  UserFlowState::NativeReviewPopup);
    }
    void ExceptionalPreNotificationAllow() {
        SendStateChangeStatistics(UserFlowState::PreNotificationDialog, UserFlowAction::PreNotificationAllowButton,
                                  UserFlowState::NativeNotificationAuthorizationPopup);
    }
    void ExceptionalForcedUpdateButton() {
        SendStateChangeStatistics(_currentState, UserFlowAction::ForcedUpdateButton, UserFlowState::StorePage);
    }
    void ExceptionalUpdateAvailableButton() {
        SendStateChangeStatistics(_currentState, UserFlowAction::UpdateAvailableButton, UserFlowState::StorePage);
    }
    void ExceptionalFlowPartyBefore() {
        SendStateChangeStatistics(_currentState, UserFlowAction::Reach75Stars, _currentState);
    }
    void ExceptionalPlayLevelBefore() {
        SendStateChangeStatistics(_currentState, UserFlowAction::MoreLevelsComingSoon, _currentState);
    }

    /// Of buying a booster.
    static UserFlowAction GetBoosterBuyFlowAction(InventoryType inventoryType);

private:
    UserFlowState _currentState = UserFlowState::InitialState;
};
