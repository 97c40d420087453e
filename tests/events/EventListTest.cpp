/*
 * Checks how the game takes in the list of events from the server: what a damaged entry or data
 * text does to its neighbors, and which callback the request ends in. The listing tests damage the
 * reply or the calendar, open the game through OpenWithEvents and then ask the DAOs what is
 * running. The last test stands apart and follows the life gift animation and the panel it moves.
 */
#include "app/ReadLog.h"
#include "backend/FaultTable.h"
#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "event_ui/frame/GiveLifeAnimation.h"
#include "events/EventGames.h"
#include "events/EventInfoCommand.h"
#include "events/champions_league/ChampionsLeagueEventDao.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"
#include "events/marathon/MarathonDaos.h"
#include "events/team_quest/TeamQuestEventDao.h"
#include "home/MainSceneUI.h"
#include "home/panels/LifePanel.h"
#include "home/panels/Panels.h"
#include "home/panels/TopPanel.h"
#include "protocol/events/eventInfoResponseMessage.pb.h"

using EventListing = WithEvents<WholeGame>;

TEST_F(EventListing, AnUnreadableEntryIsSkippedAlone) {
    server->Order(Fault::Edit<Messages::EventInfoResponseMessage>([](auto& reply) {
                      // OpenWithEvents first starts with an empty calendar, and events(0) would be
                      // out of range in that reply.
                      if (reply.events().empty()) return;
                      *reply.add_events() = reply.events(0);
                      reply.mutable_events()->rbegin()->set_type(9);
                      // 4294967297 is 2^32 + 1, so its low 32 bits are 1, the id expected below.
                      reply.mutable_events(0)->set_id(4294967297);        // the running favor
                      reply.mutable_events(2)->set_data("{\"steps\":[");  // the running marathon
                  }).Times(Fault::Always));
    OpenWithEvents({Kind::DirectorsFavor, Kind::Marathon, Kind::TeamQuest}, 8);
    EXPECT_EQ(ReadLog("Error |").size(), 1u);
    for (int start = 0; start < 2; ++start, Restart()) {
        EXPECT_EQ(DirectorsFavorEventDao::Instance().GetActiveEntry()->Id, 1) << "ids keep their low 32 bits";
        EXPECT_EQ(MarathonEventDao::Instance().GetActiveEntry(), nullptr);
        EXPECT_EQ(MarathonEventDao::Instance().GetUpcomingEntry()->GetTotalStepCount(), 18);
        EXPECT_EQ(TeamQuestEventDao::Instance().GetActiveEntry()->EventData->TeamQuestChestModels.size(), 3u);
    }
}

TEST_F(EventListing, AnUnreadableLeagueOrQuestLeavesTheOtherInPlace) {
    for (const Kind broken : {Kind::ChampionsLeague, Kind::TeamQuest}) {
        // One text serves both the running and the next event of a kind, hence two errors in each
        // pass. It is put back at the end so that the next pass breaks one kind only.
        const std::string sound = std::exchange(server->Calendar()[broken].data, "{broken");
        OpenWithEvents({Kind::ChampionsLeague, Kind::TeamQuest}, 30);
        EXPECT_EQ(ChampionsLeagueEventDao::Instance().GetActiveEntry() == nullptr, broken == Kind::ChampionsLeague);
        EXPECT_EQ(TeamQuestEventDao::Instance().GetActiveEntry() == nullptr, broken == Kind::TeamQuest);
        EXPECT_EQ(ReadLog("Error |").size(), 2u) << "one for the running event and one for the next";
        server->Calendar()[broken].data = sound;
    }
}

TEST_F(FaultTable, EventInfo) {
    OpenOnline(3);
    std::string calls;
    // The exchange empties calls at each check, so a second callback would show as a longer string
    // and fail.
    RunFaults(
        {.make =
             [&] { return std::make_shared<EventInfoCommand>([&] { calls += "success"; }, [&] { calls += "fail"; }); },
         .check = [&](bool,
                      bool isAnswered) { EXPECT_EQ(std::exchange(calls, {}), isAnswered ? "success" : "fail"); }});
}

TEST_F(WholeGame, TheWelcomeGiftIsGivenAtOnceAndPutsTheLifePanelBack) {
    OpenHome(30);
    const Ref<LifePanel> panel = MainSceneUI::Instance().Panels->TopPanel->LifePanel;
    const auto describePanel = [&] {
        const auto* const renderer = panel->Object()->GetComponentsBelow<Sortable>().front();
        // Height, layer and order together tell whether the panel is back in its place; the height
        // is compared in whole hundredths.
        return Format("{0} {1} {2}", int(panel->Object()->Position().y * 100), renderer->LayerId(), renderer->Order());
    };
    engine->StepSeconds(1);
    const std::string atRest = describePanel();

    GiveLifeAnimation::GiveAndPlay(GiveLifeAnimation::Kind::DuckRaceOverDialog);
    // The 900 seconds are there before the engine takes another step. The tap after half a second
    // does not end the animation, the one after 2.5 seconds does.
    EXPECT_EQ(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 900);
    engine->StepSeconds(0.5f);
    TapBackdrop();  // too early
    engine->StepSeconds(2);
    ASSERT_TRUE(GiveLifeAnimation::IsPlaying());
    EXPECT_NE(describePanel(), atRest);

    TapBackdrop();
    ASSERT_TRUE(engine->StepUntil([] { return !GiveLifeAnimation::IsPlaying(); }, 2));
    engine->Step(2);
    EXPECT_EQ(describePanel(), atRest);
    ExpectFreeLocks();
}
