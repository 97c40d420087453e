#pragma once

#include "app/UserFlow.h"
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

    // Each of these reports one transition, and changes neither the state nor the pending action.
    void ExceptionalFlowInboxLifeUsed(UserFlowState lastState);
    void ExceptionalFlowSettingsButton(UserFlowAction action, bool enabled);
    void ExceptionalFlowInfoPopup(UserFlowAction infoAction);
    void ExceptionalFlowPartyBefore();
    void ExceptionalPlayLevelBefore();
    void ExceptionalForcedUpdateButton();
    void ExceptionalUpdateAvailableButton();
    void ExceptionalQuitGameButton();
    void ExceptionalAchievementClaimButton();
    void ExceptionalAchievementClaimClose();
    void ExceptionalPreNotificationAllow();
    void ExceptionalPreRateUsAllow();
    void ExceptionalLeaderboardTabButton(UserFlowState oldState, UserFlowState newState);

    static UserFlowAction GetBoosterBuyFlowAction(InventoryType inventoryType);
    /// Throws unless `pageIndex` is from -2 to 2.
    static UserFlowAction GetMainSceneBottomPanelButtonFlowAction(int pageIndex);

private:
    UserFlowState _currentState = UserFlowState::InitialState;
};
