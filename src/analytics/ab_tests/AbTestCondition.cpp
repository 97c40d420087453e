#include "analytics/ab_tests/AbTestCondition.h"

#include "app/platform/Constants.h"
#include "app/text/TextUtils.h"
#include "data/inventory/InventoryService.h"
#include "engine/util/Numbers.h"
#include "engine/util/Unicode.h"

using enum ConditionResult;

namespace {

struct Comparison {
    explicit Comparison(std::string text) : value(std::move(text)) {
        std::erase_if(value, [](unsigned char c) { return std::isspace(c); });
        if (value.empty()) throw std::invalid_argument("a condition has no value");
        if (value[0] != '<' && value[0] != '=' && value[0] != '>') return;
        operation = value[0];
        value.erase(0, 1);
    }

    template <class T> bool Holds(const T& actual, const T& limit) const {
        return operation == '<' ? actual < limit : operation == '>' ? actual > limit : actual == limit;
    }

    char operation = '=';
    std::string value;
};

/// Levels and stars may still rise, so a test that the player is too low for is kept.
ConditionResult CompareWithValue(const Comparison& comparison, int actual) {
    int limit = -1;
    ParseNumber(comparison.value, limit);
    if (comparison.Holds(actual, limit)) return Process;
    return comparison.operation == '>' || actual < limit ? Save : Discard;
}

ConditionResult CompareVersion(const Comparison& comparison, const Version& actual) {
    Version limit;
    if (!Version::Parse(comparison.value, limit)) throw std::invalid_argument(comparison.value + " is not a version");
    return comparison.Holds(actual, limit) ? Process : Discard;
}

ConditionResult ComparePlatform(const std::string& list, const std::string& actual) {
    const auto fits = [&](std::string_view platform) { return ToLower(platform) == actual; };
    return std::ranges::any_of(TextUtils::Split(list, ','), fits) ? Process : Discard;
}

}  // namespace

AbTestPlayer AbTestPlayer::Current() {
    const InventoryService& inventory = InventoryService::Instance();
    return {Constants::CurrentPlatform, Constants::GameVersion(), inventory.CurrentLevel(), inventory.TaskStarCount()};
}

ConditionResult AbTestCondition::IsConditionMet(const AbTestPlayer& player) const {
    if (condition_name == "platform") return ComparePlatform(condition_value, player.platform);
    if (condition_name == "version") return CompareVersion(Comparison(condition_value), player.version);
    if (condition_name == "level") return CompareWithValue(Comparison(condition_value), player.level);
    if (condition_name == "star") return CompareWithValue(Comparison(condition_value), player.stars);
    return Discard;
}
