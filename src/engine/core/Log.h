#pragma once

#include <functional>
#include <string>
#include <typeinfo>

/// The engine's log lines go to a sink set by the game, or to stderr until one is set.
enum class EngineLogKind { Info, Warning, Error, Exception };

struct EngineLogLine {
    EngineLogKind kind;
    std::string message;
    std::string stack;  // where it came from, for errors and exceptions
};

class EngineLog {
public:
    using Sink = std::function<void(const EngineLogLine&)>;
    /// Safe from any thread; the sink may also be called from any thread. Returns the previous sink.
    static Sink SetSink(Sink sink);

    static void Info(std::string message);
    static void Warning(std::string message);
    static void Error(std::string message);
    /// Inside a catch block: logs the exception being handled and where it was caught.
    static void Exception(std::string origin);
    /// Logs each message only once per run, for errors that would repeat every frame.
    static void ErrorOnce(std::string message);
    /// Returns the demangled name of a class or lambda, e.g. "HomePage::Open()::$_0", to show where a handler was
    /// written.
    static std::string NameOf(const std::type_info& type);
};
