/*
 * Walks down a path of names in a JSON tree, making missing members on the way, and splits text
 * nodes.
 */
#include "app/text/JsonUtils.h"
#include "app/text/TextUtils.h"

void JsonUtils::AddIntArray(Json& jsonObject, std::span<const std::string_view> nodeNames, std::span<const int> list) {
    Json* node = &jsonObject;
    for (const std::string_view name : nodeNames) {
        Json* const member = node->FindToChange(name);
        node = member ? member : &node->Set(name, Json());
    }
    // A node of another kind, such as one just made, is replaced, and its old value is lost.
    if (!node->IsList()) *node = Json::List();
    for (const int number : list) node->Add(number);
}

std::vector<std::string> JsonUtils::Split(const Json& jsonNode, char separator) {
    const std::vector<std::string_view> parts = TextUtils::Split(jsonNode.Text(), separator);
    return {parts.begin(), parts.end()};
}
