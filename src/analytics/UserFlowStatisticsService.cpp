#include "analytics/UserFlowStatisticsService.h"

#include "app/NotBuiltYet.h"
#include "app/log/LogManager.h"

void UserFlowStatisticsService::SetCurrentState(UserFlowState state) {
    SendStateChangeStatistics(_currentState, CurrentAction, state);
    _currentState = state;
    CurrentAction = UserFlowAction::None;
}

void UserFlowStatisticsService::SendStateChangeStatistics(UserFlowState oldState, UserFlowAction action,
                                                          UserFlowState newState) {
    NOT_BUILT_YET("the UserFlow analytics event");
    LogManager::LogInfo(LogTag::Flow,
                        "User flow: " + EnumName(oldState) + " -(" + EnumName(action) + ")-> " + EnumName(newState));
}

UserFlowAction UserFlowStatisticsService::GetBoosterBuyFlowAction(int inventoryType) {
    switch (inventoryType) {
        case 10: return UserFlowAction::BuyButton_Hammer;
        case 11: return UserFlowAction::BuyButton_AnvilAndGlove;
        case 12: return UserFlowAction::BuyButton_Dice;
        case 20: return UserFlowAction::BuyButton_Rocket;
        case 21: return UserFlowAction::BuyButton_Bomb;
        case 22: return UserFlowAction::BuyButton_Plane;
        default: return UserFlowAction::BuyButton;
    }
}
