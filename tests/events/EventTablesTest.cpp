/*
 * Checks the tables behind the events: when a stored event counts as running, what survives a new
 * announcement or a restart, and how old or damaged rows are read. The tests write through the
 * DAOs or straight into the database, move the clock with SetNow, and call Restart where the
 * values must come from storage and not from memory. The last test goes one level up and checks
 * the order in which unsent progress is turned into commands.
 */
#include "app/ReadLog.h"
#include "data/PlayerData.h"
#include "events/LiveEvents.h"
#include "events/achievements/AchievementDao.h"
#include "events/champions_league/ChampionsLeagueEventDao.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/champions_league/ChampionsLeagueMetaDao.h"
#include "events/directors_favor/DirectorsFavorEventDao.h"
#include "events/duck_race/DuckRaceEventDao.h"
#include "events/duck_race/DuckRaceMetaDao.h"
#include "events/duck_race/DuckRaceOpponentDao.h"
#include "events/lightning_duel/LightningDuelDaos.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/marathon/MarathonDaos.h"
#include "events/team_quest/TeamQuestEventDao.h"
#include "events/team_quest/TeamQuestMetaDao.h"
#include "events/trophy_tournament/TrophyTournamentEventDao.h"
#include "events/trophy_tournament/TrophyTournamentMetaDao.h"
#include "protocol/core/messageTypes.pb.h"
#include "protocol/events/championsLeagueInfoMeta.pb.h"

class EventTables : public PlayerData {
protected:
    static constexpr int Begin = int(Noon) + 100;

    template <class Dao> static void Announce(int id, int start, int end, const std::string& data = "{}") {
        using Record = Dao::Entity::element_type;
        // A record that can be built from three ints takes no data text. The branch not taken is
        // discarded at compile time, so it need not fit the record's constructors.
        if constexpr (std::is_constructible_v<Record, int, int, int>)
            Dao::Instance().UpdateEntities({std::make_shared<Record>(id, start, end)});
        else
            Dao::Instance().UpdateEntities({std::make_shared<Record>(id, start, end, data)});
    }
    static DatabaseService& Database() { return *ScopeManager::UserDataScope()->GetService<DatabaseService>(); }

    // With runsInFirstSecond an event is active at its very start time, otherwise from the second
    // after. The value of seen_state in a fresh row is unseen, 0 or 1, so 1 - unseen is the other
    // state.
    template <class Dao> void CheckSchedule(const std::string& table, bool runsInFirstSecond, int unseen) {
        SCOPED_TRACE(table);
        const auto activeAt = [this](int64_t time) {
            SetNow(time);
            const auto active = Dao::Instance().GetActiveEntry();
            return active ? active->Id : 0;
        };
        const auto storedSeenState = [&] {
            return Database().ExecuteObjectQuery("SELECT seen_state FROM " + table + " WHERE id=1").Integer();
        };
        // Counted from Begin, event 2 runs from 20 to 60 and event 1 from 0 to 50. At 30 both run,
        // and 2 wins as it ends later.
        Announce<Dao>(2, Begin + 20, Begin + 60);
        Announce<Dao>(1, Begin, Begin + 50);
        EXPECT_EQ(activeAt(Begin - 1), 0);
        EXPECT_EQ(Dao::Instance().GetUpcomingEntry()->Id, 1);
        EXPECT_EQ(activeAt(Begin), runsInFirstSecond ? 1 : 0);
        EXPECT_EQ(Dao::Instance().GetUpcomingEntries().size(), 1u);
        EXPECT_EQ(activeAt(Begin + 1), 1);
        EXPECT_EQ(activeAt(Begin + 30), 2) << "the later end wins";
        Announce<Dao>(3, Begin + 20, Begin + 60);
        EXPECT_EQ(activeAt(Begin + 30), 3) << "it was taken back and entered anew";
        // Id 3 had the same times as id 2 and took its place. Id 4 starts later, so it does not
        // displace 3, although both end at 60. Nothing runs at 60 itself, so the end second lies
        // outside the event.
        Announce<Dao>(4, Begin + 40, Begin + 60);
        EXPECT_EQ(activeAt(Begin + 50), 3) << "a running event goes on";
        EXPECT_EQ(activeAt(Begin + 60), 0);

        EXPECT_EQ(storedSeenState(), unseen);
        // This goes past the DAO, so a restart is needed before it reads the table anew.
        // Announcing id 1 again must then move its end from 50 to 70 and leave seen_state alone.
        Database().ExecuteUpdate("UPDATE " + table + " SET seen_state=?", {1 - unseen});
        Restart();
        Announce<Dao>(1, Begin, Begin + 70);
        EXPECT_EQ(activeAt(Begin + 60), 1) << "the new end is taken";
        EXPECT_EQ(storedSeenState(), 1 - unseen);
    }
};

TEST_F(EventTables, EachKindHasItsOwnStartRuleAndKeepsWhatWasSeen) {
    CheckSchedule<DirectorsFavorEventDao>("directors_favor_event", false, 0);
    CheckSchedule<DuckRaceEventDao>("episode_race_event", false, 1);
    CheckSchedule<MarathonEventDao>("marathon_event", false, 0);
    CheckSchedule<TrophyTournamentEventDao>("trophy_tournament_event", false, 0);
    CheckSchedule<ChampionsLeagueEventDao>("cl_event", true, 0);
    CheckSchedule<LightningDuelEventDao>("ld_event", true, 0);
    CheckSchedule<TeamQuestEventDao>("team_quest_event", true, 0);
}

TEST_F(EventTables, AnOldRaceTableGainsItsDataColumn) {
    // The old table has to exist before the first use of the DAO, which then finds it without a
    // data column.
    Database().ExecuteUpdate(
        "CREATE TABLE episode_race_event (id INTEGER NOT NULL PRIMARY KEY, start_time INTEGER NOT NULL,"
        "end_time INTEGER NOT NULL,seen_state INTEGER NOT NULL);");
    Database().ExecuteUpdate("INSERT INTO episode_race_event VALUES (1, 10, 20, 0)");
    EXPECT_TRUE(DuckRaceEventDao::Instance().FindByPrimaryKey(1)->Data->DifficultyTargets.empty());
    Announce<DuckRaceEventDao>(1, 10, 20, "");
    Announce<DuckRaceEventDao>(2, 20, 30, R"({"difficultyTargets":[5,8]})");
    Restart();
    EXPECT_EQ(DuckRaceEventDao::Instance().FindByPrimaryKey(2)->Data->DifficultyTargets, (std::vector{5, 8}));
    EXPECT_TRUE(Database().ExecuteObjectQuery("SELECT data FROM episode_race_event WHERE id=1").IsNull());
}

TEST_F(EventTables, AStoredTextThatCannotBeReadIsEmptyAndStays) {
    Announce<MarathonEventDao>(1, 0, Begin, "{broken");
    Restart();
    // Both reads give a marathon without steps, yet the log holds one error, so the text is not
    // parsed again on each read. Marking the event as seen must not overwrite the stored text
    // either.
    for (int read = 0; read < 2; ++read)
        EXPECT_EQ(MarathonEventDao::Instance().GetActiveEntry()->GetTotalStepCount(), 0);
    MarathonEventDao::Instance().SetEventAsSeen(1);
    EXPECT_EQ(Database().ExecuteObjectQuery("SELECT event_data FROM marathon_event").Text(), "{broken");
    EXPECT_EQ(ReadLog("Could not parse marathon event json data").size(), 1u);
}

TEST_F(EventTables, LeagueAndQuestDataAreParsed) {
    // A pair is a level and its move offset: [21,-2] and [22,0] are kept, [7] lacks the offset and
    // is dropped, which leaves 2.
    const EventText<ChampionsLeagueEventData> league(R"({"start_level":1000,"level_data":[[21,-2],[7],[22,0]]})");
    ASSERT_EQ(league->LevelDataList.size(), 2u) << "the incomplete pair is skipped";
    EXPECT_EQ(league->LevelDataList[0].MoveOffset, -2);

    const EventText<TeamQuestEventData> quest(R"({"quests":[{"questType":4,"target":300,"coins":50}],
        "chests":[{"rewards":[{"rewardType":2,"amount":15,"isUnlimited":true}]}]})");
    EXPECT_EQ(quest->GetQuestModel(TeamQuestQuestType::BlueCube)->Target, 300);
    EXPECT_EQ(quest->GetQuestModel(TeamQuestQuestType::Bomb), nullptr);
    EXPECT_TRUE(quest->TeamQuestChestModels.at(0).Rewards.at(0)->IsUnlimited);
}

TEST_F(EventTables, TheNewestUnclaimedRecordIsFoundAfterARestart) {
    using Quest = TeamQuestMetaEntity;
    for (const auto& [id, state] :
         {std::pair(1, Quest::StateJoined), {2, Quest::StateJoined}, {3, Quest::StateClaimed}}) {
        // The shift is done in 64 bits, as 1 << 40 would not fit an int; 1099511627776 must come
        // back whole.
        const auto record = std::make_shared<Quest>(id, int64_t(1) << 40);
        record->MetaState = state;
        record->TeamChestClaimState = 0b101;
        TeamQuestMetaDao::Instance().InsertEntity(record);
    }
    Restart();
    // Id 3 is newer but already claimed, so the search goes back to id 2. The 5 is the claim state
    // 0b101.
    EXPECT_EQ(TeamQuestMetaDao::Instance().GetLatestJoinedEntry()->ToString(),
              "2 | 1099511627776 | 0 | 0 | 0 | 0 | 5 | 0 | 0 | 0 | 0 | 1");
    EXPECT_EQ(TeamQuestMetaDao::Instance().GetLatestClaimableEntry(), nullptr);
}

TEST_F(EventTables, ALeagueTakesThePlayersOwnRow) {
    UserService::SetUser(7);
    ChampionsLeagueMetaEntity::InfoMeta info;
    info.set_groupid(99);
    info.add_participants()->set_userid(8);
    ChampionsLeagueMetaEntity record(1, 0, 3, ChampionsLeagueMetaEntity::StateOpen, 0, SyncState::Synced);
    record.UpdateDataWithInfoMeta(ChampionsLeagueMetaEntity::StateJoined, &info);
    // Without a row for user 7 the group 99 is taken, while stage 3 and progress 0 stay as they
    // were.
    EXPECT_EQ(record.ToString(), "1 | 99 | 3 | 0 | 0 | 1 | 0 | 0");

    auto& player = *info.add_participants();
    player.set_userid(7);
    player.set_stage(5);
    player.set_progress(40);
    // The seventh field takes the time of the first update that finds the player's row, so the
    // second pass, a minute later, still shows Noon.
    for (const int64_t time : {Noon, Noon + 60}) {
        SetNow(time);
        record.UpdateDataWithInfoMeta(ChampionsLeagueMetaEntity::StateJoined, &info);
        EXPECT_EQ(record.ToString(), Format("1 | 99 | 5 | 40 | 0 | 1 | {0} | 0", Noon));
    }
}

TEST_F(EventTables, AHalfMigratedRaceTableIsCompletedAndADamagedTimetableReadsAsNone) {
    // The DAO's own table makes room for a partial one, which is completed after the restart.
    DuckRaceMetaDao::Instance().DropTable();
    Database().ExecuteUpdate(
        "CREATE TABLE episode_race_meta (id INTEGER NOT NULL PRIMARY KEY, try_count, try_start_time, try_end_time,"
        "start_level, state, sync, difficulty);");
    // The start_level column packs three numbers: 40 in the low bits, 3 from bit 15 and 5 from bit
    // 28, so 40 + 98304 + 1342177280 = 1342275624. The expected text shows the packed value and
    // also 40, 3 and 5 taken out of it.
    Database().ExecuteUpdate("INSERT INTO episode_race_meta VALUES (7, 1, 10, 20, ?, 0, 0, 2);",
                             {40 | 3 << 15 | 5 << 28});
    // Called only so that the opponent table exists before the insert. Inside quotes, the ? is
    // plain text and not a bound value.
    DuckRaceOpponentDao::Instance();
    Database().ExecuteUpdate("INSERT INTO duck_race_event_opponent VALUES (7, '?');");
    Restart();
    EXPECT_EQ(DuckRaceMetaDao::Instance().GetLastEntry()->ToString(),
              "7 | 1 | 10 | 20 | 1342275624 | 0 | 1 | 2 | 15 | 40 | 3 | 5 | 0");
    EXPECT_EQ(DuckRaceOpponentDao::Instance().GetOpponentsMeta(7), nullptr);
}

TEST_F(EventTables, TheAwardsAreSentBetweenLeagueAndDuel) {
    const int now = int(Now());
    Announce<ChampionsLeagueEventDao>(1, now - 9, now + 9999);
    ChampionsLeagueMetaDao::Instance().InsertEntity(std::make_shared<ChampionsLeagueMetaEntity>(
        1, 1, 1, ChampionsLeagueMetaEntity::StateJoined, now, SyncState::NeedSync));
    // Each service is initialized after its event and record are stored, so that it starts with
    // progress that still has to be sent.
    ChampionsLeagueEventService::Instance().Initialize();
    const auto award = AchievementDao::Instance().GetAchievement(AchievementType(1));
    award->Sync = SyncState::NeedSync;
    AchievementDao::Instance().UpdateEntity(award);
    Announce<LightningDuelEventDao>(1, now - 9, now + 9999);
    const auto duel = std::make_shared<LightningDuelMetaEntity>();
    duel->Id = 1;
    duel->Sync = SyncState::NeedSync;
    LightningDuelMetaDao::Instance().InsertEntity(duel);
    LightningDuelEventService::Instance().Initialize();

    CommandList commands;
    LiveEvents::AddUnsentCommands(commands);
    std::string order;
    for (const auto& command : commands) order += Messages::MessageTypes_Name(command->MessageType()) + " ";
    EXPECT_EQ(order, "GET_CHAMPIONS_LEAGUE_INFO_MESSAGE SYNC_CHAMPIONS_LEAGUE_PROGRESS_MESSAGE "
                     "SYNC_ACHIEVEMENTS_MESSAGE SYNC_LIGHTNING_DUEL_PROGRESS_MSG ");
}
