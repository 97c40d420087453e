#include "server/core/Server.h"

#include "server/core/CommandEnvelope.h"
#include "server/core/Persist.h"
#include "server/core/TeamChannel.h"

namespace StandIn {

PERSISTED_FIELDS(Player, id, name, avatarId, level, loginId, token, deviceId, syncId, confirmedSyncId, zoneOffset,
                 lastCLEnteredLevel, lastDailyClaimTime)

Server::Server(Options options)
    : _options(std::move(options)),
      _simulated(_options.seed, _options.avatarCount),
      _channel(std::make_unique<TeamChannel>(*this)) {
    AddState("players", {.save = [this](auto& json) { json = _players; },
                         .load = [this](const auto& json) { json.get_to(_players); }});
    for (const auto& [type, make] : Factories()) _features[type] = make(*this);
}

Server::~Server() = default;

std::map<std::type_index, Server::Factory>& Server::Factories() {
    static std::map<std::type_index, Factory> factories;
    return factories;
}

PlainAnswer Server::Answer(const PlainRequest& request) {
    const std::string path = request.Path();
    if (request.method == "POST" && (path == "/app/command" || path == "/app/lcommand"))
        return CommandEnvelope(*this).Answer(request);

    AddRecord({.target = request.target, .data = request.body});
    const auto fault = TakeFault(0, [&](const Fault& f) { return !f.path.empty() && path.starts_with(f.path); });
    return AnswerDespite(fault, [&] { return AnswerPlain(request); });
}

PlainAnswer Server::AnswerPlain(const PlainRequest& request) {
    const std::string path = request.Path();
    if (request.method == "HEAD" && path == "/") return {};
    // A longer prefix sorts after a shorter one.
    for (auto row = _paths.rbegin(); row != _paths.rend(); ++row)
        if (path.starts_with(row->first)) return row->second(request);
    return {.status = 404};
}

void Server::Advance() {
    _channel->Advance();
    if (std::exchange(_lastAdvanceTime, Now()) != Now()) ForEachFeature(&Feature::Advance);
}

void Server::ForEachFeature(const std::function<void(Feature&)>& visit) {
    for (const auto& [type, feature] : _features) visit(*feature);
}

std::string Server::SaveState() const {
    nlohmann::json json;
    for (const auto& [key, state] : _states) state.save(json[key]);
    return json.dump(1, ' ', false, nlohmann::json::error_handler_t::replace);
}

void Server::LoadState(const std::string& text) {
    const nlohmann::json json = nlohmann::json::parse(text);
    if (!json.contains("players")) throw std::runtime_error("there are no players in it");
    for (const auto& [key, state] : _states)
        if (json.contains(key)) state.load(json[key]);
}

Player* Server::FindPlayer(int64_t id) {
    const auto found = _players.find(id);
    return found == _players.end() ? nullptr : &found->second;
}

Profile Server::ProfileOf(int64_t id) const {
    if (SimulatedPlayers::IsSimulated(id)) return _simulated[id];
    return _players.contains(id) ? Profile(_players.at(id)) : Profile{.id = id};
}

std::string Server::MakeToken() {
    return "token-" + std::to_string(RandomFor("token", {NowInMilliseconds(), ++_tokenCount}).Next());
}

void Server::AddRow(const Message& request, Row row) {
    if (!_rows.emplace(&request, std::move(row)).second)
        throw std::logic_error("two features answer " + request.GetTypeName());
}

void Server::AddPath(std::string path, std::function<PlainAnswer(const PlainRequest&)> row) {
    if (!_paths.emplace(path, std::move(row)).second) throw std::logic_error("two features answer " + path);
}

void Server::AddState(std::string key, State state) {
    if (!_states.emplace(key, std::move(state)).second) throw std::logic_error("two features store " + key);
}

void Server::RunRow(Player& player, Message& request, Message* reply) {
    const Message* const empty = request.GetReflection()->GetMessageFactory()->GetPrototype(request.GetDescriptor());
    if (const auto row = _rows.find(empty); row != _rows.end()) row->second(player, request, reply);
}

void Server::AddRecord(Record record) {
    if (_options.recordsRequests) _requests.push_back(std::move(record));
}

std::optional<Fault> Server::TakeFault(int64_t userId, const std::function<bool(const Fault&)>& fits) {
    const auto found = std::ranges::find_if(
        _faults, [&](const Fault& fault) { return (fault.userId == 0 || fault.userId == userId) && fits(fault); });
    if (found == _faults.end()) return std::nullopt;
    const Fault fault = *found;
    if (--found->count <= 0) _faults.erase(found);
    return fault;
}

}  // namespace StandIn
