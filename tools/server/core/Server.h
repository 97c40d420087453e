#pragma once

#include <functional>
#include <map>
#include <memory>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <typeindex>

#include "server/core/Fault.h"
#include "server/core/PlainHttp.h"
#include "server/core/SimulatedPlayers.h"

namespace StandIn {

namespace Messages = Tessar::Protobuf::Messages;
namespace SocketMessages = Tessar::Protobuf::Socket::Messages;

class Feature;
class TeamChannel;

/// A stand-in for the backend, without threads, sockets or files. It holds what all features share; the rules are in
/// the features.
class Server {
public:
    using Message = google::protobuf::Message;

    struct Options {
        std::function<int64_t()> clock;  // Unix milliseconds
        uint64_t seed = 1;
        int avatarCount = 20;  // ids from 1
        int badgeCount = 20;   // ids from 0
        /// Keeps every request for `Requests`, without limit.
        bool recordsRequests = true;
    };
    /// A command, a request on the channel, or a plain request. Those that were refused or lost are recorded too.
    struct Record {
        int64_t userId = 0;
        std::string target;
        const Message* message = nullptr;  // the empty message of its type; null for a plain request
        std::string data;
    };

    explicit Server(Options options);
    Server(const Server&) = delete;
    ~Server();

    // ---- for the transport ----

    PlainAnswer Answer(const PlainRequest& request);
    TeamChannel& Channel() { return *_channel; }
    /// Call it often; it does the work that is due.
    void Advance();
    std::string SaveState() const;
    /// Throws if the text is not a saved state.
    void LoadState(const std::string& text);

    // ---- for features ----

    int64_t NowInMilliseconds() const { return _options.clock(); }
    int64_t Now() const { return NowInMilliseconds() / 1000; }
    StandIn::Calendar& Calendar() { return _calendar; }
    int BadgeCount() const { return _options.badgeCount; }
    SeededRandom RandomFor(std::string_view purpose, std::initializer_list<int64_t> ids = {}) const {
        return {_options.seed, purpose, ids};
    }
    const SimulatedPlayers& Simulated() const { return _simulated; }
    std::map<int64_t, Player>& Players() { return _players; }
    Player* FindPlayer(int64_t id);
    /// Of a real or simulated player; only the id is set if there is no such player.
    Profile ProfileOf(int64_t id) const;
    /// A new token for a session or the channel.
    std::string MakeToken();
    /// Another feature. Don't call it from a feature's constructor.
    template <class F> F& Get() { return static_cast<F&>(*_features.at(typeid(F))); }
    /// Calls `visit` for every feature, in the order of their names.
    void ForEachFeature(const std::function<void(Feature&)>& visit);

    // ---- for tests ----

    void Order(Fault fault) { _faults.push_back(std::move(fault)); }
    bool HasOrderedFaults() const { return !_faults.empty(); }
    void ClearFaults() { _faults.clear(); }
    std::vector<Record>& Requests() { return _requests; }
    /// The recorded requests of one type, oldest first.
    template <class M> std::vector<M> Received() const {
        std::vector<M> found;
        for (const Record& record : _requests)
            if (record.message == &Protocol::Payload<M>::Empty())
                found.push_back(Protocol::Decode<M>(record.data).value());
        return found;
    }

    // ---- for `Feature` and the two envelopes ----

    /// `reply` is null for a request whose reply has no message.
    using Row = std::function<void(Player& player, Message& request, Message* reply)>;
    struct State {
        std::function<void(nlohmann::json&)> save;
        std::function<void(const nlohmann::json&)> load;
    };
    template <class F> static bool Register() {
        return Factories().emplace(typeid(F), [](Server& server) { return std::make_unique<F>(server); }).second;
    }
    void AddRow(const Message& request, Row row);
    void AddPath(std::string path, std::function<PlainAnswer(const PlainRequest&)> row);
    void AddState(std::string key, State state);
    /// Leaves the reply empty if no feature has a row for the request.
    void RunRow(Player& player, Message& request, Message* reply);
    void AddRecord(Record record);
    /// Uses up and returns the first ordered fault that is for this player and `fits`.
    std::optional<Fault> TakeFault(int64_t userId, const std::function<bool(const Fault&)>& fits);

private:
    using Factory = std::function<std::unique_ptr<Feature>(Server&)>;
    static std::map<std::type_index, Factory>& Factories();
    PlainAnswer AnswerPlain(const PlainRequest& request);

    const Options _options;
    const SimulatedPlayers _simulated;
    StandIn::Calendar _calendar;
    std::map<int64_t, Player> _players;
    std::unique_ptr<TeamChannel> _channel;
    int64_t _tokenCount = 0;
    int64_t _lastAdvanceTime = 0;

    std::map<const Message*, Row> _rows;  // by the empty message of the request's type
    std::map<std::string, std::function<PlainAnswer(const PlainRequest&)>> _paths;
    std::map<std::string, State> _states;
    std::map<std::type_index, std::unique_ptr<Feature>> _features;

    std::vector<Fault> _faults;
    std::vector<Record> _requests;
};

}  // namespace StandIn
