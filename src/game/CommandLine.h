#pragma once

#include <map>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/Application.h"

/// The program's arguments, checked. A new option is one row of the table in CommandLine.cpp.
struct CommandLine {
    static constexpr int UsageErrorExitCode = 2;

    /// `arguments` excludes the program's name. Sets `error` instead of throwing.
    static CommandLine Parse(std::span<const std::string_view> arguments);
    static std::string Usage();

    LaunchOptions launch;
    int playerLevel = 0;  // see `StudioGame::PlayerLevel`
    int firstLevel = 0;   // see `SceneManager::FirstLevel`
    /// Values that take precedence over the settings file.
    std::map<std::string, std::string> settings;
    bool offline = false;
    bool help = false;
    /// Why the game can't start with these arguments; empty when it can.
    std::string error;

    /// A made-up player must never end up in the real player's folder.
    bool NeedsTemporaryFolder() const { return playerLevel > 0 && launch.persistentFolder.empty(); }
};
