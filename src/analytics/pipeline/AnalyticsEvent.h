#pragma once

#include <optional>
#include <string>

/// One event as the analytics client takes it. What the values mean depends on the event.
struct AnalyticsEvent {
    std::string n = {};                                       // name
    std::optional<int> l = {};                                // level
    std::optional<int> v = {};                                // value
    std::optional<std::string> st1 = {}, st2 = {}, st3 = {};  // sub-values
    std::optional<std::string> data = {};                     // the payload as JSON
};
