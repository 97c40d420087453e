#include "protocol/core/createTeamMessage.pb.h"
#include "protocol/core/loginResponseMessage.pb.h"
#include "protocol/core/request.pb.h"
#include "protocol/core/response.pb.h"
#include "protocol/core/setAvatarMessage.pb.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "protocol/core/syncInventoryMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoMessage.pb.h"
#include "protocol/events/getChampionsLeagueInfoResponseMessage.pb.h"
#include "protocol/events/joinChampionsLeagueResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestResponseMessage.pb.h"
#include "protocol/events/syncChampionsLeagueProgressMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTrophyTournamentProgressMessage.pb.h"
#include "protocol/events/trophyTournamentInfoMessage.pb.h"
#include "protocol/events/trophyTournamentInfoResponseMessage.pb.h"
#include "server/core/Server.h"
#include "server/features/TeamRules.h"

using namespace Tessar::Protobuf::Messages;

/// The server alone, with requests that the game would not make.
class StandInServer : public testing::Test {
protected:
    StandInServer() { *user.mutable_user() = Reply<LoginResponseMessage>(Post({{LOGIN_MSG, ""}})).user(); }

    std::unique_ptr<StandIn::Server> MakeServer() {
        return std::make_unique<StandIn::Server>(StandIn::Server::Options{.clock = [this] { return now * 1000; }});
    }
    Response Post(const std::vector<std::pair<MessageTypes, std::string>>& commands) {
        Request request = user;
        request.set_deviceid("phone");
        for (const auto& [type, data] : commands) {
            request.add_messages()->set_type(type);
            request.mutable_messages()->rbegin()->set_data(data);
        }
        return Protocol::Decode<Response>(server->Answer({"POST", "/app/command", Protocol::Encode(request)}).body)
            .value();
    }
    template <class M> static M Reply(const Response& response) {
        return Protocol::Decode<M>(response.messages().at(0).data()).value();
    }

    int64_t now = 1'800'000'000;
    std::unique_ptr<StandIn::Server> server = MakeServer();
    Request user;
};

TEST_F(StandInServer, AppliesNothingOfARequestThatItCannotRead) {
    SetAvatarMessage avatar;
    avatar.set_avatarid(3);
    const Response response = Post({{SET_AVATAR_MSG, Protocol::Encode(avatar)}, {PING_MSG, StandIn::Fault::Garbage()}});
    EXPECT_EQ(response.resultcode(), RESULT_FAIL_PARSE_ERROR);
    EXPECT_EQ(server->ProfileOf(user.user().userid()).avatarId, 0);
}

TEST_F(StandInServer, AgesUnlimitedItemsAcrossItsOwnRestart) {
    SyncInventoryMessage sync;
    sync.mutable_inventory()->set_level(9);
    sync.mutable_inventory()->set_unlimitedlife(600);
    sync.mutable_inventory()->set_unlimitedprelevel2(60);
    Post({{SYNC_INVENTORY_MSG, Protocol::Encode(sync)}});

    const std::string state = server->SaveState();
    server = MakeServer();
    server->LoadState(state);
    now += 100;
    const InventoryMetaData restored = Reply<SyncFullResponseMessage>(Post({{SYNC_FULL_MSG, ""}})).inventory();
    EXPECT_EQ(restored.level(), 9);
    EXPECT_EQ(restored.unlimitedlife(), 500);
    EXPECT_EQ(restored.unlimitedprelevel2(), 0);
}

TEST_F(StandInServer, AlwaysRunsEachEventAndEndsTheLongOnesInTurn) {
    using enum StandIn::EventKind;
    const StandIn::Calendar& calendar = server->Calendar();
    for (const int64_t time : {int64_t(0), now, now + StandIn::Day, now + 2 * StandIn::Day, now + 3 * StandIn::Day}) {
        SCOPED_TRACE(time);
        for (const auto kind : {DirectorsFavor, DuckRace, Marathon, TrophyTournament, LightningDuel, TeamQuest}) {
            const std::vector<StandIn::ScheduledEvent> events = calendar.Listed(kind, time);
            EXPECT_LE(events[0].start, time);
            EXPECT_GT(events[0].end, time);
            EXPECT_EQ(events[1].start, events[0].end);
        }
        for (const auto kind : {TrophyTournament, TeamQuest})
            EXPECT_NE(calendar.Running(kind, time).end, calendar.Running(DuckRace, time).end);
    }
}

TEST_F(StandInServer, LetsAnOrdinaryPlayerWinAPrizeInAboutHalfOfTheTournaments) {
    constexpr int tournaments = 100;
    int prizes = 0;
    for (int i = 0; i < tournaments; ++i) {
        const int64_t end = server->Calendar().Running(StandIn::EventKind::TrophyTournament, now).end;
        SyncTrophyTournamentProgressMessage progress;
        progress.set_progress(70);  // two evenings of nine wins
        Post({{SYNC_TROPHY_TOURNAMENT_PROGRESS_MSG, Protocol::Encode(progress)}});
        TrophyTournamentInfoMessage info;
        info.set_groupid(
            Reply<TrophyTournamentInfoResponseMessage>(Post({{TROPHY_TOURNAMENT_INFO_MSG, ""}})).groupid());
        now = end;
        prizes +=
            Reply<TrophyTournamentInfoResponseMessage>(Post({{TROPHY_TOURNAMENT_INFO_MSG, Protocol::Encode(info)}}))
                .rank() <= 10;
    }
    EXPECT_GT(prizes, tournaments / 3);
    EXPECT_LT(prizes, tournaments * 2 / 3);
}

TEST_F(StandInServer, LetsAnOrdinaryPlayerWinAPrizeInSomeLeagues) {
    constexpr int leagues = 100;
    int prizes = 0;
    for (int i = 0; i < leagues; ++i) {
        const StandIn::ScheduledEvent event = server->Calendar().Running(StandIn::EventKind::ChampionsLeague, now);
        GetChampionsLeagueInfoMessage info;
        info.set_groupid(Reply<JoinChampionsLeagueResponseMessage>(Post({{JOIN_CHAMPIONS_LEAGUE_MESSAGE, ""}}))
                             .infometa()
                             .groupid());
        info.set_sendparticipantlist(1);
        const auto standings = [&] {
            return Reply<GetChampionsLeagueInfoResponseMessage>(
                       Post({{GET_CHAMPIONS_LEAGUE_INFO_MESSAGE, Protocol::Encode(info)}}))
                .infometa();
        };
        EXPECT_EQ(standings().rank(), 100) << "without a trophy";
        SyncChampionsLeagueProgressMessage progress;
        progress.set_eventid(event.id);
        progress.set_progress(130);  // a week of 15 attempts a day
        progress.set_stage(56);
        Post({{SYNC_CHAMPIONS_LEAGUE_PROGRESS_MESSAGE, Protocol::Encode(progress)}});
        now = event.end;
        const ChampionsLeagueInfoMeta result = standings();
        prizes += result.rank() <= 10;
        for (const auto& row : result.participants()) {
            const int wins = row.stage() - 1;
            EXPECT_GE(row.progress(), wins);
            EXPECT_LE(row.progress(), std::min(5 * wins, wins * (wins + 1) / 2)) << "in one streak";
        }
    }
    EXPECT_GT(prizes, leagues / 4);
    EXPECT_LT(prizes, leagues * 11 / 20);
}

TEST_F(StandInServer, OpensTheLastChestOfTheTeamForOneQuestOnAnyEvening) {
    server->Get<StandIn::TeamRules>().AddMember(StandIn::TeamRules::OpenTeam, user.user().userid());
    for (int evening = 0; evening < 4; ++evening) {
        SCOPED_TRACE(evening);
        const StandIn::ScheduledEvent event = server->Calendar().Running(StandIn::EventKind::TeamQuest, now);
        const auto quest = [&](int state) {
            SyncTeamQuestActiveQuestMessage message;
            message.set_eventid(event.id);
            message.set_questtype(4);
            message.set_state(state);
            return Protocol::Encode(message);
        };
        now = event.start + evening * StandIn::Day + 20 * StandIn::Hour;
        Post({{JOIN_TEAM_QUEST_MSG, ""},
              {SYNC_TEAM_QUEST_ACTIVE_QUEST_MSG, quest(1)},    // takes it
              {SYNC_TEAM_QUEST_ACTIVE_QUEST_MSG, quest(2)}});  // completes it
        now = event.end - 1;
        const TeamQuestTeamInfoMeta team =
            Reply<JoinTeamQuestResponseMessage>(Post({{JOIN_TEAM_QUEST_MSG, ""}})).infometa().teaminfometa();
        EXPECT_GE(team.progress(), team.targetcounts(2));
        now = event.end;
    }
}

TEST_F(StandInServer, ShowsLatecomersToTheTeamQuestWhatTheirMatesHaveDone) {
    auto& teams = server->Get<StandIn::TeamRules>();
    const int64_t player = user.user().userid(),
                  end = server->Calendar().Running(StandIn::EventKind::TeamQuest, now).end;
    const auto join = [&] {
        return Reply<JoinTeamQuestResponseMessage>(Post({{JOIN_TEAM_QUEST_MSG, ""}})).infometa().teaminfometa();
    };
    now = end - 4 * StandIn::Hour;
    teams.AddMember(StandIn::TeamRules::OpenTeam, player);
    const TeamQuestTeamInfoMeta team = join();
    EXPECT_GE(team.progress(), team.targetcounts(1));
    EXPECT_LT(team.progress(), team.targetcounts(2)) << "the player's own quest is needed";

    teams.RemoveMember(player);
    CreateTeamMessage founding;
    founding.mutable_teammetadata()->set_name("New");
    Post({{CREATE_TEAM_MSG, Protocol::Encode(founding)}});
    for (const int64_t mate : std::vector(teams.Teams().at(StandIn::TeamRules::FullTeam).members)) {
        teams.RemoveMember(mate);
        teams.AddMember(teams.TeamOf(player)->id, mate);
    }
    EXPECT_EQ(join().progress(), 0) << "the team did not exist before";
}
