#pragma once

#include "backend/channel/Command.h"

struct TrophyTournamentMetaEntity;

/// Asks for the player's state and rank. Group 0 means the running tournament, and always brings the participants.
class GetTrophyTournamentInfoCommand final
    : public CommandOf<Messages::TrophyTournamentInfoMessage, Messages::TrophyTournamentInfoResponseMessage> {
public:
    /// `eventId` is not sent; it names the record that takes the reply.
    GetTrophyTournamentInfoCommand(int eventId, int64_t groupId, bool sendParticipantList)
        : _eventId(eventId), _groupId(groupId), _wantsParticipants(sendParticipantList || groupId == 0) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override;

    const int _eventId;
    const int64_t _groupId;
    const bool _wantsParticipants;
};

/// Reports the trophies that the record holds when the command is made.
class SyncTrophyTournamentProgressCommand final
    : public CommandOf<Messages::SyncTrophyTournamentProgressMessage,
                       Messages::SyncTrophyTournamentProgressResponseMessage> {
public:
    explicit SyncTrophyTournamentProgressCommand(const TrophyTournamentMetaEntity& meta);

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int _eventId;
    const int64_t _groupId;
    const int _progress, _level;
};

/// Tells the server that the result was taken. The claim holds whatever it answers.
class SyncTrophyTournamentClaimedCommand final
    : public CommandOf<Messages::SyncTrophyTournamentClaimedMessage,
                       Messages::SyncTrophyTournamentClaimedResponseMessage> {
public:
    explicit SyncTrophyTournamentClaimedCommand(int64_t groupId) : _groupId(groupId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply&) override {}

    const int64_t _groupId;
};
