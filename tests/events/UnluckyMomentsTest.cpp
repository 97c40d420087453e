#include <filesystem>

#include "app/ui/touch/ButtonBase.h"
#include "backend/FaultTable.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/user/UserService.h"
#include "events/EventGames.h"
#include "events/achievements/AchievementDataService.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "events/lightning_duel/LightningDuelEventService.h"
#include "events/lightning_duel/LightningDuelProgressService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "events/trophy_tournament/TrophyTournamentEventService.h"
#include "game/Buttons.h"
#include "home/MainSceneStateService.h"
#include "protocol/core/syncFullResponseMessage.pb.h"
#include "server/features/SessionRules.h"
#include "server/features/TeamRules.h"
#include "tutorials/MainTutorialService.h"

namespace {

/// One event and its reward, as a player sees them.
struct EventRow {
    StandIn::EventKind kind;
    /// The JSON that the server announces it with.
    std::string data;
    int playerLevel = 54;
    /// The player's own steps before the announcement.
    std::function<void()> prepare = [] {};
    /// The button of its display at home, which also leads to the reward.
    std::string display;
    /// The buttons that join it, in their order, and whether that has happened. Leave them out if there is nothing to
    /// join. At home, the first one is pressable or behind the display.
    std::vector<std::string> joinButtons;
    std::function<bool()> isJoined = [] { return true; };
    /// Called in a level, right before its win, which earns the reward.
    std::function<void()> score = [] {};
    /// Grows with every won level.
    std::function<int()> countWins = [] { return InventoryService::Instance().CurrentLevel(); };
    /// From the win until the reward can be claimed.
    int64_t secondsToResult = 0;
    std::string claimButton = "ClaimButton";
    /// Whether the player's other devices know of the reward.
    bool isShared = true;
    /// How many of the reward the player owns.
    std::function<int64_t()> countRewards;
};

/// Lives through an event with the same mishap at each of its four moments: the join, the win of a level, the end and
/// the claim. Whatever happens, the player must get the reward exactly once, and must be able to play on.
class UnluckyMoments : public WithEvents<FaultTable> {
protected:
    ~UnluckyMoments() override { DeleteCopies(); }

    void Run(const EventRow& row) {
        Prepare(row);
        const Mishap mishaps[] = {
            {.name = "killed", .isKilled = true},
            {"answered late", Fault{.kind = Fault::ReplyLate, .seconds = 6}},
            {"refused", Fault{Fault::ResultCode, 3}},
            {"applied, but not answered", Fault{Fault::ReplyLost}},
            {.name = "changes device", .changesDevice = true},
        };
        for (const Mishap& mishap : mishaps) {
            SCOPED_TRACE(mishap.name);
            if (!mishap.changesDevice || row.isShared) ASSERT_NO_FATAL_FAILURE(LiveThrough(row, mishap));
        }
    }

private:
    struct Mishap {
        const char* name;
        std::optional<Fault> fault;  // hits every request of the moment
        bool isKilled = false, changesDevice = false;
    };
    /// `begin` returns right after the touch that counts. The player repeats it until `isDone`.
    struct Moment {
        const char* name;
        std::function<void()> begin;
        std::function<bool()> isDone;
        std::function<void()> prepare = [] {};  // before the mishap
    };

    void LiveThrough(const EventRow& row, const Mishap& mishap) {
        Announce(row.kind);
        const int64_t rewards = row.countRewards();
        const int wins = row.countWins();
        const auto openAndTap = [&](const std::vector<std::string>& buttons) {
            if (!TopDialog()) TryTap(row.display);
            for (const std::string& button : buttons) engine->StepUntil([&] { return TryTap(button); }, 4);
        };
        const auto win = [&] {
            row.score();
            Win();
        };
        bool hasEnded = row.secondsToResult == 0;
        const auto end = [&] {
            PassTime(row.secondsToResult);
            hasEnded = true;
        };
        const Moment moments[] = {
            {"join", [&] { openAndTap(row.joinButtons); }, row.isJoined},
            {"win", win, [&] { return row.countWins() > wins; }, [&] { EnterLevel(); }},
            {"end", end, [&] { return hasEnded; }},
            {"claim", [&] { openAndTap({row.claimButton}); }, [&] { return row.countRewards() > rewards; }},
        };
        for (const Moment& moment : moments) {
            SCOPED_TRACE(moment.name);
            ASSERT_NO_FATAL_FAILURE(ComeToRest());
            if (moment.isDone()) continue;  // not every event has this moment
            ASSERT_NO_FATAL_FAILURE(moment.prepare());
            if (mishap.fault) server->Order(mishap.fault->Times(Fault::Always));
            moment.begin();
            engine->Step(5);
            if (mishap.isKilled) Restart();
            server->ClearFaults();
            for (int tries = 0; tries < 3; ++tries) {
                ASSERT_NO_FATAL_FAILURE(ComeToRest());
                if (moment.isDone()) break;
                ASSERT_NO_FATAL_FAILURE(moment.prepare());
                moment.begin();
            }
            ASSERT_TRUE(moment.isDone());
            if (mishap.changesDevice) ChangeDevice();
        }

        // The next win must not earn it again, for example on a device that missed the first.
        if (LevelDataService::IsReachedLastLevel()) {  // such a player only plays in an event
            openAndTap(row.joinButtons);
            ASSERT_NO_FATAL_FAILURE(ComeToRest());
        }
        ASSERT_NO_FATAL_FAILURE(EnterLevel());
        win();
        ASSERT_NO_FATAL_FAILURE(ComeToRest());
        openAndTap({row.claimButton});
        ASSERT_NO_FATAL_FAILURE(ComeToRest());
        EXPECT_EQ(row.countRewards(), rewards + 1);
        ExpectFreeLocks();
    }

    /// Makes the player whom all mishaps happen to.
    void Prepare(const EventRow& row) {
        DeleteCopies();
        engine.reset();
        server.reset();
        StartServer();  // without earlier players, who would share the group or the team
        if (!row.data.empty()) server->Calendar()[row.kind].data = row.data;
        OpenHome(row.playerLevel);
        WaitForBackend();
        UserService::Instance().ChangeNickname("Ann");
        UserService::Instance().ChangeAvatar(3);
        row.prepare();
        WaitForBackend();
        _claimButton = row.claimButton;
        _start = Now();
        _serverState = server->SaveState();
    }

    /// Returns with the event offered, on the first of the player's two devices. Save, server and clock are those of
    /// the prepared player again.
    void Announce(Kind kind) {
        engine->SetUtc(_start * 1000);
        RestartAfter(
            [this, kind, save = Files::PersistentFolder()] {
                if (_preparedSave.empty()) Copy(save, _preparedSave = save + "-prepared");
                Copy(_preparedSave, save);
                Copy(_preparedSave, _otherDevice = save + "-other");
                server->LoadState(_serverState);
                server->Calendar().ListOnly({kind});
            },
            60);
        WaitForBackend();
    }

    static void Copy(const std::string& from, const std::string& to) {
        Files::Delete(to);
        std::filesystem::copy(from, to, std::filesystem::copy_options::recursive);
    }
    void DeleteCopies() {
        for (std::string* const folder : {&_preparedSave, &_otherDevice})
            if (!folder->empty()) Files::Delete(std::exchange(*folder, {}));
    }

    void ChangeDevice() {
        WaitForBackend();
        StandIn::Player& player = *server->FindPlayer(UserId());
        player.deviceId = "the one put away";
        // The stand-in keeps the inventory with the higher level, and this one is the newer.
        const int level = Inventory().CurrentLevel();
        server->Get<StandIn::SessionRules>().SaveOf(player.id).inventory->set_level(level + 1);
        server->Order(Fault::Edit<Messages::SyncFullResponseMessage>(
            [level](auto& reply) { reply.mutable_inventory()->set_level(level); }));
        RestartAfter([this, folder = Files::PersistentFolder()] {
            Files::Move(folder, folder + "-moving");
            Files::Move(_otherDevice, folder);
            Files::Move(folder + "-moving", _otherDevice);
        });
        ComeToRest();
    }

    static const ButtonBase* FindPressable(const std::string& name) {
        for (const ButtonBase* const button : PressableButtons())
            if (!name.empty() && PathOf(button->Object()).ends_with("/" + name)) return button;
        return nullptr;
    }
    bool TryTap(const std::string& name) {
        const ButtonBase* const button = FindPressable(name);
        if (button) Tap(*button);
        return button;
    }

    /// Leaves the level, closes every dialog and taps through every gift, until the home scene asks for nothing more
    /// or the reward can be claimed.
    void ComeToRest() {
        if (IsInLevel()) WinAndLeave();
        WaitForBackend();
        int quiet = 0;
        for (int glances = 0; quiet < 10; ++glances) {
            ASSERT_LT(glances, 500) << "the home scene does not come to rest";
            if (FindPressable(_claimButton)) return;
            const bool isBusy = !IsAtHome() || TopDialog() || MainSceneStateService::Instance().PageLock.IsLocked();
            quiet = isBusy ? 0 : quiet + 1;
            if (isBusy && !TryTap("CloseButton")) engine->Tap({0, -3});
            for (int i = 0; i < 2; ++i) engine->StepUneven(0.1f);
        }
    }

    int64_t _start = 0;
    std::string _serverState;
    std::string _preparedSave, _otherDevice;  // folders
    std::string _claimButton;
};

int Owned(InventoryType type) { return InventoryService::Instance().GetItemAmount(type); }

}  // namespace

TEST_F(UnluckyMoments, DuckRace) {
    static const auto race = []() -> DuckRaceEventService& { return DuckRaceEventService::Instance(); };
    Run({.kind = Kind::DuckRace,
         .data = R"({"difficultyTargets":[1]})",
         .prepare = [] { race().SetTutorialShown(true); },
         .display = "DuckButton",
         .joinButtons = {"Body/PlayButton"},
         .isJoined = [] { return race().CurrentTry() && !race().IsJoinPending(); },
         .secondsToResult = 2 * StandIn::Day,  // the next race waits for the claim
         .countRewards =
             [] { return (std::max<int64_t>(Owned(InventoryType::UnlimitedRocket) - Now(), 0) + 899) / 900; }});
}

TEST_F(UnluckyMoments, Marathon) {
    Run({.kind = Kind::Marathon,
         .data = R"({"marathon_type":1,"steps":[{"step":1,"target":10,"reward":{"reward_type":4,"amount":1}},)"
                 R"({"step":2,"target":1000,"reward":{"reward_type":4,"amount":1}}]})",
         .score = [] { LeaveMoves(10); },
         .countRewards = [] { return Owned(InventoryType::Hammer); }});
}

TEST_F(UnluckyMoments, TrophyTournament) {
    Run({.kind = Kind::TrophyTournament,
         .display = "TrophyTournamentEventDisplay/ScaleFixer/Button",
         .score =
             [] {
                 for (int win = 0; win < 40; ++win) {  // enough for the first place
                     TrophyTournamentEventService::Instance().OnLevelStart();
                     TrophyTournamentEventService::Instance().TryIncreaseProgress();
                 }
             },
         .secondsToResult = 2 * StandIn::Day,
         .countRewards = [] { return Owned(InventoryType::Hammer); }});
}

TEST_F(UnluckyMoments, TheTournamentsWelcomeGift) {
    const auto countGifts = [] {
        return (std::max<int64_t>(LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds(), 0) + 899) / 900;
    };
    Run({.kind = Kind::TrophyTournament, .countRewards = countGifts});
}

TEST_F(UnluckyMoments, ChampionsLeague) {
    static const auto league = []() -> ChampionsLeagueEventService& { return ChampionsLeagueEventService::Instance(); };
    Run({.kind = Kind::ChampionsLeague,
         .playerLevel = 1001,
         .prepare =
             [] {
                 MainTutorialService::SetChampionsLeagueTutorial();
                 AchievementDataService::SetTutorialShown(true);
                 InventoryService::Instance().SetCoins(0);
             },
         .display = "PlayButton/Button",
         .joinButtons = {"JoinButton"},
         .isJoined = [] { return league().IsPlayingChampionsLeague(); },
         .score =
             [] {
                 for (int win = 0; win < 70; ++win) {  // enough for the first place
                     league().OnLevelStart();
                     league().OnLevelWin();
                 }
             },
         .countWins = [] { return league().CurrentStage(); },
         .secondsToResult = 7 * StandIn::Day,
         .countRewards = [] { return Owned(InventoryType::Coin) / 5000; }});
}

TEST_F(UnluckyMoments, TeamQuest) {
    const auto event = [](int questCoins, int chestCoins) {
        const std::string chest = Format(R"("rewards":[{"rewardType":1,"amount":{0}}])", chestCoins);
        return R"({"chests":[{)" + chest + "},{" + chest + "},{" + chest + R"(}],"quests":[{)" +
               Format(R"("questType":{0},"target":1,"coins":{1})", int(TeamQuestQuestType::Star), questCoins) + "}]}";
    };
    EventRow row{
        .kind = Kind::TeamQuest,
        .data = event(5000, 0),
        .prepare =
            [this] {
                auto& teams = server->Get<StandIn::TeamRules>();
                teams.areMatesMuted = true;
                teams.AddMember(StandIn::TeamRules::OpenTeam, UserId());
                MainTutorialService::SetTeamQuestQuestTutorialShown();
                InventoryService::Instance().SetCoins(0);
            },
        .display = "TeamQuestEventDisplay/ScaleFixer/Button",
        .joinButtons = {"Card", "JoinButton"},
        .isJoined = [] { return TeamQuestEventService::Instance().ActiveQuestType() != TeamQuestQuestType::None; },
        .claimButton = "",  // a completed quest claims itself
        .countRewards = [] { return Owned(InventoryType::Coin) / 5000; }};
    Run(row);
    row.data = event(0, 5000);
    row.secondsToResult = 2 * StandIn::Day;
    row.claimButton = "OpenButton";
    Run(row);
}

TEST_F(UnluckyMoments, DirectorsFavor) {
    const auto countItems = [] { return int64_t(DirectorsFavorEventService::Instance().State() >= 0); };
    Run({.kind = Kind::DirectorsFavor, .isShared = false, .countRewards = countItems});
}

TEST_F(UnluckyMoments, LightningDuel) {
    Run({.kind = Kind::LightningDuel,
         .prepare = [] { InventoryService::Instance().SetCoins(0); },
         .display = "LightningDuelEventDisplay/ScaleFixer/Button",
         .joinButtons = {"ActionButton"},
         .isJoined = [] { return LightningDuelEventService::Instance().CurrentTryCount() == 1; },
         .score = [] { LightningDuelProgressService::Instance().Progress = 1000; },
         .secondsToResult = 3600,
         .countRewards = [] { return Owned(InventoryType::Coin) / LightningDuelEventService::WinReward; }});
}
