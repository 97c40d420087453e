#pragma once

#include "analytics/hosted/HostedClients.h"
#include "analytics/local/InstallationId.h"
#include "analytics/local/JsonLineFile.h"

/// Writes events to "analytics/hosted.jsonl" and error reports to "analytics/errors.jsonl".
class LocalHostedAnalyticsClient final : public HostedAnalyticsClient {
public:
    void CheckAndFixDependencies(std::function<void(const std::string&)> onChecked) override;
    void GetAppInstanceId(std::function<void(const InstanceIdResult&)> onFetched) override;
    // Ignored, so a line shows the player only if the caller put the id in the parameters, as the
    // "login" event does.
    void SetUserId(const std::string&) override {}
    void EnableTokenRegistrationOnInit() override {}
    void LogEvent(const std::string& name, const Parameters& parameters) override;
    void ReportNonFatal(const std::string& message) override;

private:
    // Each file has its own lock and size limit, which lets `LogEvent` and `ReportNonFatal` be
    // called from any thread.
    JsonLineFile _events{"hosted.jsonl"};
    JsonLineFile _errors{"errors.jsonl"};
};

/// Writes events to "analytics/attribution.jsonl". They already carry the user id and the additional data.
class LocalAttributionClient final : public AttributionClient {
public:
    // The key is ignored. The id has its own file, so it stays the same across starts and differs
    // from the device id.
    std::string Start(const std::string&) override { return InstallationId::ReadOrCreate("analytics/attribution_id"); }
    void SetCustomerUserId(const std::string&) override {}
    void SetAdditionalData(const Parameters&) override {}
    // There are no partners to filter, since the events stay in the file.
    void SetSharingFilterForAllPartners() override {}
    void SendEvent(const std::string& name, const Parameters& parameters) override;

private:
    JsonLineFile _events{"attribution.jsonl"};
};
