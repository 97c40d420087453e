#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "backend/channel/Command.h"

/// Sends commands to the backend, those of one call together. Answers come through the commands.
class TessarBackendService final : public ApplicationScoped<TessarBackendService> {
public:
    void Ping() { NOT_BUILT_YET("backend"); }
    void Send(std::shared_ptr<Command> command) {}
    void Send(CommandList commands) {}
};
