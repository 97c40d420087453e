#pragma once

#include "events/champions_league/GetChampionsLeagueInfoCommand.h"

struct ChampionsLeagueMetaEntity;

/// Asks for a place in a group of the running league. A player who has one gets the same again.
class JoinChampionsLeagueCommand final
    : public CommandOf<Messages::JoinChampionsLeagueMessage, Messages::JoinChampionsLeagueResponseMessage> {
public:
    using OnResponse = GetChampionsLeagueInfoCommand::OnResponse;

    JoinChampionsLeagueCommand(int level, OnResponse onResponse) : _level(level), _onResponse(std::move(onResponse)) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onResponse(ResultConnectionFailure, nullptr); }

    const int _level;
    const OnResponse _onResponse;
};

/// Reports the trophies and the stage that the record holds when the command is made.
class SyncChampionsLeagueProgressCommand final
    : public CommandOf<Messages::SyncChampionsLeagueProgressMessage,
                       Messages::SyncChampionsLeagueProgressResponseMessage> {
public:
    explicit SyncChampionsLeagueProgressCommand(const ChampionsLeagueMetaEntity& meta);

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int _eventId, _progress, _stage, _level;
};

/// Tells the server that the result was taken. The claim holds whatever it answers.
class SyncChampionsLeagueClaimedCommand final : public CommandOf<Messages::SyncChampionsLeagueClaimedMessage,
                                                                 Messages::SyncChampionsLeagueClaimedResponseMessage> {
public:
    explicit SyncChampionsLeagueClaimedCommand(int64_t eventId) : _eventId(eventId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int64_t _eventId;
};
