#pragma once

#include <memory>
#include <vector>

/// A request to the backend and what is done with its reply.
class Command {
public:
    virtual ~Command() = default;
};

using CommandList = std::vector<std::shared_ptr<Command>>;
