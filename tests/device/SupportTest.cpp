/*
 * Tests how the game asks for support: on a computer, where the request and the zipped logs end up
 * in local files, and on Android, where a scripted class takes the place of the library. Calls
 * from the game are kept in that class for the tests to count, and the library's answers come back
 * as messages to the proxy. Two tests follow the name of the log file, which is stored and
 * survives a restart until its upload is confirmed.
 */
#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "backend/channel/TessarBackendService.h"
#include "device/OnAndroid.h"
#include "device/support/LocalSupportDesk.h"
#include "device/support/SupportService.h"
#include "engine/util/Json.h"
#include "home/TeamScreens.h"
#include "home/panels/InfoIndicator.h"
#include "home/settings/SettingsDialog.h"
#include "server/InProcessServer.h"

namespace {

class SupportOnAndroid : public OnAndroid {
protected:
    void BeforeFirstFrame() override {
        OnAndroid::BeforeFirstFrame();
        Bridge::Install(SupportService::LibraryClass, library);
    }
    void SetUnread(const char* count) {
        PostMessage(SupportService::ProxyName, "didReceiveUnreadMessagesCount", count);
        engine->Step();
    }

    // Made with the fixture, so a test can script answers, such as a failing install, before it
    // opens the game.
    const std::shared_ptr<ScriptedClass> library = std::make_shared<ScriptedClass>();
};

using Support = WholeGame;

}  // namespace

TEST_F(Support, OnAComputerTheRequestAndTheZippedLogsGoToFiles) {
    OpenHome(7);
    Tap("SettingsPanel");
    Tap("SupportButton");
    const std::string name = SupportService::LogFileName();
    EXPECT_TRUE(name.starts_with("01-01-26_00:00:") && name.ends_with(".zip")) << name;
    const Json facts = Json::Parse(Files::Read(LocalSupportDesk::FilePath()).value_or(""))["options"]["metadata"];
    EXPECT_EQ(facts["Level"].Integer(), 7);
    EXPECT_EQ(TeamScreens::FloatingMessage(), "Your request is saved.");
    EXPECT_TRUE(facts["Log File"].Text().ends_with("/" + name));
    EXPECT_TRUE(engine->StepUntil([] { return !ReadLog("upload log file. Status: True").empty(); }, 120));
    EXPECT_GT(Files::Size(Files::PersistentFolder() + "/logs.zip"), 0);
    EXPECT_EQ(SentEvents("TicketSend").size(), 1u);

    // The name stays until the upload of that very name is confirmed.
    Restart(60);
    // Asking again keeps the pending name, and the confirmation of another file does not clear it.
    SupportService::Instance().ShowHelpshift();
    SupportService::Instance().LogFileUploaded("other.zip");
    EXPECT_EQ(SupportService::LogFileName(), name);
    SupportService::Instance().LogFileUploaded(name);
    EXPECT_EQ(SupportService::LogFileName(), "");
}

TEST_F(SupportOnAndroid, UnreadAnswersShowABadgeAndOpenTheConversation) {
    OpenHome();
    SetUnread("2");
    Tap("SettingsPanel");
    EXPECT_TRUE(WaitForDialog<SettingsDialog>()->SupportInfoIndicator->Object()->IsActive());
    Tap("SupportButton");
    EXPECT_EQ(library->Calls["showConversation"].size(), 1u);
    // Text that is no number counts as nothing unread, so the button opens the FAQ.
    SetUnread("no number");
    Tap("SupportButton");
    EXPECT_EQ(library->Calls["showFaq"].size(), 1u);

    // Compared as a difference, since requests may have been made earlier; leaving and returning
    // together add exactly one.
    const size_t requests = library->Calls["requestUnreadCount"].size();
    engine->Pause(true);
    engine->Pause(false);
    EXPECT_EQ(library->Calls["requestUnreadCount"].size(), requests + 1);
}

TEST_F(SupportOnAndroid, ThePushTokenReachesTheLibrary) {
    OpenHome();
    Send("OnTokenReceived", "");
    Send("OnTokenReceived", "token");
    engine->Step();
    // The empty token is dropped, so one call remains.
    EXPECT_EQ(library->Calls["registerPushToken"], std::vector(1, BridgeArguments{"token"}));
}

TEST_F(SupportOnAndroid, NobodyIsLoggedInBeforeThePlayerHasAnId) {
    StartServer().SetReachable(false);
    OpenAsNewPlayer();
    Send("OnTokenReceived", "token");
    SupportService::Instance().ShowHelpshift();
    EXPECT_EQ(library->Calls["showFaq"].size(), 1u);
    // Asked with contains, because indexing the map would add an empty entry.
    EXPECT_FALSE(library->Calls.contains("login"));

    const size_t requests = library->Calls["requestUnreadCount"].size();
    server->SetReachable(true);
    TessarBackendService::Instance().Ping();
    WaitForBackend();
    ASSERT_NE(UserId(), 0);
    ASSERT_EQ(library->Calls["login"].size(), 1u);
    EXPECT_EQ(library->Calls["login"][0].at(0), BridgeValue(std::to_string(UserId())));
    // The same token is registered twice: it came before the login and is handed over again after
    // it.
    EXPECT_EQ(library->Calls["registerPushToken"].size(), 2u);
    EXPECT_EQ(library->Calls["requestUnreadCount"].size(), requests + 1);
}

TEST_F(SupportOnAndroid, LogsThatWereNotConfirmedAreSentAgainWhileTheConversationIsOpen) {
    StartServer();
    OpenHome(7);
    WaitForBackend();
    SupportService::Instance().ShowHelpshift();
    // Without a pending name the wait at the end would succeed at once and prove nothing.
    ASSERT_NE(SupportService::LogFileName(), "");
    // The call itself returns nothing; the answer arrives as a message to the proxy.
    library->Answers["checkConversation"] = [](const BridgeArguments&) {
        PostMessage(SupportService::ProxyName, "didCheckIfConversationActive", "true");
        return BridgeValue();
    };
    Restart();
    EXPECT_TRUE(engine->StepUntil([] { return SupportService::LogFileName().empty(); }, 120));
}

TEST_F(SupportOnAndroid, AfterAFailedInstallTheButtonDoesNothing) {
    library->Answers["install"] = [](const BridgeArguments&) -> BridgeValue { throw std::runtime_error("bad key"); };
    OpenHome();
    Tap("SettingsPanel");
    Tap("SupportButton");
    // The one entry is install, which is recorded before its answer throws; the tap adds no other.
    EXPECT_EQ(library->Calls.size(), 1u);
    EXPECT_EQ(ReadLog("Helpshift is not installed. Error:bad key").size(), 1u);
}
