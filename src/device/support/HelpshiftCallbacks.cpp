/*
 * Turns the messages that the support library sends by name into changes of game state: the user
 * flow statistics, the unread count in `SupportService` and the upload of the logs. A new
 * conversation, or a check that finds one active while a log name is still stored, has the logs
 * compressed; `OnLogsCompressed` then hands the stored name to the backend. The name outlives a
 * failed upload, so the next such check tries again.
 */
#include "device/support/HelpshiftCallbacks.h"

#include "analytics/TessarAnalytics.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/platform/Constants.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "backend/session/SendLogsCommand.h"
#include "device/support/SupportService.h"
#include "engine/util/Numbers.h"

REGISTER_COMPONENT(HelpshiftCallbacks);

static void Log(const std::string& line) { LogManager::LogInfo(LogTag::Support, line); }

static void OnLogsCompressed(bool status) {
    const std::string name = SupportService::LogFileName();
    Log(Format("Helpshift upload log file. Status: {0}, Name:{1}", status, name));
    // The name is read when compression ends, not when it begins, so nothing is sent if it was
    // cleared in the meantime.
    if (status && !name.empty()) TessarBackendService::Instance().Send(std::make_shared<SendLogsCommand>(name));
}

void HelpshiftCallbacks::Describe(Description<HelpshiftCallbacks>& d) {
    // The strings must match what the library sends, and `LocalSupportDesk` posts the same five;
    // the C++ names are free to change.
    d.Method("helpshiftSessionBegan", &HelpshiftCallbacks::OnSessionBegan);
    d.Method("helpshiftSessionEnded", &HelpshiftCallbacks::OnSessionEnded);
    d.Method("didReceiveUnreadMessagesCount", &HelpshiftCallbacks::OnUnreadMessagesCount);
    d.Method("newConversationStarted", &HelpshiftCallbacks::OnNewConversationStarted);
    d.Method("didCheckIfConversationActive", &HelpshiftCallbacks::OnConversationChecked);
}

void HelpshiftCallbacks::OnSessionBegan() {
    UserFlowStatisticsService::Instance().SetCurrentState(UserFlowState::Helpshift);
    Log("Helpshift session started.");
    // On iOS the count drops to 0 as the session begins, and `OnSessionEnded` asks for the current
    // one.
    if (Constants::IsIOS) SupportService::Instance().OnUnreadMessageCountChange(0);
}

void HelpshiftCallbacks::OnSessionEnded() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    if (const auto& scene = SceneManager::Instance().ActiveScene) scene->SetUserFlowState();
    Log("Helpshift session ended.");
    if (Constants::IsIOS) SupportService::Instance().RequestHelpshiftUnreadMessageCount();
}

void HelpshiftCallbacks::OnUnreadMessagesCount(const std::string& count) {
    Log("Helpshift received unread message count = " + count);
    int unread = 0;
    ParseNumber(count, unread);
    SupportService::Instance().OnUnreadMessageCountChange(unread);
}

void HelpshiftCallbacks::OnNewConversationStarted(const std::string& message) {
    Log("Helpshift new conversation started: " + message);
    LogManager::Compress(OnLogsCompressed);
    TessarAnalytics::HelpshiftTicketSendData();
}

void HelpshiftCallbacks::OnConversationChecked(const std::string& isActive) {
    if (isActive != "true" || SupportService::LogFileName().empty()) return;
    Log("Helpshift unsent log file will be retried.");
    LogManager::Compress(OnLogsCompressed);
}
