/*
 * Runs the whole game while calls to the phone's libraries throw, and checks that it still starts,
 * logs in and survives being left and reopened. The bridge classes are wrapped in listeners that
 * report "library.method" to one shared Phone before passing the call on, and the Phone decides
 * whether that call throws. The long test first learns which calls a start and a return make, then
 * lets those of a return fail singly and the remaining ones in groups, one of each library.
 * HostedFailures does the same for clients that are set directly instead of being reached through
 * the bridge.
 */
#include "analytics/client/AndroidAnalyticsProxy.h"
#include "analytics/hosted/FirebaseService.h"
#include "analytics/local/LocalAnalyticsClient.h"
#include "app/log/LogManager.h"
#include "device/OnAndroid.h"
#include "device/billing/AndroidBillingProxy.h"
#include "device/billing/LocalStore.h"
#include "device/notifications/AndroidNotificationController.h"
#include "device/notifications/LocalNotificationScheduler.h"
#include "device/support/LocalSupportDesk.h"
#include "device/support/SupportService.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "server/InProcessServer.h"

namespace {

/// Records which calls reach the phone, in order, and lets some of them fail. The analytics thread calls too.
class Phone {
public:
    // The name is recorded before the call can fail, so `Calls` also lists calls that threw, and
    // it lists a repeated call once, at its first place. A name in `_failOnce` leaves `_failing`
    // with its first throw, so a second attempt gets through; other names go on failing until the
    // next `LetFail`.
    void Answer(const std::string& call) {
        const std::lock_guard lock(_access);
        if (std::ranges::count(_calls, call) == 0) _calls.push_back(call);
        if (!_failing.contains(call)) return;
        _failed.insert(call);
        if (_failOnce.contains(call)) _failing.erase(call);
        throw std::runtime_error("this phone can't do that");
    }
    // Begins a new period of observation: what was recorded or failed before is forgotten, so read
    // `Calls` first if it is still needed. An empty set makes the phone work again.
    void LetFail(const std::set<std::string>& calls) {
        const std::lock_guard lock(_access);
        _failing = calls;
        _failed.clear();
        _calls.clear();
    }
    /// Since the last `LetFail`.
    std::vector<std::string> Calls() {
        const std::lock_guard lock(_access);
        return _calls;
    }
    // The calls that really threw. Comparing this with the set given to `LetFail` proves that the
    // ordered failure took place and that the test did not pass for lack of a call.
    std::set<std::string> Failed() {
        const std::lock_guard lock(_access);
        return _failed;
    }

private:
    std::mutex _access;
    std::vector<std::string> _calls;
    std::set<std::string> _failing, _failed;
    /// Without these there is no consent or no device id, and so no game or no login.
    const std::set<std::string> _failOnce{"system.runOnUiThread", "system.showConsentPopup",
                                          "analytics.getAnalyticsInstance", "analytics.getDeviceId"};
};

/// Passes calls on to a class of the phone, or to its object.
class Listener final : public BridgeObject, public std::enable_shared_from_this<Listener> {
public:
    Listener(std::shared_ptr<Phone> phone, std::string name, std::shared_ptr<BridgeObject> listened)
        : _phone(std::move(phone)), _name(std::move(name)), _listened(std::move(listened)) {}

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override {
        _phone->Answer(_name + "." + method);
        const BridgeValue result = _listened->Call(method, arguments);
        // A factory may return its own object. Handing that out would let later calls go round the
        // phone, so the listener returns itself instead. This needs a listener owned by a shared
        // pointer, as `install` makes it. Other results, including other objects, pass unchanged.
        return result == BridgeValue(_listened) ? BridgeValue(shared_from_this()) : result;
    }

private:
    const std::shared_ptr<Phone> _phone;
    const std::string _name;
    const std::shared_ptr<BridgeObject> _listened;
};

class BridgeFailures : public OnAndroid {
protected:
    // Replaces the undetermined permission set by the base class, so that leaving the game sends
    // notifications and `system.send` can be counted.
    BridgeFailures() { SetPermission(NotificationAuthorization::Authorized); }

    void BeforeFirstFrame() override {
        // The base class installs `tools` and `activity` unwrapped, so it has to run before the
        // listeners are installed under the same class names.
        OnAndroid::BeforeFirstFrame();
        const auto install = [this](const char* className, const char* name, std::shared_ptr<BridgeObject> object) {
            Bridge::Install(className, std::make_shared<Listener>(phone, name, std::move(object)));
        };
        // Three classes share the name "system", so methods of the same name in them would count
        // as one call and fail together. The names used here make four libraries in all.
        install(Service::ToolsClass, "system", tools);
        install(Service::ActivityClass, "system", activity);
        install(AndroidAnalyticsProxy::FactoryClass, "analytics", std::make_shared<LocalAnalyticsClient>());
        install(AndroidBillingProxy::FactoryClass, "billing", std::make_shared<LocalStore>());
        install(AndroidNotificationController::SchedulerClass, "system",
                std::make_shared<LocalNotificationScheduler>());
        install(SupportService::LibraryClass, "support", std::make_shared<LocalSupportDesk>());
    }
    // One trip out of the game and back. The checks at its end hold after whichever call was made
    // to fail: the home screen is open, the user is logged in and no lock is still held.
    void LeaveAndReturn() {
        engine->Pause(true);
        engine->Pause(false);
        WaitForBackend();
        EXPECT_TRUE(IsAtHome());
        EXPECT_NE(UserId(), 0);
        ExpectFreeLocks();
    }

    // Shared with the listeners, which keep their own pointers to it.
    const std::shared_ptr<Phone> phone = std::make_shared<Phone>();
};

}  // namespace

/// The hosted services don't use the bridge.
class HostedFailures : public WholeGame {
protected:
    // Being marked as not returning lets it serve as the whole body of methods that have a result,
    // such as `Start`.
    [[noreturn]] static void Fail() { throw std::runtime_error("no service"); }

    class Analytics final : public HostedAnalyticsClient {
        void CheckAndFixDependencies(std::function<void(const std::string&)> onChecked) override {
            // This one check succeeds, so that the game goes on to use the client and meets the
            // methods that throw. The answer is posted instead of being given inside the call.
            Post([onChecked] { onChecked(Available); });
        }
        void GetAppInstanceId(std::function<void(const InstanceIdResult&)>) override { Fail(); }
        void SetUserId(const std::string&) override { Fail(); }
        void EnableTokenRegistrationOnInit() override { Fail(); }
        void LogEvent(const std::string&, const Parameters&) override { Fail(); }
        void ReportNonFatal(const std::string&) override { Fail(); }
    };
    class Attribution final : public AttributionClient {
        std::string Start(const std::string&) override { Fail(); }
        void SetCustomerUserId(const std::string&) override { Fail(); }
        void SetAdditionalData(const Parameters&) override { Fail(); }
        void SetSharingFilterForAllPartners() override { Fail(); }
        void SendEvent(const std::string&, const Parameters&) override { Fail(); }
    };
    void BeforeFirstFrame() override {
        HostedClients::Set(std::make_shared<Analytics>());
        HostedClients::Set(std::make_shared<Attribution>());
    }
};

TEST_F(HostedFailures, TheGameStartsLogsInAndLogsErrors) {
    StartServer();
    OpenHome(30);
    WaitForBackend();
    EXPECT_NE(UserId(), 0);
    // The clients throw on whatever is reported to them, and that exception must not reach the
    // code that merely wanted to log.
    EXPECT_NO_THROW(LogManager::LogError(LogTag::Debug, "reported"));
    EXPECT_NO_THROW(FirebaseService::LogEvent("event"));
}

TEST_F(BridgeFailures, AnyCallMayThrowAndTheGameStartsLogsInAndGoesOn) {
    StartServer();
    OpenHome();
    // Copied now, because `LetFail` empties the phone's list.
    const std::vector<std::string> callsAtStart = phone->Calls();
    LeaveAndReturn();
    std::map<std::string, std::vector<std::string>> untested;  // by library
    // Nothing has been cleared yet, so this covers the start and the first return. The part before
    // the dot is the library: "system.send" goes to "system". The two calls left out would not
    // come again in a later run, and the comparison with `Failed` could not hold for them.
    for (const std::string& call : phone->Calls())
        if (call != "system.getCultureInfoString" && call != "system.getSdkVersion")  // asked once per process
            untested[call.substr(0, call.find('.'))].push_back(call);
    EXPECT_EQ(untested.size(), 4u);

    // What is called at every return needs no start of its own, unless the start calls it too.
    phone->LetFail({});
    LeaveAndReturn();
    // `Calls` returns a copy, so the loop isn't disturbed when `LetFail` clears the phone's own
    // list inside it.
    for (const std::string& call : phone->Calls()) {
        if (call == "analytics.sendEvent") continue;  // made by another thread, at its own time
        SCOPED_TRACE(call);
        // Counted before the return, which must add exactly one such message whichever call fails.
        const size_t refreshes = server->Received<StandIn::Messages::EventInfoMessage>().size();
        phone->LetFail({call});
        LeaveAndReturn();
        EXPECT_EQ(phone->Failed(), std::set{call});
        const bool isPermissionKnown = call != "system.getNotificationPermissionStatus";
        // A name is listed at most once, so the count is 0 or 1 and can be compared with the bool.
        // When `system.send` itself fails it still counts as 1, since it is recorded before it
        // throws.
        EXPECT_EQ(std::ranges::count(phone->Calls(), "system.send"), isPermissionKnown);
        EXPECT_EQ(server->Received<StandIn::Messages::EventInfoMessage>().size(), refreshes + 1);
        // A call that the start makes too stays in the list, because its failure during a start is
        // still to be tried.
        if (std::ranges::count(callsAtStart, call) == 0) std::erase(untested[call.substr(0, call.find('.'))], call);
    }

    // The libraries don't depend on each other, so one call of each can fail in the same run.
    while (true) {
        // Takes the last remaining call of each library. With five calls left in one library and
        // two in another, there are five rounds, and the last three let a single call fail.
        std::set<std::string> failing;
        for (auto& [library, calls] : untested) {
            if (calls.empty()) continue;
            failing.insert(calls.back());
            calls.pop_back();
        }
        if (failing.empty()) break;
        SCOPED_TRACE(testing::PrintToString(failing));
        phone->LetFail(failing);
        OpenHome();
        LeaveAndReturn();
        EXPECT_EQ(phone->Failed(), failing);
    }
}
