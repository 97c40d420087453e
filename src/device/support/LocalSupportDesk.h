#pragma once

#include "engine/platform/Bridge.h"

/// Stands in for the support library on a computer. It has no window: opening it starts a conversation at once and
/// appends the request to "support_requests.jsonl" in the player's folder, and tells the player so. The game then puts
/// "logs.zip" beside it.
class LocalSupportDesk final : public BridgeObject {
public:
    static std::string FilePath();

    BridgeValue Call(const std::string& method, const BridgeArguments& arguments) override;

private:
    void FileRequest(const std::string& screen, const std::string& options) const;

    std::string _callbackObject, _userId;
};
