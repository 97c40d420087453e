/*
 * Accepts the support calls without acting on them: Initialize only invokes NOT_BUILT_YET, and the
 * unread count is always zero.
 */
#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

/// Customer support.
class SupportService final : public ApplicationScoped<SupportService> {
public:
    void Initialize() { NOT_BUILT_YET("customer support"); }
    void OnMainSceneInitialize() {}
    void LogFileUploaded(const std::string& fileName) {}
    int UnreadMessageCount() const { return 0; }
    void RegisterPushTokenToHelpshift(const std::string& token) {}
};
