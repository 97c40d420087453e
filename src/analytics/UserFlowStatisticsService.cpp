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

UserFlowAction UserFlowStatisticsService::GetBoosterBuyFlowAction(InventoryType inventoryType) {
    switch (inventoryType) {
        case InventoryType::Hammer: return UserFlowAction::BuyButton_Hammer;
        case InventoryType::AnvilAndGlove: return UserFlowAction::BuyButton_AnvilAndGlove;
        case InventoryType::Dice: return UserFlowAction::BuyButton_Dice;
        case InventoryType::Rocket: return UserFlowAction::BuyButton_Rocket;
        case InventoryType::Bomb: return UserFlowAction::BuyButton_Bomb;
        case InventoryType::Plane: return UserFlowAction::BuyButton_Plane;
        default: return UserFlowAction::BuyButton;
    }
}
