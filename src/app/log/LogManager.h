#pragma once

#include <functional>
#include <string>

#include "app/log/LogTag.h"
#include "engine/core/Log.h"

NAMED_ENUM(LogLevel, Trace = 0, Info = 1, Warning = 2, Error = 3);

/// The game's log. Lines go to "logs/tessar.log" below the player's data folder, written by a thread of their own; any
/// thread may call. Error lines are reported to crash reporting too.
class LogManager {
public:
    using OnCompressionComplete = std::function<void(bool)>;

    static void LogTrace(LogTag tag, const std::string& message);  // written as Info
    static void LogInfo(LogTag tag, const std::string& message);
    static void LogWarning(LogTag tag, const std::string& message);
    static void LogError(LogTag tag, const std::string& message);
    static void Log(LogLevel level, LogTag tag, const std::string& message);

    /// Zips the log folder to "logs.zip" beside it, in the background; true when the archive was made.
    static void Compress(OnCompressionComplete onComplete);
    /// Writes what is queued before it returns.
    static void Flush();
    /// Once, at quit: writes what is queued and ends the thread. Later lines are dropped.
    static void Dispose();
    /// Called first when the application loads.
    static void OnBeforeSplashScreen();
    /// The engine's own warnings and errors go into the same file.
    static void HandleNativeLogMessages(const EngineLogLine& line);
};
