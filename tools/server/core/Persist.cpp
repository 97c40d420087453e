#include "server/core/Persist.h"

#include <google/protobuf/util/json_util.h>

namespace StandIn {

nlohmann::json MessageToJson(const google::protobuf::Message& message) {
    std::string text;
    if (!google::protobuf::util::MessageToJsonString(message, &text).ok())
        throw std::runtime_error("can't write a " + message.GetTypeName());
    return nlohmann::json::parse(text);
}

void MessageFromJson(const nlohmann::json& json, google::protobuf::Message& message) {
    if (!google::protobuf::util::JsonStringToMessage(json.dump(), &message).ok())
        throw std::runtime_error("can't read a " + message.GetTypeName());
}

}  // namespace StandIn
