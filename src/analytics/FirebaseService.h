#pragma once

#include <map>
#include <string>

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// The one entry to the hosted analytics, push messaging and crash reporting. Any thread may report exceptions.
class FirebaseService final : public ApplicationScoped<FirebaseService> {
public:
    void Initialize() { NOT_BUILT_YET("hosted analytics and crash reporting"); }
    void LogEvent(const std::string& eventName, const std::map<std::string, std::string>& parameters = {}) {}
    static void LogException(const std::string& message) {}
    void EnableTokenRegistrationOnInit() {}
    void SetUserId() {}
};
