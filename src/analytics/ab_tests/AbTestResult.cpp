#include "analytics/ab_tests/AbTestResult.h"

#include "analytics/payloads/JsonBuilding.h"
#include "app/log/LogManager.h"
#include "engine/util/Numbers.h"

/// Also accepts a number where a string is expected.
static std::string TextOf(const Json& value) { return value.IsNumber() ? value.Dump() : value.Text(); }

AbTestResult AbTestResult::FromJson(const Json& json) {
    AbTestResult test{.abtest_id = TextOf(json["abtest_id"]), .abtest_name = TextOf(json["abtest_name"])};
    if (const Json& variant = json["variant"]; variant.IsObject()) {
        test.variant = {TextOf(variant["variant_id"]), TextOf(variant["variant_name"]), variant["file_url"].Text()};
        if (variant["file_content"].IsText()) test.variant->file_content = variant["file_content"].Text();
    }
    for (const Json& condition : json["conditions"].Items())
        test.conditions.push_back({condition["condition_name"].Text(), TextOf(condition["condition_value"])});
    if (json["test_types"].IsList()) test.test_types.emplace();
    for (const Json& type : json["test_types"].Items()) test.test_types->push_back(type.Text());
    return test;
}

Json AbTestResult::ToJson() const {
    Json json = JsonObject({{"abtest_id", abtest_id}, {"abtest_name", abtest_name}});
    if (variant)
        json.Set("variant",
                 JsonObject({{"variant_id", variant->variant_id},
                             {"variant_name", variant->variant_name},
                             {"file_url", variant->file_url},
                             {"file_content", variant->file_content ? Json(*variant->file_content) : Json()}}));
    if (test_types) json.Set("test_types", JsonList(*test_types));
    Json& list = json.Set("conditions", Json::List());
    for (const auto& [name, value] : conditions)
        list.Add(JsonObject({{"condition_name", name}, {"condition_value", value}}));
    return json;
}

ConditionResult AbTestResult::GetResultStatus(const AbTestPlayer& player) const {
    ConditionResult status = ConditionResult::Process;
    for (const AbTestCondition& condition : conditions) {
        const ConditionResult result = condition.IsConditionMet(player);
        LogManager::LogInfo(LogTag::AbTest,
                            Format("Evaluating condition: {0} with value: {1}. Result: {2}", condition.condition_name,
                                   condition.condition_value, EnumName(result)));
        if (result == ConditionResult::Discard) return result;
        if (result == ConditionResult::Save) status = result;
    }
    return status;
}

int AbTestResult::Id() const {
    int id = 0;
    if (!ParseNumber(abtest_id, id) || id < 0) throw std::invalid_argument("the test's id is not a number");
    return id;
}
