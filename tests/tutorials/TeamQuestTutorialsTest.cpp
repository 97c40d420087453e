#include "app/scene/SceneManager.h"
#include "game/Buttons.h"
#include "protocol/events/eventInfoMessage.pb.h"
#include "tutorials/QuestTutorialGame.h"

namespace {

constexpr int Month = 30 * 24 * 3600;

bool HasEnded() { return HomeTutorials::Current().empty(); }

class TeamQuestTutorials : public WithQuestTutorials<EpisodeGame> {
protected:
    void OpenQuestTutorial() {
        OpenButtonTutorial();
        HomeTutorials::Follow(*engine);
        ContinueToQuestTutorial();
    }
};

TEST_F(TeamQuestTutorials, LeadFromTheDisplayToAJoinedQuest) {
    OpenQuestTutorial();
    const auto tapCloseButton = [this] {
        Tap(*DialogService::Instance().PreviousDialog()->CloseButton);
        EXPECT_TRUE(DialogService::Instance().GetOpenedTopDialog<TeamQuestInfoDialog>());
    };
    EXPECT_EQ(HomeTutorials::Follow(*engine, tapCloseButton), 2);
    WaitForBackend();
    EXPECT_EQ(std::ranges::count(Board().taken, UserId(), [](const auto& slot) { return slot.userId; }), 1);
    EXPECT_FALSE(Tutorials::ShouldShowTeamQuestQuestTutorial());
    EXPECT_FALSE(Tutorials::ShouldShowTeamQuestButtonTutorial());
    ExpectNoErrors();
}

TEST_F(TeamQuestTutorials, ADoubleTapOnTheRulesDoesNotOpenAQuest) {
    OpenButtonTutorial();
    HomeTutorials::Follow(*engine);
    ASSERT_TRUE(WaitForDialog<TeamQuestTutorialDialog>());
    engine->StepSeconds(1.5f);
    const TeamQuestQuestView& quests = *DialogService::Instance().GetOpenedTopDialog<TeamQuestInfoDialog>()->QuestView;
    const Vec2 place = MiddleOf(*quests.GetEntryOfType(Type::BlueCube)->QuestDetailButton);
    engine->Tap(place);
    engine->StepSeconds(0.3f);
    engine->Tap(place);
    engine->StepSeconds(1);
    EXPECT_EQ(HomeTutorials::Current(), "Team Quest Quest Tutorial");
    EXPECT_FALSE(quests.IsAnyDetailOpen());
}

TEST_F(TeamQuestTutorials, TheButtonTutorialBringsBackADisplayThatAnOpenTaskHides) {
    tutorials = true;
    OpenHome(120);
    StoreEpisodeProgress(3, 3, 9);
    server->Order(Fault{}.For<Messages::EventInfoMessage>());
    AnnounceQuest();
    TapTask(4);
    engine->Pause(true);
    engine->Pause(false);  // asks for the events again
    WaitForTutorial("Team Quest Button Tutorial");
    EXPECT_EQ(HomeTutorials::Follow(*engine), 1);
}

TEST_F(TeamQuestTutorials, TheButtonTutorialCanBeLeftAfterTheEventsTime) {
    OpenButtonTutorial();
    PassTime(Month);
    engine->StepSeconds(2);
    EXPECT_EQ(HomeTutorials::Follow(*engine), 1);
    EXPECT_TRUE(UserPropertiesDao::Instance().HasKey("tutorial_team_quest_button"));
}

TEST_F(TeamQuestTutorials, TheButtonTutorialComesAgainAfterARebuiltSceneOrAKill) {
    OpenButtonTutorial();
    SceneManager::Instance().OpenMainScene();
    ASSERT_TRUE(engine->StepUntil(HasEnded));
    WaitForTutorial("Team Quest Button Tutorial");
    Restart();
    WaitForTutorial("Team Quest Button Tutorial");
    EXPECT_EQ(HomeTutorials::Follow(*engine), 1);
    ExpectNoErrors();
}

TEST_F(TeamQuestTutorials, ARebuiltHomeSceneTakesTouchesAndTheTutorialStaysDue) {
    OpenQuestTutorial();
    SceneManager::Instance().OpenMainScene();
    ASSERT_TRUE(engine->StepUntil([] { return HomeTutorials::Current().empty() && IsAtHome(); }));
    Tap(Display);
    ContinueToQuestTutorial();

    PassTime(Month);
    EXPECT_TRUE(engine->StepUntil(HasEnded, 5));
    EXPECT_TRUE(Tutorials::ShouldShowTeamQuestQuestTutorial());
}

TEST_F(TeamQuestTutorials, TheFirstMoviesChestComesThoughTheHeldQuestCountsItsTask) {
    OfferEveryKind(10);
    for (const Type type : {Type::Task, Type::ShootTheMovie}) {
        SCOPED_TRACE(EnumName(type));
        tutorials = false;
        OpenQuest();
        Hold(type);
        Tutorials::SetTeamQuestButtonTutorialShown();
        Tutorials::SetTeamQuestQuestTutorialShown();
        StoreEpisodeProgress(1, 4, 47);
        UserPropertiesDao::Instance().UnsetKey(Tutorials::DidShowEpisodeCompleteTutorialKey);
        WaitForBackend();
        tutorials = true;
        RestartAtHome();
        ASSERT_TRUE(WaitForDialog<TeamQuestInfoDialog>());
        Tap("CloseButton");
        BuyOnMap(5);
        WaitForTutorial("Episode Complete Tutorial");
        EXPECT_EQ(HomeTutorials::Follow(*engine), 1);
        CollectGift();
    }
}

}  // namespace
