#include "device/notifications/NotificationService.h"

#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/time/TimeService.h"
#include "board/loading/LevelDataService.h"
#include "data/inbox/InboxService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/rewards/DailyBonusService.h"
#include "data/stores/GeneralDao.h"
#include "data/stores/UserPropertiesDao.h"
#include "device/notifications/NotificationTemplates.h"
#include "home/prompts/PreNotificationDialog.h"

using namespace NotificationTemplates;

NotificationService::NotificationService(std::unique_ptr<NotificationController> controller)
    : _notificationController(std::move(controller)),
      _areNotificationsAllowed(GeneralDao::Instance().NotificationsEnabled()) {}

bool NotificationService::IsAuthorized() const {
    return NativeCallService::Instance().GetNotificationAuthorizationState() == NotificationAuthorization::Authorized;
}

void NotificationService::AllowNotifications(bool state) {
    GeneralDao::Instance().SetNotificationsEnabled(state);
    _areNotificationsAllowed = state;
    if (!state) _notificationController->ClearAllScheduledNotifications();
}

bool NotificationService::ShouldShowPreNotificationDialog(int levelNo) const {
    const bool isEligible = levelNo == 19 || levelNo == 62 || levelNo == 96 || (levelNo > 100 && levelNo % 100 == 49);
    return isEligible && !UserPropertiesDao::Instance().HasKey(AllowedFromPopupKey);
}

void NotificationService::ShowPreNotificationDialog() { OpenDialog<PreNotificationDialog>(); }

void NotificationService::ClearScheduledNotificationsByCategory(std::string_view category) {
    _notificationController->ClearScheduledNotificationsByCategory(category);
}

void NotificationService::ClearGenericNotifications() {
    for (const auto category : {Category::Life, Category::Day, Category::DuckRaceProgress, Category::DailyBonus})
        ClearScheduledNotificationsByCategory(category);
}

void NotificationService::SetGenericNotifications() {
    SetLifeNotifications();
    SetDayNotifications();
    SetDuckRaceProgressNotification();
    SetDailyBonusNotification();
}

void NotificationService::SetLifeNotifications() {
    if (!HasLevelsLeft("Life notifications")) return;
    const LifeService& lives = LifeService::Instance();
    if (const int unlimited = lives.UnlimitedLivesRemainingTimeInSeconds(); unlimited > 0)
        return SetBeforeEnd(unlimited, 2 * OneHourInSeconds, UnlimitedLivesReminderNotification);

    const int missing = LifeService::MaxLifeAmount - lives.CurrentLifeAmount();
    if (missing > 1) SetIn(lives.RemainingTimeToNextLifeInSeconds(), LifeRestoredNotification);
    if (missing > 0) SetIn(lives.RemainingTimeToFullLifeInSeconds(), FullLifeNotification);
    if (lives.CurrentLifeAmount() == 0 && InboxService::Instance().GetCount() > 0) SetInboxLifeReminder();
}

/// At most once a day. Until it has appeared, setting it again only moves it.
void NotificationService::SetInboxLifeReminder() {
    constexpr int Delay = 60;
    const std::string key(InboxLifeReminderNotification.Identifier);
    const int64_t now = TimeService::Instance().CurrentTimeInSeconds();
    const int64_t sinceLast = now - GeneralDao::Instance().GetLastNotificationSetTime(key);
    if (sinceLast > Delay && sinceLast < OneDayInSeconds) return;
    SetIn(Delay, InboxLifeReminderNotification);
    GeneralDao::Instance().SetLastNotificationSetTime(key, int(now));
}

void NotificationService::SetDayNotifications() {
    if (!HasLevelsLeft("Day notifications")) return;
    const bool isLowLevel = InventoryService::Instance().CurrentLevel() < 200;
    SetIn(OneDayInSeconds, Day1Notification);
    SetIn(2 * OneDayInSeconds, Day2Notification);
    SetIn(14 * OneDayInSeconds, Day14Notification);
    SetIn(28 * OneDayInSeconds, Day28Notification);
    SetIn(3 * OneDayInSeconds, isLowLevel ? Day3LowLevelNotification : Day3Notification);
    SetIn(7 * OneDayInSeconds, isLowLevel ? Day7LowLevelNotification : Day7Notification);
}

void NotificationService::SetDailyBonusNotification() {
    constexpr int ReminderTime = 19 * OneHourInSeconds;
    const DailyBonusService& bonus = DailyBonusService::Instance();
    if (!bonus.IsLevelAvailable()) return;
    const DateTime now = DateTime::FromMilliseconds(Time::ToLocal(Time::ReadUtc()));
    const int untilToday = ReminderTime - (now.hour * OneHourInSeconds + now.minute * 60);
    const bool isToday = untilToday > 0 && bonus.IsDailyBonusAvailable();
    SetIn(isToday ? untilToday : untilToday + OneDayInSeconds, DailyBonusReminderNotification);
}

void NotificationService::SetAskLifeAvailableNotification(int64_t remainingTime) {
    SetIn(remainingTime, AskLifeAvailableNotification);
}

bool NotificationService::HasLevelsLeft(const char* what) {
    if (!LevelDataService::IsReachedLastLevel()) return true;
    LogManager::LogInfo(LogTag::Notification, Format("There are no available default levels, will not set {0}.", what));
    return false;
}

void NotificationService::SetIn(int64_t seconds, const NotificationData& data) {
    _notificationController->TrySetNotification(seconds, data);
}

void NotificationService::SetAt(int64_t time, const NotificationData& data) {
    SetIn(time - TimeService::Instance().CurrentTimeInSeconds(), data);
}

void NotificationService::SetBeforeEnd(int64_t remainingTime, int64_t lead, const NotificationData& data) {
    if (remainingTime <= lead) return;
    const int64_t expiry = lead > 0 ? remainingTime : NotificationController::Never;
    _notificationController->TrySetNotification(remainingTime - lead, data, expiry);
}
