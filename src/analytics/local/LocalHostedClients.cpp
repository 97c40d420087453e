/*
 * Does the file work of the local clients: events and errors become JSON lines, and answers to
 * callbacks are posted instead of given at once.
 */
#include "analytics/local/LocalHostedClients.h"

#include "analytics/payloads/JsonBuilding.h"
#include "engine/core/Application.h"

void LocalHostedAnalyticsClient::CheckAndFixDependencies(std::function<void(const std::string&)> onChecked) {
    // Posting keeps the promise that callbacks arrive later. The function is captured by value
    // because the parameter is gone by then.
    Post([onChecked] { onChecked(Available); });
}

void LocalHostedAnalyticsClient::GetAppInstanceId(std::function<void(const InstanceIdResult&)> onFetched) {
    // The status keeps its default, `Completed`, even if the id comes back empty.
    Post([onFetched] { onFetched({.text = InstallationId::ReadOrCreate("analytics/app_instance_id")}); });
}

void LocalHostedAnalyticsClient::LogEvent(const std::string& name, const Parameters& parameters) {
    // Starting from an object writes an event without parameters as {} in "data".
    Json data = Json::Object();
    for (const auto& [key, value] : parameters)
        data.Set(key, std::visit([](const auto& content) { return Json(content); }, value));
    _events.Append(JsonObject({{"n", name}, {"data", data}}));
}

void LocalHostedAnalyticsClient::ReportNonFatal(const std::string& message) {
    _errors.Append(JsonObject({{"message", message}}));
}

void LocalAttributionClient::SendEvent(const std::string& name, const Parameters& parameters) {
    Json data = Json::Object();
    // Attribution values are all text, so a revenue is written in quotes, unlike the numbers of
    // the hosted events.
    for (const auto& [key, value] : parameters) data.Set(key, value);
    _events.Append(JsonObject({{"n", name}, {"data", data}}));
}
