#pragma once

#include <string>

#include "app/NotBuiltYet.h"

/// Builds the analytics events of the game.
class TessarAnalytics {
public:
    static void ForcedUpdatePopupData(const std::string& version) { NOT_BUILT_YET("analytics events"); }
    static void InventoryChangedData(const std::string& triggerReason, const std::string& changeType,
                                     const std::string& amount) {}
    static void HelpshiftTicketSendData() {}
    static void ConsentPopupData(const std::string& clickId) {}
    static void ATTStatusData(const std::string& status, const std::string& triggerReason) {}
    static void SendNotificationPopupData(int userResponse) {}
    static void SendRateUsPopupData(int userResponse) {}
    static void SendReviewFeedbackData(const std::string& userFeedback) {}
};
