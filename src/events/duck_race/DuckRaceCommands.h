#pragma once

#include "backend/channel/Command.h"
#include "backend/channel/CommandCallback.h"
#include "events/duck_race/DuckRaceMetaDao.h"

namespace Tessar::Protobuf::Messages {
class DuckRaceInfoMeta;
}

/// Asks for the player's try in one race.
class GetDuckRaceInfoCommand final
    : public CommandOf<Messages::DuckRaceInfoMessage, Messages::DuckRaceInfoResponseMessage> {
public:
    explicit GetDuckRaceInfoCommand(int eventId) : _eventId(eventId) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const int _eventId;
};

/// Starts the next try. An answer without opponents counts as a failure.
class JoinDuckRaceCommand final
    : public CommandOf<Messages::JoinDuckRaceMessage, Messages::JoinDuckRaceResponseMessage> {
public:
    using InfoCallback = CommandCallback<const Messages::DuckRaceInfoMeta&>;

    /// `mergedTryCount` is that of the try before; the server answers with the next one. `onFail` also runs if
    /// `onSuccess` throws, so that the join is repeated.
    JoinDuckRaceCommand(const DuckRaceMetaEntity& record, int mergedTryCount, InfoCallback onSuccess,
                        CommandCallback<> onFail)
        : _record(record),
          _mergedTryCount(mergedTryCount),
          _onSuccess(std::move(onSuccess)),
          _onFail(std::move(onFail)) {}

private:
    void Fill(Request& request) const override;
    bool IsComplete(const Reply& reply) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { _onFail(); }

    const DuckRaceMetaEntity _record;
    const int _mergedTryCount;
    const InfoCallback _onSuccess;
    const CommandCallback<> _onFail;
};

/// Reports the try as it was when the command was created.
class SetDuckRaceStateCommand final
    : public CommandOf<Messages::SetDuckRaceStateMessage, Messages::SetDuckRaceStateResponseMessage> {
public:
    explicit SetDuckRaceStateCommand(const DuckRaceMetaEntity& record) : _record(record) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;

    const DuckRaceMetaEntity _record;
};
