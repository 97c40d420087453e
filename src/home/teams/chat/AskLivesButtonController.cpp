#include "home/teams/chat/AskLivesButtonController.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/log/LogManager.h"
#include "app/time/TimeService.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/socket/TessarSocketService.h"
#include "data/inbox/InboxService.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationService.h"
#include "home/FloatingMessage.h"
#include "home/teams/page/SocialPageButtonIndicatorController.h"

REGISTER_COMPONENT(AskLivesButtonController);

static constexpr int64_t LifeAskInitialWaitTime = 14399;  // seconds; assumed until the server answers
static constexpr int64_t LongestWait = 4 * 3600 + 1;      // the server's four hours, rounded up
static constexpr const char* WaitMessage = "You have to wait to request lives again.";
static constexpr const char* ClockDelayKey = "life_request_clock_delay";

/// Converts the server's time to that of this device, whose clock may be behind. A wait that is too long shows by how
/// much. That is stored, or each new connection would start the full wait again.
static int64_t ToDeviceTime(int64_t serverTime) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    const int64_t latest = TimeService::Instance().CurrentTimeInSeconds() + LongestWait;
    const int64_t time = serverTime - properties.GetKey(ClockDelayKey, 0);
    if (time <= latest) return time;
    properties.SetKey(ClockDelayKey, std::to_string(serverTime - latest));
    return latest;
}

void AskLivesButtonController::Describe(Description<AskLivesButtonController>& d) {
    FIELDS(EnabledButton, WaitingButton, AskLivesRemainingTimeText);
}

void AskLivesButtonController::Initialize(std::function<void(const std::string&)> onLifeRequestSentSuccessfully) {
    _onLifeRequestSentSuccessfully = std::move(onLifeRequestSentSuccessfully);
    EnabledButton->AssignAction([this] { AskLives(); });
    WaitingButton->AssignAction([this] { ShowMessage(WaitMessage); });
}

void AskLivesButtonController::SetNextLifeRequestedTime(int64_t unixMilliseconds) {
    _nextLifeRequestTimeInSeconds = ToDeviceTime(unixMilliseconds / 1000);
    ++_serverTimeCount;
    UpdateCountdown();
    NotificationService& notifications = NotificationService::Instance();
    notifications.ClearScheduledNotificationsByCategory("AskLife");
    const int64_t remaining = _nextLifeRequestTimeInSeconds - TimeService::Instance().CurrentTimeInSeconds();
    if (remaining > 0) notifications.SetAskLifeAvailableNotification(remaining);
}

void AskLivesButtonController::UpdateCountdown() {
    TimeService& time = TimeService::Instance();
    const int64_t remaining = _nextLifeRequestTimeInSeconds - time.CurrentTimeInSeconds();
    const bool mayAsk = remaining < 1;
    EnabledButton->Object()->SetActive(mayAsk);
    WaitingButton->Object()->SetActive(!mayAsk);
    SocialPageButtonIndicatorController::Instance().SetAskLivesAvailable(mayAsk);
    if (mayAsk) return Stop();
    AskLivesRemainingTimeText->SetText(TimeUtils::ToShortTimeFormat(remaining));
    _secondPassed = time.OnSecondPass.Subscribe(WhileAlive([this] { UpdateCountdown(); }));
}

void AskLivesButtonController::AskLives() {
    if (InboxService::Instance().GetCount() > InboxService::LifeAskLimit)
        return ShowMessage(Format("You already have more than {0} lives.", InboxService::LifeAskLimit));

    const auto onSuccess = WhileAlive([this](const std::string& json, int64_t nextTime) {
        UserPropertiesDao::Instance().UnsetKey(ClockDelayKey);  // the full wait shows it anew
        SetNextLifeRequestedTime(nextTime);
        _onLifeRequestSentSuccessfully(json);
    });
    const auto onFailure = WhileAlive([this, countBefore = _serverTimeCount](int status, int64_t nextTime) {
        // While the chat is hidden or reconnecting, its next status sets the time. A status that has arrived since the
        // request knows better than a time-out: only the reply may have been lost.
        const bool isOutdated = nextTime == 0 && _serverTimeCount != countBefore;
        if (Object()->IsActiveInHierarchy() && !isOutdated) {
            // The button was enabled too early, so a stored delay is outdated: the clock has been put right.
            if (nextTime > 0) UserPropertiesDao::Instance().UnsetKey(ClockDelayKey);
            SetNextLifeRequestedTime(nextTime);
            // On a device whose clock is ahead of the server's, the button offers the next request too early.
            if (nextTime > 0 && EnabledButton->Object()->IsActive()) ShowMessage(WaitMessage);
        }
        LogManager::LogError(
            LogTag::Social,
            Format("Ask lives failed with response code: {0}! Updating ask lives button with received time: {1}.",
                   status, nextTime));
    });
    TessarSocketService::Instance().SendLifeRequest(onSuccess, onFailure);
    SocialAnalyticsService::Instance().SendLifeAskData();
    _nextLifeRequestTimeInSeconds = TimeService::Instance().CurrentTimeInSeconds() + LifeAskInitialWaitTime;
    UpdateCountdown();
}

void AskLivesButtonController::ShowMessage(const std::string& message) const {
    ShowFloatingMessage(message, {0, Object()->Position().y + 1.25f, 0});
}
