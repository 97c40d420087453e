#pragma once

#include <functional>
#include <string>
#include <typeinfo>

/// The engine's own lines. They go to one sink that the game sets (it writes them into its log); before that, to
/// stderr.
enum class EngineLogKind { Info, Warning, Error, Exception };

struct EngineLogLine {
    EngineLogKind kind;
    std::string message;
    std::string stack;  // where it came from, for errors and exceptions
};

class EngineLog {
public:
    using Sink = std::function<void(const EngineLogLine&)>;
    /// May be called from any thread, and the sink too. Returns the sink it replaces.
    static Sink SetSink(Sink sink);

    static void Info(std::string message);
    static void Warning(std::string message);
    static void Error(std::string message);
    /// Inside a catch block: logs the exception being handled and where it was caught.
    static void Exception(std::string origin);
    /// A line that would repeat every frame is written once a run.
    static void ErrorOnce(std::string message);
    /// A class or lambda as its source spells it: "HomePage::Open()::$_0". Tells where a handler was written.
    static std::string NameOf(const std::type_info& type);
};
