/*
 * Parses a party's JSON data into a list of numbers, giving up on the whole list at the first bad
 * entry.
 */
#include "parties/PartyData.h"

#include "engine/util/Json.h"

std::optional<std::vector<int>> ReadPartyNumbers(const std::string& data, const char* key) {
    const Json json = Json::Parse(data);
    if (!json.IsObject()) return std::nullopt;
    std::vector<int> numbers;
    for (const Json& entry : json[key].Items()) {
        // The fallback for a non-integer lies outside the range of `int`, so the next check
        // rejects it together with numbers that are too large.
        const int64_t number = entry.Integer(INT64_MAX);
        if (!std::in_range<int>(number)) return std::nullopt;
        numbers.push_back(int(number));
    }
    return numbers;
}
