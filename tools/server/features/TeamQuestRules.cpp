#include "server/features/TeamQuestRules.h"

#include "protocol/events/getTeamQuestInfoMessage.pb.h"
#include "protocol/events/getTeamQuestInfoResponseMessage.pb.h"
#include "protocol/events/joinTeamQuestMessage.pb.h"
#include "protocol/events/joinTeamQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestMessage.pb.h"
#include "protocol/events/syncTeamQuestActiveQuestResponseMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimMessage.pb.h"
#include "protocol/events/syncTeamQuestTeamRewardClaimResponseMessage.pb.h"
#include "server/core/Persist.h"
#include "server/features/TeamRules.h"

namespace StandIn {
using namespace Messages;

PERSISTED_FIELDS(QuestSlot, userId, type, isDone)
PERSISTED_FIELDS(QuestBoard, slotCount, targets, taken, nextMateTime)
PERSISTED_FIELDS(ChestClaims, bits, teamId)
REGISTER_FEATURE(TeamQuestRules);

namespace {

enum Status { Success, Error = 2, AlreadySame, UserNotEligible, TeamNotEligible, OperationNotEligible, Restrained };
enum Operation { NoOperation = -1, Reserve, Cancel, Switch, Claim };
enum SlotState { Available, Reserved, Done };

constexpr int SlotsPerMember = 2, FewestSlotsPerKind = 2, MostSlotsPerKind = 5;

auto FindHeld(QuestBoard& board, int64_t userId) {
    return std::ranges::find_if(board.taken,
                                [=](const QuestSlot& slot) { return slot.userId == userId && !slot.isDone; });
}

/// One mate takes or completes a quest this often: each of them about twice a day.
int64_t MateInterval(const Team& team) { return Day / 2 / int64_t(team.members.size()); }

bool HasCompleted(const QuestBoard& board, int64_t userId, int type) {
    return std::ranges::any_of(
        board.taken, [=](const QuestSlot& slot) { return slot.userId == userId && slot.type == type && slot.isDone; });
}

bool HasRealPlayer(const QuestBoard& board, int type) {
    return std::ranges::any_of(board.taken, [=](const QuestSlot& slot) {
        return slot.type == type && !SimulatedPlayers::IsSimulated(slot.userId);
    });
}

}  // namespace

TeamQuestRules::TeamQuestRules(Server& owner) : Feature(owner) {
    Persist("teamQuestBoards", _boards);
    Persist("teamQuestClaims", _claims);
    On(&TeamQuestRules::Info);
    On(&TeamQuestRules::JoinRow);
    On(&TeamQuestRules::SyncQuest);
    On(&TeamQuestRules::SyncChests);
}

// ---- rows ----

template <class InfoMeta> void TeamQuestRules::Describe(const Player& player, const Context& context, InfoMeta& info) {
    info.set_teamchestclaimstate(_claims[context.event.id][player.id].bits);
    if (!context.board) return;
    TeamQuestTeamInfoMeta& team = *info.mutable_teaminfometa();
    team.set_initialquestcount(context.board->slotCount);
    team.set_progress(int(std::ranges::count_if(context.board->taken, &QuestSlot::isDone)));
    for (const int target : context.board->targets) team.add_targetcounts(target);
    for (const QuestSlot& slot : context.board->taken) {
        TeamQuestQuestInfoMeta& entry = *team.add_questinfometa();
        entry.set_userid(slot.userId);
        entry.set_questtype(slot.type);
        entry.set_state(slot.isDone ? Done : Reserved);
    }
}

void TeamQuestRules::Info(Player& player, const GetTeamQuestInfoMessage& request,
                          GetTeamQuestInfoResponseMessage& reply) {
    const Context context = Open(player, request.eventid());
    reply.set_status(context.status);
    if (context.status == Success) Describe(player, context, *reply.mutable_infometa());
}

void TeamQuestRules::JoinRow(Player& player, const JoinTeamQuestMessage&, JoinTeamQuestResponseMessage& reply) {
    Context context = Open(player, server.Calendar().Running(EventKind::TeamQuest, server.Now()).id);
    if (context.status != Success) return reply.set_status(context.status);
    if (!context.board && context.team->members.size() < MinMembers) return reply.set_status(TeamNotEligible);
    reply.set_status(context.board ? AlreadySame : Success);
    context.board = &Join(*context.team);
    PlayMates(context);
    Describe(player, context, *reply.mutable_infometa());
}

void TeamQuestRules::SyncQuest(Player& player, const SyncTeamQuestActiveQuestMessage& request,
                               SyncTeamQuestActiveQuestResponseMessage& reply) {
    const Context context = Open(player, request.eventid());
    reply.set_operation(NoOperation);
    if (context.status != Success) return reply.set_status(context.status);
    if (!context.board || server.Now() >= context.event.end) return reply.set_status(Error);
    const auto [status, operation] = ChangeQuest(*context.board, player.id, request.questtype(), request.state());
    reply.set_status(status);
    reply.set_operation(operation);
    Describe(player, context, *reply.mutable_teaminfometa());
}

void TeamQuestRules::SyncChests(Player& player, const SyncTeamQuestTeamRewardClaimMessage& request,
                                SyncTeamQuestTeamRewardClaimResponseMessage& reply) {
    const Context context = Open(player, request.eventid());
    if (context.status != Success) return reply.set_status(context.status);
    ChestClaims& claims = _claims[context.event.id][player.id];
    reply.set_status(claims.bits == request.teamrewardstate() ? AlreadySame : Success);
    claims = {claims.bits | request.teamrewardstate(), context.team->id};
    Describe(player, context, *reply.mutable_teaminfometa());
}

// ---- boards ----

TeamQuestRules::Context TeamQuestRules::Open(const Player& player, int64_t eventId) {
    Context context{.event = server.Calendar().WithId(EventKind::TeamQuest, int(eventId)),
                    .team = server.Get<TeamRules>().TeamOf(player.id)};
    if (!context.team) return {.status = UserNotEligible};
    const ChestClaims& claims = _claims[context.event.id][player.id];
    if (claims.bits != 0 && claims.teamId != context.team->id) return {.status = Restrained};

    auto& boards = _boards[context.event.id];
    const auto found = boards.find(context.team->id);
    if (found == boards.end()) return context;
    context.board = &found->second;
    FreeAbandonedSlots(*context.board, context.team->id);
    PlayMates(context);
    return context;
}

/// Otherwise a player who left and came back before anybody looked at the board would still hold their quest.
void TeamQuestRules::Advance() {
    const auto boards = _boards.find(server.Calendar().Running(EventKind::TeamQuest, server.Now()).id);
    if (boards == _boards.end()) return;
    for (auto& [teamId, board] : boards->second) FreeAbandonedSlots(board, teamId);
}

void TeamQuestRules::FreeAbandonedSlots(QuestBoard& board, int64_t teamId) {
    std::erase_if(board.taken, [&](const QuestSlot& slot) {
        if (slot.isDone) return false;
        const Team* const team = server.Get<TeamRules>().TeamOf(slot.userId);
        return !team || team->id != teamId;
    });
}

QuestBoard& TeamQuestRules::Join(const Team& team) {
    const ScheduledEvent event = server.Calendar().Running(EventKind::TeamQuest, server.Now());
    const auto [entry, isNew] = _boards[event.id].try_emplace(team.id);
    QuestBoard& board = entry->second;
    if (!isNew) return board;
    const int kinds = int(QuestTypes().size());
    board.slotCount =
        std::clamp(SlotsPerMember * int(team.members.size()), FewestSlotsPerKind * kinds, MostSlotsPerKind * kinds);
    const int last = std::max(3, board.slotCount - kinds + 1);
    board.targets = {last / 3, 2 * last / 3, last};
    // On the first day the mates start when the quest is opened. Whoever opens it later finds them at work since the
    // end of that day, or since the team was founded.
    const int64_t mateStart = std::max(event.start + Day, team.foundingTime);
    board.nextMateTime = std::min(server.Now(), mateStart) + MateInterval(team);
    return board;
}

std::pair<int, int> TeamQuestRules::ChangeQuest(QuestBoard& board, int64_t userId, int type, int state) {
    const auto held = FindHeld(board, userId);
    const bool holdsAny = held != board.taken.end(), holdsThis = holdsAny && held->type == type;
    if (state == Done) {
        if (holdsThis) held->isDone = true;
        return {holdsThis ? Success : HasCompleted(board, userId, type) ? AlreadySame : OperationNotEligible, Claim};
    }
    if (state == Available) {
        if (holdsThis) board.taken.erase(held);
        return {holdsThis ? Success : OperationNotEligible, Cancel};
    }
    if (holdsThis) return {AlreadySame, Reserve};
    const Operation operation = holdsAny ? Switch : Reserve;
    if (FreeSlots(board, type) < 1 || HasCompleted(board, userId, type)) return {OperationNotEligible, operation};
    if (holdsAny) board.taken.erase(held);
    board.taken.push_back({userId, type});
    return {Success, operation};
}

void TeamQuestRules::PlayMates(const Context& context) {
    QuestBoard& board = *context.board;
    std::vector<int64_t> mates;
    if (!server.Get<TeamRules>().areMatesMuted)
        std::ranges::copy_if(context.team->members, std::back_inserter(mates), SimulatedPlayers::IsSimulated);
    const int64_t until = std::min(server.Now(), context.event.end);
    if (board.nextMateTime > until) return;

    const std::vector<int> allTypes = QuestTypes();
    std::vector<int> open;  // the kinds that have a slot to spare
    const auto findOpen = [&] {
        open = allTypes;
        std::erase_if(open, [&](int type) { return FreeSlots(board, type) < (HasRealPlayer(board, type) ? 1 : 2); });
    };
    findOpen();
    for (; board.nextMateTime <= until; board.nextMateTime += MateInterval(*context.team)) {
        if (mates.empty()) continue;
        SeededRandom random = server.RandomFor("team quest", {context.team->id, board.nextMateTime});
        const auto pick = [&](const auto& list) { return list[size_t(random.Between(0, int(list.size()) - 1))]; };
        const int64_t mate = pick(mates);
        if (const auto held = FindHeld(board, mate); held != board.taken.end()) {
            held->isDone = true;
        } else if (!open.empty()) {
            ChangeQuest(board, mate, pick(open), Reserved);
            findOpen();
        }
    }
}

std::vector<int> TeamQuestRules::QuestTypes() {
    const auto data = nlohmann::json::parse(server.Calendar()[EventKind::TeamQuest].data, nullptr, false);
    std::vector<int> types;
    if (data.contains("quests"))
        for (const auto& quest : data["quests"]) types.push_back(quest.value("questType", 0));
    return types;
}

/// The slots are shared out as the game does it: evenly, with the rest going to the first kinds.
int TeamQuestRules::FreeSlots(const QuestBoard& board, int type) {
    const std::vector<int> types = QuestTypes();
    const int kinds = int(types.size()), index = int(std::ranges::find(types, type) - types.begin());
    if (index == kinds) return 0;
    const int share = board.slotCount / kinds + (index < board.slotCount % kinds ? 1 : 0);
    return share - int(std::ranges::count(board.taken, type, &QuestSlot::type));
}

}  // namespace StandIn
