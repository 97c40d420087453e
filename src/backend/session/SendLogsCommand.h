#pragma once

#include <string>

#include "app/NotBuiltYet.h"
#include "backend/channel/Command.h"

/// Uploads "logs.zip" of the player's data folder under another name.
class SendLogsCommand final : public Command {
public:
    explicit SendLogsCommand(std::string fileName) { NOT_BUILT_YET("upload of the logs"); }
};
