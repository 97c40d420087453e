/*
 * Reads the events back from the files of JSON lines that the analytics client writes, and turns
 * them into values that tests can compare. Asking for events first empties the queue into the file
 * and then parses the file anew, so every call returns the whole list and not just what is new.
 * The attribution and hosted names are read as they are, without emptying the queue first.
 */
#include "analytics/SentEvents.h"

#include <sstream>

#include "analytics/client/AnalyticsFacade.h"
#include "analytics/local/LocalAnalyticsClient.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "analytics/pipeline/AnalyticsEventSender.h"
#include "engine/platform/Files.h"

static std::vector<Json> ReadLines(const std::string& fileName) {
    // A file that doesn't exist yet counts as empty, so the result is an empty list. The
    // JsonLineFile is only made to learn its path.
    std::istringstream content(Files::Read(JsonLineFile(fileName).Path()).value_or(""));
    std::vector<Json> lines;
    for (std::string line; std::getline(content, line);) lines.push_back(Json::Parse(line));
    return lines;
}

static void FlushQueue() {
    if (!ScopeManager::ApplicationScope()) return;  // the game has quit
    // A client that the fixture has set up is kept. Otherwise the local one is installed before
    // Init, and the sender starts after it.
    if (!AnalyticsFacade::Find()) {
        LocalAnalyticsClient::InstallIfMissing();
        AnalyticsAPIService::Instance().Init();
        AnalyticsEventSender::Init();
    }
    // While the service isn't ready, as during a pause, the events stay queued and the caller sees
    // only those already written.
    if (AnalyticsAPIService::Instance().Ready()) AnalyticsEventSender::ConsumeEventsInstantly();
}

std::vector<SentEvent> SentEvents() {
    FlushQueue();
    std::vector<SentEvent> events;
    for (const Json& line : ReadLines(LocalAnalyticsClient::EventFileName)) {
        std::string summary = line["n"].Text();
        // A text is taken without the quotes that Dump would put around it, and an absent value
        // becomes "-", so the parts keep their places in the summary.
        for (const char* const key : {"l", "v", "st1", "st2", "st3"})
            summary += " " + (line[key].IsNull() ? "-" : line[key].IsText() ? line[key].Text() : line[key].Dump());
        events.push_back({line["n"].Text(), summary, line["data"]});
    }
    return events;
}

std::vector<SentEvent> SentEvents(std::string_view name) {
    std::vector<SentEvent> events = SentEvents();
    std::erase_if(events, [&](const SentEvent& event) { return event.name != name; });
    return events;
}

std::vector<std::string> SentSummaries(std::string_view name) {
    std::vector<std::string> summaries;
    for (const SentEvent& event : SentEvents(name)) summaries.push_back(event.summary);
    return summaries;
}

static std::vector<std::string> NamesIn(const std::string& fileName) {
    std::vector<std::string> names;
    for (const Json& line : ReadLines(fileName)) names.push_back(line["n"].Text());
    return names;
}

std::vector<std::string> SentAttributionEvents() { return NamesIn("attribution.jsonl"); }
std::vector<std::string> SentHostedEvents() { return NamesIn("hosted.jsonl"); }
