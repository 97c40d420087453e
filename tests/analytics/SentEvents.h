#pragma once

#include <string>
#include <vector>

#include "engine/util/Json.h"

/// One analytics event as the local client has written it.
struct SentEvent {
    std::string name;
    /// The name, level, value and three sub-values, with "-" for an absent one: "LevelEnd 7 12 0 25 L7v1".
    std::string summary;
    Json data;
};

/// Returns the events sent from this save folder so far, including the queued ones and those before a restart. Starts
/// the analytics client if the test's fixture hasn't.
std::vector<SentEvent> SentEvents();
/// Only the events of that name.
std::vector<SentEvent> SentEvents(std::string_view name);
/// The summaries of the events of that name, for comparing with a list of strings.
std::vector<std::string> SentSummaries(std::string_view name);

/// The names of the events sent to the attribution service and to the hosted analytics.
std::vector<std::string> SentAttributionEvents();
std::vector<std::string> SentHostedEvents();
