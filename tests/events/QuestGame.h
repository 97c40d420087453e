#pragma once

#include "backend/channel/TessarBackendService.h"
#include "data/inventory/InventoryService.h"
#include "data/user/UserService.h"
#include "events/team_quest/TeamQuestEventService.h"
#include "game/WholeGame.h"
#include "server/InProcessServer.h"
#include "server/features/TeamQuestRules.h"
#include "server/features/TeamRules.h"
#include "tutorials/MainTutorialService.h"

/// Adds the steps of a team quest to a whole-game fixture.
template <class Game> class WithQuest : public Game {
protected:
    using Type = TeamQuestQuestType;
    using Fault = StandIn::Fault;
    using TeamRules = StandIn::TeamRules;
    static constexpr const char* Display = "TeamQuestEventDisplay/ScaleFixer/Button";

    WithQuest() {
        if (!this->server) this->StartServer();
        Teams().areMatesMuted = true;
    }

    static TeamQuestEventService& Quest() { return TeamQuestEventService::Instance(); }
    static int Coins() { return InventoryService::Instance().Coins(); }
    TeamRules& Teams() { return this->server->template Get<TeamRules>(); }
    std::string& EventData() { return this->server->Calendar()[StandIn::EventKind::TeamQuest].data; }
    /// The team's slots on the server; the team joins if it hasn't.
    StandIn::QuestBoard& Board() {
        return this->server->template Get<StandIn::TeamQuestRules>().Join(*Teams().TeamOf(Game::UserId()));
    }

    /// Replaces the event's quests and keeps its chests. Each pays 50 coins.
    void OfferQuests(const std::vector<int>& types, int target) {
        std::string quests;
        for (const int type : types)
            quests += (quests.empty() ? "{" : ",{") +
                      Format(R"("questType":{0},"target":{1},"coins":50)", type, target) + "}";
        EventData().replace(EventData().find(R"("quests")"), std::string::npos, R"("quests":[)" + quests + "]}");
    }
    void OfferEveryKind(int target) {
        std::vector<int> types;
        for (int type = 1; type <= int(Type::DuckRace); ++type) types.push_back(type);
        OfferQuests(types, target);
    }
    /// Puts the player of the open game into a team, or none for 0, and restarts a minute later with the event listed.
    /// The quest's own tutorials count as shown, unless the test has tutorials on.
    void AnnounceQuest(int64_t teamId = TeamRules::OpenTeam) {
        this->WaitForBackend();
        UserService::Instance().ChangeNickname("Robin");
        if (!TutorialService::IsEnabled) MainTutorialService::SetTeamQuestQuestTutorialShown();
        if (teamId != 0) Teams().AddMember(teamId, Game::UserId());
        this->server->Calendar()[StandIn::EventKind::TeamQuest].isListed = true;
        this->WaitForBackend();
        this->Restart(60);
        this->WaitForBackend();
    }
    void OpenQuest(int playerLevel = 54, int64_t teamId = TeamRules::OpenTeam) {
        this->OpenHome(playerLevel);
        AnnounceQuest(teamId);
    }
    void Refresh() {
        Quest().GetInfo({});
        this->WaitForBackend();
    }
    /// Makes that the player's only slot, as if taken on another device.
    void Hold(Type type, bool isDone = false) {
        std::erase_if(Board().taken, [](const auto& slot) { return slot.userId == Game::UserId(); });
        Board().taken.push_back({Game::UserId(), int(type), isDone});
        Refresh();
    }
    /// Lets mates take that many slots of a kind.
    void MatesTake(Type type, int count, bool isDone = true) {
        for (int i = 0; i < count; ++i)
            Board().taken.push_back(
                {Teams().TeamOf(Game::UserId())->members.at(size_t(_nextMate++ % 7)), int(type), isDone});
    }

private:
    int _nextMate = 0;
};
