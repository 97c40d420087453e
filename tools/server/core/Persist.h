#pragma once
// Lets features keep their state in the server's file. Include it in source files only: it is slow to compile.

#include <google/protobuf/message.h>

#include <nlohmann/json.hpp>
#include <optional>

#include "server/core/Feature.h"

/// Makes a struct with public fields storable: `PERSISTED_FIELDS(Team, name, members)`, in the struct's namespace.
/// Fields may be numbers, UTF-8 strings, enums, protocol messages, such structs, and optionals, vectors, sets and maps
/// of these. A field that the file lacks keeps its default.
#define PERSISTED_FIELDS NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT

namespace StandIn {

nlohmann::json MessageToJson(const google::protobuf::Message& message);
/// Throws if `json` does not describe such a message.
void MessageFromJson(const nlohmann::json& json, google::protobuf::Message& message);

template <class T> void Feature::Persist(std::string key, T& member) {
    server.AddState(std::move(key), {.save = [&member](nlohmann::json& json) { json = member; },
                                     .load = [&member](const nlohmann::json& json) { member = json.get<T>(); }});
}

}  // namespace StandIn

template <class M>
struct nlohmann::adl_serializer<M, std::enable_if_t<std::is_base_of_v<google::protobuf::Message, M>>> {
    static void to_json(json& to, const M& message) { to = StandIn::MessageToJson(message); }
    static void from_json(const json& from, M& message) { StandIn::MessageFromJson(from, message); }
};

template <class T> struct nlohmann::adl_serializer<std::optional<T>> {
    static void to_json(json& to, const std::optional<T>& value) { to = value ? json(*value) : json(); }
    static void from_json(const json& from, std::optional<T>& value) {
        value = from.is_null() ? std::nullopt : std::optional<T>(from.get<T>());
    }
};
