#include "analytics/SentEvents.h"
#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "engine/text/Text.h"
#include "event_ui/directors_favor/DirectorsFavorEventDisplay.h"
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"
#include "event_ui/duck_race/dialogs/DuckRaceJoinDialog.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "event_ui/lightning_duel/level/LightningDuelGamePlayProgressAnimation.h"
#include "events/DuelGame.h"
#include "events/EventGames.h"
#include "events/QuestGame.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/marathon/MarathonEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "home/MainSceneStateService.h"
#include "home/rewards/HomeCoinCollectAnimation.h"
#include "items/collect/MarathonGamePlayCollectAnimation.h"
#include "level/dialogs/LevelRetryDialog.h"
#include "level/dialogs/quit/LevelQuitDialog.h"

using EventsTogether = WithDuel<WholeGame>;
using EventAnnouncements = WithEvents<WholeGame>;

TEST_F(EventsTogether, OneWinMovesThemAllAndTheyShowInTurn) {
    // Takes every gift and closes every dialog until nothing has happened for two seconds.
    const auto settle = [this] {
        for (int quiet = 0, turn = 0; quiet < 10 && turn < 300; ++turn) {
            const bool isBusy = TopDialog() || MainSceneStateService::Instance().PageLock.IsLocked();
            if (Shown<DuckRaceJoinDialog>())
                Tap("Body/PlayButton");
            else if (TopDialog())
                TopDialog()->Close();
            else if (isBusy)
                engine->Tap({0, 4});
            quiet = isBusy ? 0 : quiet + 1;
            for (int i = 0; i < 2; ++i) engine->StepUneven(0.1f);
        }
    };
    Announce();
    Join();
    using enum StandIn::EventKind;
    server->Calendar().ListOnly({LightningDuel, TrophyTournament, Marathon, DirectorsFavor, DuckRace});
    DuckRaceEventService::Instance().SetTutorialShown(true);
    Restart();
    WaitForBackend();
    settle();
    ASSERT_TRUE(DuckRaceEventService::Instance().IsPlaying());

    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    UseMagnet();
    engine->StepSeconds(3);
    LeaveMoves(13);  // enough for the marathon's first step
    Win();
    const auto skipToFavor = [this] {
        if (!TopDialog()) TapBackdrop();
        return ScopeManager::LevelSessionScope()->ScopeObject()->GetComponentBelow<DirectorsFavorEventDisplay>();
    };
    ASSERT_TRUE(engine->StepUntil(skipToFavor));
    const size_t earlier = ReadLog("Running flow task").size();
    Tap("ContinueButton");
    ASSERT_TRUE(WaitForHome());
    settle();

    std::string order;
    const std::vector<std::string> tasks = ReadLog("Running flow task");
    for (size_t i = earlier; i < tasks.size(); ++i)
        for (const std::string name :
             {"MarathonProgress", "TrophyTournamentProgress", "LightningDuelProgress", "DuckRaceProgress"})
            if (tasks[i].find(name) != std::string::npos) order += name + " ";
    EXPECT_EQ(order, "MarathonProgress TrophyTournamentProgress LightningDuelProgress DuckRaceProgress ");
    EXPECT_EQ(DirectorsFavorEventService::Instance().State(), 0);
    EXPECT_GE(MarathonEventService::Instance().LastStep(), 1);
    EXPECT_TRUE(TrophyTournamentEventService::Instance().IsJoined());
    EXPECT_FALSE(GiveLifeAnimation::IsPlaying());
    ExpectFreeLocks();
    ExpectNoErrors();
}

/// Players tap the Level button, whose lower half shows below the frame, to close an announcement and go on.
TEST_F(EventAnnouncements, CloseByATapJustBelowTheirFrame) {
    using enum StandIn::EventKind;
    OpenWithEvents({LightningDuel, TrophyTournament, Marathon, DirectorsFavor, DuckRace}, 45);
    UserService::Instance().ChangeNickname("Ann");  // or a dialog asks for one
    MainTutorialService::SetLightningDuelTutorialShown();
    for (int i = 0; i < 5; ++i) {
        ASSERT_TRUE(engine->StepUntil([] { return TopDialog() != nullptr; }));
        const Ref<DialogBase> dialog = TopDialog();
        SCOPED_TRACE(dialog->Name());
        engine->StepSeconds(1);
        const float edge = dialog->Object()->Find("Body/Frame")->GetComponent<SpriteRenderer>()->Bounds().min.y;
        engine->Tap({0, edge + 0.1f});
        EXPECT_TRUE(dialog);
        engine->Tap({0, edge - 0.3f});
        EXPECT_FALSE(dialog);
    }
}

TEST_F(EventsTogether, ALevelGivenUpDuringTheFaceOffOffersARetry) {
    Announce();
    Join();
    server->Calendar().ListOnly({StandIn::EventKind::LightningDuel, StandIn::EventKind::DirectorsFavor});
    Restart();
    WaitForBackend();
    ASSERT_TRUE(WaitForDialog<DirectorsFavorInfoDialog>());
    Tap("CloseButton");
    DirectorsFavorEventDao::Instance().SetEventState(DirectorsFavorEventDao::Instance().GetActiveEntry()->Id, 2);
    Tap("PlayButton/Button");
    const auto faceOff = [] {
        const ServiceScope* const session = ScopeManager::LevelSessionScope();
        return session ? session->ScopeObject()->Find("LightningDuelLevelStart") : nullptr;
    };
    ASSERT_TRUE(engine->StepUntil(faceOff));
    engine->StepSeconds(0.5f);
    engine->PressBack();
    engine->StepSeconds(0.55f);
    ASSERT_TRUE(faceOff() && Shown<LevelQuitDialog>());
    Tap(*Shown<LevelQuitDialog>()->QuitButton);
    ASSERT_TRUE(engine->StepUntil([&] { return !faceOff(); }));
    ASSERT_TRUE(Shown<LevelQuitDialog>()) << "the character still reacts";
    TapBackdrop();
    engine->StepSeconds(1);
    ASSERT_TRUE(Shown<LevelRetryDialog>());
    Tap("RetryButton");
    engine->StepSeconds(2);
    ExpectFreeLocks();
}

TEST_F(EventsTogether, TheNextOfferWaitsUntilADuelsCoinsHaveLanded) {
    Announce();
    Join();
    server->Calendar().ListOnly({StandIn::EventKind::LightningDuel, StandIn::EventKind::DuckRace});
    const auto duel = LightningDuelMetaDao::Instance().GetLatestJoinedEntry();
    duel->Progress = 999;
    LightningDuelMetaDao::Instance().UpdateEntity(duel);
    Restart(2 * StandIn::Hour);
    ASSERT_TRUE(WaitForDialog<LightningDuelResultDialog>());
    Tap("ClaimButton");
    bool areCoinsSeen = false;
    ASSERT_TRUE(engine->StepUntil([&] {
        const SceneObject& home = *ScopeManager::MainSceneScope()->ScopeObject();
        const bool areCoinsFlying = home.GetComponentBelow<HomeCoinCollectAnimation>(Inactive::Include) != nullptr;
        areCoinsSeen |= areCoinsFlying;
        EXPECT_FALSE(TopDialog() && areCoinsFlying);
        return TopDialog() || HasFailure();
    }));
    EXPECT_TRUE(areCoinsSeen);
}

using DuelAndQuest = WithQuest<WithDuel<WholeGame>>;

TEST_F(DuelAndQuest, ALevelIsReportedWithItsEventsInAFixedOrder) {
    Announce();
    Join();
    AnnounceQuest();
    Hold(Type::Rocket);
    Tap("PlayButton/Button");
    ASSERT_TRUE(WaitForLevel());
    Restart();
    const Json report = SentEvents("LevelEnd").back().data;
    std::string keys;
    for (const auto& [key, value] : report.Members()) keys += key + " ";
    EXPECT_NE(keys.find("level_rewards duck_race_event_id directors_favor darovavodorur_cube_collected entry_fee "
                        "coins_collected team_quest_card_data lightning_duel_score level_move_segment_offset "),
              std::string::npos)
        << keys;
}

TEST_F(EventsTogether, TheCountersOfTheOuterColumnsStayOnTheScreen) {
    OpenLevel(60);  // nine columns
    const float edge = CameraService::Instance().ScreenWidth / 2;
    SceneObject* const container = Level::Instance().Grid->Container.Get();
    const auto expectOnScreen = [&](const Text& text) {
        EXPECT_LE(text.Object()->Position().x + text.RenderedBounds().max.x, edge);
        EXPECT_GE(text.Object()->Position().x + text.RenderedBounds().min.x, -edge);
    };
    for (const float x : {-4.0f, 4.0f}) {
        SCOPED_TRACE(x);
        auto* const cubes = Instantiate(ResourcesService::Instance().GetTemplate<MarathonGamePlayCollectAnimation>(
                                            "UI/Marathon/MarathonGamePlayCollectAnimation"),
                                        container);
        auto* const magnets =
            Instantiate(ResourcesService::Instance().GetTemplate<LightningDuelGamePlayProgressAnimation>(
                            LightningDuelGamePlayProgressAnimation::TemplatePath),
                        container);
        cubes->Initialize(Vec3(x, 0, 0), 0, 12);
        magnets->Initialize(1, Vec2(x, 0), 0);
        magnets->IncreaseProgress(28);
        engine->StepSeconds(0.5f);
        expectOnScreen(*cubes->Amount);
        expectOnScreen(*magnets->ProgressText->Object()->GetComponent<Text>());
    }
}
