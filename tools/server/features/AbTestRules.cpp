#include "server/features/AbTestRules.h"

#include <nlohmann/json.hpp>

namespace StandIn {

using nlohmann::json;

static constexpr const char* FilePath = "abtests/";

static json Describe(const AbTestRules::Test& test, const std::string& fileHost) {
    json variant = {{"variant_id", test.variantId}, {"variant_name", "variant" + test.variantId}};
    if (test.type == "level" || test.type == "level_moves")
        variant["file_url"] = test.fileUrl.value_or(fileHost + FilePath + "?id=" + test.id);
    else
        variant["file_content"] = test.data;
    json conditions = json::array();
    for (const auto& [name, value] : test.conditions)
        conditions.push_back({{"condition_name", name}, {"condition_value", value}});
    return {{"abtest_id", test.id},
            {"abtest_name", "test" + test.id},
            {"test_types", json::array({test.type})},
            {"conditions", conditions},
            {"variant", variant}};
}

/// Looks for the id in "abtest_ids":"3,12".
static bool IsAskedFor(const std::string& id, const std::string& parameters) {
    const std::string key = R"("abtest_ids":")";
    const size_t found = parameters.find(key);
    if (found == std::string::npos) return false;
    const size_t start = found + key.size();
    const std::string ids = parameters.substr(start, parameters.find('"', start) - start);
    return ("," + ids + ",").find("," + id + ",") != std::string::npos;
}

AbTestRules::AbTestRules(Server& owner) : Feature(owner) {
    OnPath("/api/v1/", &AbTestRules::Call);
    OnPath(std::string("/") + FilePath, &AbTestRules::File);
}

PlainAnswer AbTestRules::Call(const PlainRequest& request) {
    const std::string method = request.Parameter("method"), parameters = request.Parameter("params");
    json reply = {{"jsonrpc", "2.0"}};
    if (method == "AB.getTests") {
        reply["id"] = request.Parameter("id");
        reply["result"] = json::array();
        for (const Test& test : Tests)
            if (test.isRunning) reply["result"].push_back(Describe(test, FileHost));
    } else if (method == "AB.getTestDetails") {
        reply["result"] = json::array();
        for (const Test& test : Tests)
            if (IsAskedFor(test.id, parameters))
                reply["result"].push_back(
                    {{"abtest_id", test.id}, {"abtest_name", "test" + test.id}, {"is_running", test.isRunning}});
    } else if (method == "AB.setVariantOfUser") {
        if (SetVariantErrorCode != 0) reply["error"] = {{"code", SetVariantErrorCode}, {"message", "Refused"}};
    } else {
        return {.status = 404};
    }
    Calls[method].push_back(parameters);
    return {.body = reply.dump(-1, ' ', false, json::error_handler_t::replace)};
}

PlainAnswer AbTestRules::File(const PlainRequest& request) {
    for (const Test& test : Tests)
        if (test.id == request.Parameter("id")) return {.body = test.data};
    return {.status = 404};
}

REGISTER_FEATURE(AbTestRules);

}  // namespace StandIn
