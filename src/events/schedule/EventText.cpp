#include "events/schedule/EventText.h"

#include "app/log/LogManager.h"
#include "engine/util/Format.h"

bool detail::ParseEventText(const std::string& text, LogTag tag, const char* kind, Json& result) {
    std::string error = "not an object";
    if (Json::Parse(text, result, &error) && result.IsObject()) return true;
    LogManager::LogError(tag, Format("Could not parse {0} event json data: {1} Exception: {2}", kind, text, error));
    return false;
}
