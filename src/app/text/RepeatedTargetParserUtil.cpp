/*
 * Turns texts such as "10-2" into two parallel lists and logs a summary of the pairs. An entry
 * without exactly one dash is logged as an error and the loop goes on, while a part that is no
 * number ends the whole call with an exception.
 */
#include "app/text/RepeatedTargetParserUtil.h"

#include <stdexcept>

#include "app/log/LogManager.h"
#include "engine/util/Numbers.h"

static int ParseWhole(const std::string& text) {
    int number = 0;
    if (!ParseNumber(text, number)) throw std::invalid_argument("\"" + text + "\" is no whole number");
    return number;
}

RepeatedTargetParserUtil::RepeatedTargets RepeatedTargetParserUtil::ParseRepeatedTarget(
    const std::vector<std::string>& parseableString, LogTag tag, const std::string& parseFailMessage,
    const std::string& levelDataCreatedMessage) {
    RepeatedTargets targets;
    std::string summary;
    for (const std::string& entry : parseableString) {
        int value = 0, repeatCount = 0;
        const size_t dash = entry.find('-');
        if (dash == std::string::npos || entry.find('-', dash + 1) != std::string::npos) {
            LogManager::LogError(tag, parseFailMessage);
        } else {
            value = ParseWhole(entry.substr(0, dash));
            repeatCount = ParseWhole(entry.substr(dash + 1));
            // Compares addresses, not texts: in "5-1", "5-1" the first entry equals the last but
            // still needs its comma.
            summary += std::to_string(value) + "-" + std::to_string(repeatCount) +
                       (&entry == &parseableString.back() ? "" : ",");
        }
        // Also runs for a bad entry, so that indexes keep matching the input.
        targets.values.push_back(value);
        targets.repeatCounts.push_back(repeatCount);
    }
    LogManager::LogInfo(tag, levelDataCreatedMessage + "Target Data: " + summary);
    return targets;
}
