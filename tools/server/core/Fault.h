#pragma once

#include <functional>
#include <string>

#include "protocol/MessageCatalogue.h"
#include "protocol/MessageCodec.h"

namespace StandIn {

/// Something that goes wrong with the next requests; see `Server::Order`.
///
///     server.Order(Fault{Fault::ReplyLost}.For<SyncInventoryMessage>().Times(2));
///     server.Order(Fault::Edit<PingResponseMessage>([](auto& reply) { reply.set_command(1); }));
struct Fault {
    enum Kind {
        // The request is not applied. Requests on the channel know `ResultCode` and `Silence`.
        NoConnection,
        HttpError,   // status 500
        ResultCode,  // with `code`
        Silence,
        TokenRevoked,
        UserForgotten,  // the player's session and inventory are erased
        OutOfSync,      // until the next full sync; `data` is the `lastDeviceId`
        // The request is applied.
        ReplyLost,
        ReplyLate,    // by `seconds`
        GarbageBody,  // on the channel, a garbage frame
        CutBody,
        GarbageData,
        AnswerMissing,
        AnswerDoubled,
        AnswerEdited,  // see `Edit` and `Replace`
        // The channel only.
        ChannelRefused,
        ChannelConnectIgnored,
        ChannelDropped,  // at the next request, which is not applied
        ChannelWrongType,
    };
    static constexpr int Always = 1 << 30;

    Kind kind = NoConnection;
    int code = 0;
    double seconds = 0;
    std::string data;

    int count = 1;
    /// 0 for any player.
    int64_t userId = 0;
    /// Only requests that carry this message or are answered with it; faults of a single answer hit that one. When
    /// null, any request of commands, but no plain request and none on the channel.
    const google::protobuf::Message* message = nullptr;
    /// Only plain requests whose path starts with this.
    std::string path;
    std::function<void(google::protobuf::Message& reply)> edit;

    template <class M> Fault For() const { return With(&Fault::message, &Protocol::Payload<M>::Empty()); }
    Fault ForPlayer(int64_t id) const { return With(&Fault::userId, id); }
    Fault ForPath(std::string start) const { return With(&Fault::path, std::move(start)); }
    Fault Times(int times) const { return With(&Fault::count, times); }

    /// Changes the next reply of that type before it leaves: another status, broken JSON in one field, and so on.
    template <class Reply> static Fault Edit(std::function<void(Reply&)> change) {
        return Fault{.kind = AnswerEdited,
                     .edit = [change](auto& reply) { change(Protocol::Payload<Reply>::From(reply)); }}
            .template For<Reply>();
    }
    template <class Reply> static Fault Replace(Reply replacement) {
        return Edit<Reply>([replacement](Reply& reply) { reply = replacement; });
    }

    /// Bytes that no message can be decoded from.
    static std::string Garbage() { return std::string(16, '\xff'); }

private:
    template <class T> Fault With(T Fault::* field, T value) const {
        Fault changed = *this;
        changed.*field = std::move(value);
        return changed;
    }
};

}  // namespace StandIn
