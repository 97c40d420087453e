#pragma once

#include <string>

struct AbTestResult;

// The player's way through the interface, their answers to prompts, and the tests they enter.
namespace TessarAnalytics {

/// Sent through `UserFlowStatisticsService`.
void UserFlowData(const std::string& oldState, const std::string& action, const std::string& newState);

void HelpshiftTicketSendData();
/// `clickId` is "0" for the answer, "1" for the privacy link and "2" for the terms link.
void ConsentPopupData(const std::string& clickId);
void ATTStatusData(const std::string& status, const std::string& triggerReason);
void ForcedUpdatePopupData(const std::string& forcedUpdateVersion);
void SendAbTestEnterData(const AbTestResult& abTest, bool clientDecided);
void SendNicknameCreatedData(const std::string& nickname, const std::string& triggerReason);
void SendAvatarSelectedData(int avatarId, const std::string& triggerReason);
/// For both, `userResponse` is 1 for yes and 0 for no.
void SendNotificationPopupData(int userResponse);
void SendRateUsPopupData(int userResponse);
void SendReviewFeedbackData(const std::string& userFeedback);

}  // namespace TessarAnalytics
