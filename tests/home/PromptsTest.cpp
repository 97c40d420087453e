#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "app/dialog/DialogService.h"
#include "device/OnAndroid.h"
#include "device/notifications/NotificationService.h"
#include "engine/input/InputField.h"
#include "engine/platform/Device.h"
#include "event_ui/team_quest/TeamQuestSmallDialogs.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"
#include "home/prompts/NotificationAllowPopupFlowTask.h"
#include "home/prompts/PreNotificationDialog.h"
#include "home/prompts/PreReviewDialog.h"
#include "home/prompts/ReviewPopupFlowTask.h"
#include "home/prompts/ReviewUtils.h"
#include "home/shop/PurchaseClaimAnimation.h"
#include "tutorials/booster/BoosterIntroductionTutorial.h"
#include "tutorials/framework/TutorialService.h"

using Prompts = OnAndroid;

TEST_F(Prompts, AreDueAfterTheirLevels) {
    OpenHome();
    std::vector<int> review, notification;
    for (int level = 1; level < 500; ++level) {
        if (ReviewUtils::ShouldShowRateUsDialog(level)) review.push_back(level);
        if (NotificationService::Instance().ShouldShowPreNotificationDialog(level)) notification.push_back(level);
    }
    EXPECT_EQ(review, (std::vector{23, 52, 91, 191, 299, 399, 499}));
    EXPECT_EQ(notification, (std::vector{19, 62, 96, 149, 249, 349, 449}));

    Device::Set({.network = Reachability::None});
    EXPECT_FALSE(ReviewUtils::ShouldShowRateUsDialog(23));
    SetPermission(NotificationAuthorization::Authorized);
    EXPECT_FALSE(NotificationService::Instance().ShouldShowPreNotificationDialog(19));
}

TEST_F(Prompts, AcceptingTheReviewAfterAWinOpensTheStoreAndEndsThePrompt) {
    const auto operation = std::make_shared<ScriptedClass>();
    operation->Returns("isDone", true);
    operation->Returns("getError", int64_t(0));
    operation->Returns("getResult", "ticket");
    review->Returns("requestReviewFlow", operation);
    review->Returns("launchReviewFlow", operation);
    OpenLevel(23);
    WinAndLeave();
    ASSERT_TRUE(WaitForDialog<PreReviewDialog>(2)) << "it opens once the star and the coins have landed";
    Tap("ConfirmButton");
    engine->StepSeconds(1);
    EXPECT_EQ(review->Calls["launchReviewFlow"], std::vector(1, BridgeArguments{"ticket"}));
    EXPECT_FALSE(ReviewUtils::ShouldShowRateUsDialog(52));
    ExpectFreeLocks();

    operation->Returns("getError", int64_t(2));
    NativeCallService::Instance().ShowNativeReviewPopup();
    engine->Step(2);
    EXPECT_EQ(ReadLog("review flow request! Error: 2").size(), 1u);
    EXPECT_EQ(review->Calls["launchReviewFlow"].size(), 1u);
}

TEST_F(Prompts, DecliningKeepsThemDueAndTheReviewComesFirst) {
    OpenHome();
    std::make_shared<ReviewPopupFlowTask>()->Register();
    std::make_shared<NotificationAllowPopupFlowTask>()->Register();
    ASSERT_TRUE(WaitForDialog<PreReviewDialog>());
    Tap("QuitButton");
    ASSERT_TRUE(WaitForDialog<PreReviewFeedbackDialog>());
    Shown<PreReviewFeedbackDialog>()->FeedbackText->SetText("  Too <b>hard</b>");
    Tap("ConfirmButton");
    EXPECT_EQ(SentEvents("RateUsComment").at(0).data["rate_us_comment"].Text(), "Too hard");
    ASSERT_TRUE(WaitForDialog<PreNotificationDialog>());
    Tap("DenyButton");
    engine->StepSeconds(1);
    EXPECT_TRUE(ReviewUtils::ShouldShowRateUsDialog(52));
    EXPECT_TRUE(NotificationService::Instance().ShouldShowPreNotificationDialog(62));
    for (const char* event : {"RateUsPopup", "NotificationPopup"})
        EXPECT_TRUE(SentSummaries(event).at(0).ends_with(" 0 - -")) << event;
    ExpectFreeLocks();
    ExpectNoErrors();
}

TEST_F(Prompts, LeaveTheOtherPagesFreeWhenADialogHasLedThere) {
    OpenHome(60);
    OpenDialog<TeamQuestJoinTeamDialog>();
    std::make_shared<ReviewPopupFlowTask>()->Register();
    Tap("FindTeamButton");
    for (const char* page : {"LeaderboardButton", "MoviesButton", "EpisodesButton"}) Tap(page);
    ASSERT_TRUE(WaitForDialog<PreReviewDialog>());
}

TEST_F(Prompts, WaitUntilANewBoosterHasLanded) {
    OpenHome(14);
    TutorialService::StartTutorial<BoosterTutorialDialog, BoosterIntroductionTutorial>(InventoryType::Dice);
    std::make_shared<ReviewPopupFlowTask>()->Register();
    engine->StepSeconds(1);
    Tap("ClaimButton");
    ASSERT_TRUE(WaitForDialog<PreReviewDialog>());
    EXPECT_FALSE(ScopeManager::MainSceneScope()->ScopeObject()->GetComponentBelow<PurchaseClaimAnimation>());
    ExpectFreeLocks();
}

TEST_F(Prompts, NothingBehindANewBoosterAnswersUntilItHasLanded) {
    OpenHome(14);
    const Vec2 play = MainSceneUI::Instance().Panels->PlayButtonPosition().XY();
    TutorialService::StartTutorial<BoosterTutorialDialog, BoosterIntroductionTutorial>(InventoryType::Dice);
    engine->StepSeconds(1);
    Tap("ClaimButton");
    int taps = 0;
    while (ScopeManager::MainSceneScope()->ScopeObject()->GetComponentBelow<PurchaseClaimAnimation>()) {
        engine->StepSeconds(0.3f);
        engine->Tap(play);
        ++taps;
        ASSERT_TRUE(IsAtHome()) << "tap " << taps;
    }
    EXPECT_GT(taps, 5);
    ExpectFreeLocks();
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
}

TEST_F(Prompts, AllowingNotificationsAfterAWinAsksTheSystemOnce) {
    OpenLevel(19);
    WinAndLeave();
    ASSERT_TRUE(WaitForDialog<PreNotificationDialog>());
    Tap("AllowButton");
    EXPECT_EQ(tools->Calls["showNotificationPermissionRequest"].size(), 1u);
    EXPECT_FALSE(NotificationService::Instance().ShouldShowPreNotificationDialog(62));
}
