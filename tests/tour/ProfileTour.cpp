/*
 * Shows the dialogs in which a player picks a nickname, an avatar or a team badge, and checks that
 * the nickname and avatar reach UserService.
 */
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "engine/input/InputSystem.h"
#include "home/profile/AvatarView.h"
#include "home/profile/SetAvatarDialog.h"
#include "home/teams/badges/BadgeSelectDialog.h"
#include "tour/Tour.h"

TEST_F(Tour, Profile_Nickname) {
    OpenHome(21);
    UserService::Instance().CheckNickname("TeamJoin", [] {});
    // The text is fed without tapping the field first, so the dialog must already be taking input.
    // Its letters beyond ASCII must arrive in the nickname unchanged.
    InputSystem::FeedText("Gülşen");
    engine->StepSeconds(0.8f);
    Look();
    Tap("ContinueButton");
    EXPECT_EQ(UserService::Instance().Nickname(), "Gülşen");
}

TEST_F(Tour, Profile_Avatar) {
    OpenHome(35);
    UserService::Instance().CheckAvatar("LightningDuel", [] {});
    // Continuing without a choice must leave the dialog open.
    Tap("ContinueButton");
    ASSERT_TRUE(TopDialog()) << "nothing is chosen yet";
    const auto cells = TopDialog()->Object()->GetComponentsBelow<AvatarView>();
    Tap(*cells[0]->AvatarButton);
    // A second choice replaces the first and clears its mark. Ids count from one, so cell 4 gives
    // avatar 5.
    Tap(*cells[4]->AvatarButton);
    EXPECT_FALSE(cells[0]->Indicator->IsActive());
    engine->StepSeconds(3);
    Look();
    Tap("ContinueButton");
    EXPECT_EQ(UserService::Instance().AvatarId(), 5);
}

TEST_F(Tour, Profile_AvatarGrid) {
    OpenHome(35);
    OpenDialog<SetAvatarDialog>("LightningDuel", nullptr);
    engine->StepSeconds(0.5f);
    Look();
    // Here the tap itself stores the avatar, with no button to confirm it.
    Tap("Avatar5");
    EXPECT_EQ(UserService::Instance().AvatarId(), 5);
}

TEST_F(Tour, Profile_TeamBadges) {
    OpenHome(21);
    OpenDialog<BadgeSelectDialog>([](int) {});
}
