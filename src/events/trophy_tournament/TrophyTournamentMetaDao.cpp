#include "events/trophy_tournament/TrophyTournamentMetaDao.h"

#include "data/user/UserService.h"
#include "events/trophy_tournament/TrophyTournamentEventDao.h"
#include "protocol/events/trophyTournamentParticipantMeta.pb.h"

using Participant = TrophyTournamentParticipant;

Participant::TrophyTournamentParticipant(const Tessar::Protobuf::Messages::TrophyTournamentParticipantMeta& message)
    : UserId(message.userid()),
      Nickname(message.nickname()),
      Progress(message.progress()),
      UpdateTime(message.updatetime()),
      TeamName(message.teamname()),
      TeamBadgeId(message.teambadgeid()) {}

int Participant::Compare(const Participant& a, const Participant& b) {
    const auto order = std::tie(b.Progress, b.UpdateTime, a.UserId) <=> std::tie(a.Progress, a.UpdateTime, b.UserId);
    return order < 0 ? -1 : order > 0 ? 1 : 0;
}

void TrophyTournamentMetaEntity::UpdateParticipantList(Participants participants) {
    const int64_t playerId = UserService::Instance().UserId();
    for (const Participant& participant : participants)
        if (participant.UserId == playerId) Progress = std::max(Progress, participant.Progress);
    std::ranges::sort(participants, [](const auto& a, const auto& b) { return Participant::Compare(a, b) < 0; });
    const auto own = std::ranges::find(participants, playerId, &Participant::UserId);
    if (Rank < 1 && own != participants.end()) Rank = int(own - participants.begin()) + 1;
    _participants = std::move(participants);
}

TrophyTournamentMetaDao::TrophyTournamentMetaDao(DatabaseService& database)
    : DefaultCachedDao(
          database, "trophy_tournament_meta",
          "(id INTEGER NOT NULL PRIMARY KEY, group_id INTEGER NOT NULL,progress INTEGER NOT NULL,"
          "rank INTEGER NOT NULL,try_count INTEGER NOT NULL,state INTEGER NOT NULL,sync INTEGER NOT NULL);") {}

TrophyTournamentMetaDao::Entity TrophyTournamentMetaDao::GetLastJoinedEntry() {
    return SelectFirst("WHERE state = ? ORDER BY id DESC LIMIT 1", {TrophyTournamentState::Joined});
}

TrophyTournamentMetaDao::Entity TrophyTournamentMetaDao::GetActiveEntry() {
    const auto running = TrophyTournamentEventDao::Instance().GetActiveEntry();
    return running && running->Id != -1 ? FindByPrimaryKey(running->Id) : nullptr;
}
