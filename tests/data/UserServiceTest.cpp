#include "backend/profile/SetAvatarCommand.h"
#include "backend/profile/SetNicknameCommand.h"
#include "data/PlayerData.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"

using UserProfile = PlayerData;

TEST_F(UserProfile, IsSentUntilItIsConfirmed) {
    const auto waiting = [] {
        CommandList commands;
        UserService::Instance().TryAddUserPropertiesSyncCommands(commands);
        std::string text;
        for (const auto& command : commands) {
            if (const auto* nickname = dynamic_cast<const SetNicknameCommand*>(command.get()))
                text += nickname->Nickname + " ";
            if (const auto* avatar = dynamic_cast<const SetAvatarCommand*>(command.get()))
                text += std::to_string(avatar->AvatarId) + " ";
        }
        return text;
    };
    EXPECT_FALSE(UserService::Instance().HasAvatar());
    EXPECT_EQ(UserService::Instance().GetNicknameWithPlaceholder(), "You");
    EXPECT_EQ(waiting(), "");
    UserService::Instance().ChangeAvatar(3);
    UserService::Instance().ChangeNickname("Ann");
    EXPECT_EQ(waiting(), "Ann 3 ");
    Restart();
    EXPECT_EQ(waiting(), "Ann 3 ");
    UserService::Instance().NicknameSynced("An");  // the answers to earlier choices
    UserService::Instance().AvatarIdSynced(2);
    EXPECT_EQ(waiting(), "Ann 3 ");
    UserService::Instance().NicknameSynced("Ann");
    EXPECT_EQ(waiting(), "3 ");
    UserService::Instance().AvatarIdSynced(3);
    EXPECT_EQ(waiting(), "");
    EXPECT_EQ(UserService::Instance().GetNicknameWithPlaceholder(), "Ann");

    bool isDone = false;
    UserService::Instance().CheckNickname("TeamCreate", [&] { isDone = true; });
    EXPECT_TRUE(isDone);
    UserService::Instance().SetNickname("");
    UserService::Instance().CheckNickname("TeamCreate", [&] { FAIL() << "there is no nickname"; });
    EXPECT_FALSE(UserService::Instance().HasNickname());
}

TEST_F(UserProfile, IsSignedInBeforeListenersRun) {
    std::string heard;
    const auto listening = DatabaseHelperService::Instance().OnUserChanged.Subscribe([&](UserChange change) {
        heard += std::to_string(UserService::Instance().UserId()) + " " + UserService::Instance().Token() +
                 (change == UserChange::NamesSave ? " same save," : ",");
    });
    UserService::SetUser(4711, "one");
    UserService::SetUser(4711, "two");  // nobody else
    UserService::SetUser(0, "");
    UserService::SetUser(4711, "three");
    EXPECT_EQ(heard, "4711 one same save,0 ,4711 three,");
}

TEST_F(UserProfile, GoesUpALevel) {
    SetNow(2'200'000'000);  // in 2039, which needs more than 32 bits
    InventoryService::Instance().SetCurrentLevel(41);
    UserService::Instance().WinLevel();
    UserService::Instance().UpdateLastPlayedExclusiveLevel();
    EXPECT_EQ(InventoryService::Instance().CurrentLevel(), 42);
    EXPECT_EQ(UserPropertiesDao::Instance().LastLevelWonTime(), Now());
    EXPECT_EQ(UserPropertiesDao::Instance().LastPlayedExclusiveLevel(), 42);
}
