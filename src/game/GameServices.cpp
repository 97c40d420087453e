/*
 * Holds the startup steps of the application-wide services and runs them in table order. `Steps`
 * returns the table, and `SetUp` logs each name and runs its function inside `Attempt`, so one
 * failing service does not stop the others. The exception is the database step, which ends the
 * startup. That step also selects the current user, so steps that need the player's data belong
 * after it. The small functions above the table group calls whose order matters within a step.
 */
#include "game/GameServices.h"

#include "analytics/ab_tests/AbTestService.h"
#include "analytics/ab_tests/EarlyAbTestService.h"
#include "analytics/ab_tests/coins/CoinAbTestService.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/local/LocalAnalyticsClient.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "app/log/Attempt.h"
#include "app/platform/ConfigDataService.h"
#include "app/platform/Constants.h"
#include "app/pool/Pooling.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/FocusService.h"
#include "app/scene/SceneManager.h"
#include "app/time/TimeService.h"
#include "backend/channel/BackendService.h"
#include "backend/channel/TessarBackendService.h"
#include "board/planes/PlaneMachineScoreService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/stores/GeneralDao.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/BillingAPIService.h"
#include "device/HapticFeedbackService.h"
#include "device/billing/LocalStore.h"
#include "device/native/ATTUtils.h"
#include "device/native/ConsentUtils.h"
#include "device/notifications/NotificationService.h"
#include "device/support/SupportService.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskMigrateUtil.h"
#include "events/LiveEvents.h"
#include "events/achievements/AchievementDataService.h"
#include "events/achievements/AchievementService.h"
#include "game/PlayerAtLevel.h"
#include "home/WaitingCharacterAnimationService.h"
#include "home/teams/BadWordFilterService.h"
#include "level/LevelMoveSegmentationService.h"

/// Creates a component service on its own object; the service registers itself.
template <class T> static T& CreateComponentService(const char* objectName) {
    // The object belongs to the application scope, so the service outlives the scenes. The caller
    // gets a reference and owns nothing.
    return *ScopeManager::ApplicationScope()->CreateSceneObject(objectName)->AddComponent<T>();
}

static void SetupAnalytics() {
    LocalAnalyticsClient::InstallIfMissing();
    AnalyticsAPIService::Instance().Init();
    AnalyticsEventSender::Init();
    // The three sends sit in the callback and so wait until the common data service calls it; they
    // are not tied to the end of this step.
    AnalyticsCommonDataService::Instance().Init([] {
        ConsentUtils::TrySendConsentEvents();
        ATTUtils::TrySendATTStatusEvent();
        CoinAbTestService::Instance().TrySendAnalyticsData(true);
    });
}

static void SetupBilling() {
    // The local store must be in place before the billing service initializes on a standalone
    // build.
    if (Constants::IsStandalone) LocalStore::InstallIfMissing();
    BillingAPIService::Instance().Initialize();
}

static void SetupDatabase() {
    DatabaseHelperService::Instance().Initialize();
    // The user id is read from the database, so the database has to be initialized first.
    UserService::SetUser(GeneralDao::Instance().CurrentUserId());
    // `PlayerLevel` is 0 in a normal start and nothing is written. Otherwise the progress is
    // stored for the user chosen above, and later steps already read the made-up player.
    if (const int level = SceneManager::Instance().PlayerLevel; level > 0) MakePlayerAtLevel(level);
}

// Entered tests are set up before the fetch, the reverse of `SetupAbTests`. The step does not wait
// for the response; `GamePlayScene::Initialize` does so if it is still due.
static void SetupEarlyAbTests() {
    EarlyAbTestService::Instance().SetupEnteredAbTests();
    EarlyAbTestService::Instance().FetchAbTests();
}

// The component is created first, so that it is registered by the time the ping is sent.
static void SetupBackendService() {
    CreateComponentService<BackendService>("BackendServiceGameObject");
    TessarBackendService::Instance().Ping();
}

static void SetupAchievementSystem() {
    AchievementDataService::Instance().Initialize();
    AchievementService::Instance().Initialize();
}

static void SetupSheetData() {
    ConfigDataService::Instance().Initialize();
    PlaneMachineScoreService::Instance().Initialize();
}

// Created once under the application scope and hidden straight away, so it is ready for use in
// whichever scene is open.
static void SetupWaitingAnimation() {
    auto& waiting = CreateFromTemplate<WaitingCharacterAnimationService>(
        "UI/WaitingCharacterAnimation", ScopeManager::ApplicationScope()->ScopeObject());
    waiting.Initialize();
    waiting.Show(false, 0);
}

// Both services are told from inside the callback, so neither call happens before a token request
// is answered.
static void RegisterRemoveNotificationTokenToServices() {
    NotificationService::Instance().RequestRemoteNotificationToken([](const std::string& token) {
        SupportService::Instance().RegisterPushTokenToHelpshift(token);
        FirebaseService::Instance().EnableTokenRegistrationOnInit();
    });
}

// Entered tests are set up last here, after both fetches have been started.
static void SetupAbTests() {
    AbTestService& tests = AbTestService::Instance();
    tests.FetchAbTests();
    tests.FetchAbTestStatuses();
    tests.SetupEnteredAbTests();
}

static void SetupEvents() { LiveEvents::Instance().Initialize(); }

// Without permission to notify, both clearing calls are skipped.
static void TryClearNotifications() {
    NotificationService& notifications = NotificationService::Instance();
    if (!notifications.IsAuthorized()) return;
    notifications.ClearDeliveredNotifications();
    notifications.ClearGenericNotifications();
}

std::span<const GameServices::Step> GameServices::Steps() {
    // Static, because the returned span only points at the array. The order of the rows is the
    // order of the startup: analytics, billing and Firebase run before a user is set, everything
    // from `SetupEarlyAbTests` on runs after it. A new row goes below the steps whose services it
    // uses.
    static constexpr Step steps[] = {
        {"SetupAnalytics", SetupAnalytics},
        {"SetupBilling", SetupBilling},
        {"SetupFirebase", [] { FirebaseService::Instance().Initialize(); }},
        {.name = "SetupDatabase", .run = SetupDatabase, .isEssential = true},
        {"SetupEarlyAbTests", SetupEarlyAbTests},
        {"SetupTimeService", [] { CreateComponentService<TimeService>("TimeServiceGameObject").Initialize(); }},
        {"SetupAppsflyer", [] { AppsflyerHelper::StartAppsFlyer(); }},
        {"SetupFocusService", [] { CreateComponentService<FocusService>("FocusServiceGameObject"); }},
        {"SetupBackendService", SetupBackendService},
        {"SetupAudio", [] { CreateComponentService<AudioService>("AudioServiceGameObject").Initialize(); }},
        {"SetupHapticFeedback", [] { HapticFeedbackService::Instance().Initialize(); }},
        {"SetupPool", [] { ApplicationPoolingService::Instance().Initialize(); }},
        {"SetupAchievementSystem", SetupAchievementSystem},
        {"SetupSheetData", SetupSheetData},
        {"SetupStarTaskData", [] { StarTaskDataService::Instance().Initialize(); }},
        {"SetupWaitingAnimation", SetupWaitingAnimation},
        {"RegisterRemoveNotificationTokenToServices", RegisterRemoveNotificationTokenToServices},
        {"SetupAbTests", SetupAbTests},
        {"SetupBadWordFilter", [] { BadWordFilterService::Instance().Initialize(Constants::DeviceLanguage()); }},
        {"SetupEvents", SetupEvents},
        {"SetupSupport", [] { SupportService::Instance().Initialize(); }},
        {"SetupLevelMoveSegment", [] { LevelMoveSegmentationService::Instance().SetupLevelMoveSegmentationData(); }},
        {"TryMigrateStarTaskSystem", [] { StarTaskMigrateUtil::TryMigrate(); }},
        {"TryClearNotifications", TryClearNotifications},
    };
    return steps;
}

bool GameServices::SetUp(std::span<const Step> steps) {
    for (const Step& step : steps) {
        // Logged before the step runs, so if the program hangs or crashes the last name in the log
        // is the step responsible.
        LogManager::LogInfo(LogTag::Service, step.name);
        // `Attempt` stands first so that every step reached is run; `isEssential` matters only
        // after a failure. If `SetupAudio` fails, `SetupHapticFeedback` still follows. If
        // `SetupDatabase` fails, `SetupEarlyAbTests` and the later steps are not run.
        if (!Attempt(LogTag::Service, step.name, step.run) && step.isEssential) return false;
    }
    return true;
}
