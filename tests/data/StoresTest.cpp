#include "data/PlayerData.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"

using GeneralStore = PlayerData;
using UserProperties = PlayerData;

TEST_F(GeneralStore, KeepsTheSettingsOfTheDevice) {
    const auto seconds = [] { return GeneralDao::Instance().InstallDate().ToMilliseconds() / 1000; };
    EXPECT_EQ(GeneralDao::Instance().AudioState(), 3);
    EXPECT_TRUE(GeneralDao::Instance().HapticFeedbackEnabled());
    EXPECT_FALSE(GeneralDao::PlaneTargetCrossShow());
    EXPECT_EQ(GeneralDao::Instance().ForcedUpdateVersion(), "0.0.0");
    EXPECT_NEAR(double(seconds()), double(Noon), 2);

    GeneralDao& general = GeneralDao::Instance();
    general.SetAudioState(1);
    general.SetHapticFeedbackEnabled(false);
    for (const int step : {1, 2}) general.SetRetention(step);
    general.SetForcedUpdateVersion("1.2.3");
    for (const int time : {100, 200}) general.SetLastNotificationSetTime("InboxLifeReminder", time);
    const size_t rows = general.GetAllEntries().size();
    SetNow(Noon + 86400);
    Restart();
    UserService::SetUser(4711);

    GeneralDao& later = GeneralDao::Instance();
    EXPECT_EQ(later.AudioState(), 1);
    EXPECT_FALSE(later.HapticFeedbackEnabled());
    EXPECT_TRUE(later.NotificationsEnabled());
    EXPECT_EQ(later.Retention(), 2);
    EXPECT_EQ(later.ForcedUpdateVersion(), "1.2.3");
    EXPECT_EQ(later.GetLastNotificationSetTime("InboxLifeReminder"), 200);
    EXPECT_NEAR(double(seconds()), double(Noon), 2);
    EXPECT_EQ(later.GetAllEntries().size(), rows);  // one for each key
}

TEST_F(UserProperties, TellUnsetFromZero) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    struct Case {
        const char* value;
        bool isSet;
        int number;
    };
    for (const auto& [value, isSet, number] : {Case{nullptr, false, 7},
                                               {"0", true, 0},
                                               {"unset", false, 7},
                                               {"12", true, 12},
                                               {"3000000000", true, 7},
                                               {"word", true, 7}}) {
        if (value) properties.SetKey("tutorial_move", value);
        EXPECT_EQ(properties.HasKey("tutorial_move"), isSet) << value;
        EXPECT_EQ(properties.GetKey("tutorial_move", 7), number) << value;
        EXPECT_EQ(properties.GetSetTutorialKeys().size(), size_t(isSet));
    }
    EXPECT_EQ(properties.GetFirstPartyBlockTime("tutorial_move"), 0);
    properties.UnsetKey("tutorial_move");
    properties.IncreaseKey("tutorial_move");
    EXPECT_EQ(properties.GetKey("tutorial_move", 0), 1);
    EXPECT_EQ(properties.GetAllEntries().size(), 1u);
}

TEST_F(UserProperties, ReadABadNumberAsUnset) {
    UserPropertiesDao& properties = UserPropertiesDao::Instance();
    for (const char* value : {"word", "", "unset", "99999999999999999999"}) {
        for (const char* key : {"team_id", "sync_id", "avatar_id"}) properties.SetKey(key, value);
        EXPECT_EQ(properties.TeamId(), 0) << value;
        EXPECT_EQ(properties.SyncId(), 0) << value;
        EXPECT_EQ(properties.AvatarId(), 0) << value;
    }
    properties.SetKey("avatar_id", "40000");  // fits the type of the others
    EXPECT_EQ(properties.AvatarId(), 0);
    EXPECT_EQ(ReadLog("No usable number is stored under").size(), 10u);
}

TEST_F(UserProperties, KnowThePlayer) {
    const std::string device = UserPropertiesDao::Instance().DeviceId();
    EXPECT_EQ(device.size(), 22u);
    EXPECT_EQ(UserPropertiesDao::Instance().TeamId(), 0);
    UserPropertiesDao::Instance().SetTeamId(3'000'000'000);
    UserPropertiesDao::Instance().SetCurrentEpisodeActions(int64_t(1) << 40);
    Restart();
    EXPECT_EQ(UserPropertiesDao::Instance().DeviceId(), device);
    EXPECT_EQ(UserPropertiesDao::Instance().TeamId(), 3'000'000'000);
    EXPECT_EQ(InventoryService::Instance().CurrentEpisodeActions(), int64_t(1) << 40);
}

TEST_F(UserProperties, KeepTheTokenOutOfAllFiles) {
    const std::string secret = "seventeen-secrets";
    UserPropertiesDao::Instance().SetKey("user_token", secret);  // where an older version of the game had it
    EXPECT_EQ(UserPropertiesDao::Instance().Token(), secret);
    EXPECT_FALSE(UserPropertiesDao::Instance().HasKey("user_token"));
    UserService::SetUser(4711, secret + "-too");
    Restart();
    EXPECT_EQ(UserService::Instance().Token(), secret + "-too");
    Quit();
    LogManager::Flush();
    for (const std::string& name : Files::List(Files::PersistentFolder()))
        EXPECT_EQ(Files::Read(Files::PersistentFolder() + "/" + name).value_or("").find(secret), std::string::npos)
            << name;
    EXPECT_EQ(ReadLog(secret), std::vector<std::string>());
    Start();
    UserService::Instance().SetUser(4711, "");
    EXPECT_EQ(UserService::Instance().Token(), "");
}
