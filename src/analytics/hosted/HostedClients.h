#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

/// The platform's hosted analytics, push messaging and crash reporting. Callbacks arrive later, on the main thread.
class HostedAnalyticsClient {
public:
    using Value = std::variant<int, double, std::string>;
    using Parameters = std::vector<std::pair<std::string, Value>>;
    struct InstanceIdResult {
        enum { Completed, Canceled, Failed } status = Completed;
        std::string text;  // the id, or the reason of the failure
    };
    static constexpr const char* Available = "Available";

    virtual ~HostedAnalyticsClient() = default;
    /// The callback receives `Available`, or the name of what is wrong.
    virtual void CheckAndFixDependencies(std::function<void(const std::string& status)> onChecked) = 0;
    virtual void GetAppInstanceId(std::function<void(const InstanceIdResult&)> onFetched) = 0;
    /// For both analytics and crash reports.
    virtual void SetUserId(const std::string& userId) = 0;
    virtual void EnableTokenRegistrationOnInit() = 0;

    // These two are called from any thread, and must not write errors to the game's log.
    virtual void LogEvent(const std::string& name, const Parameters& parameters) = 0;
    virtual void ReportNonFatal(const std::string& message) = 0;
};

/// The service that attributes installs and purchases to advertising campaigns.
class AttributionClient {
public:
    using Parameters = std::map<std::string, std::string>;

    virtual ~AttributionClient() = default;
    /// Returns the service's id for this installation.
    virtual std::string Start(const std::string& developerKey) = 0;
    virtual void SetCustomerUserId(const std::string& userId) = 0;
    virtual void SetAdditionalData(const Parameters& data) = 0;
    virtual void SetSharingFilterForAllPartners() = 0;
    virtual void SendEvent(const std::string& name, const Parameters& parameters) = 0;
};

/// The clients in use. A platform or a test sets them before the first frame; otherwise local ones are created on first
/// use. They are forgotten when the engine ends.
class HostedClients {
public:
    static void Set(std::shared_ptr<HostedAnalyticsClient> client);
    static void Set(std::shared_ptr<AttributionClient> client);
    static std::shared_ptr<HostedAnalyticsClient> Analytics();
    static AttributionClient& Attribution();
};
