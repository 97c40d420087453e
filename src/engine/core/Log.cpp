#include "engine/core/Log.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <cstdio>
#include <exception>
#include <mutex>
#include <typeinfo>
#include <unordered_set>

#include "engine/core/Event.h"
#include "engine/core/World.h"

static std::mutex SinkLock;
static EngineLog::Sink CurrentSink;

static void Write(EngineLogKind kind, std::string message, std::string stack = {}) {
    EngineLog::Sink sink;
    {
        std::lock_guard lock(SinkLock);
        sink = CurrentSink;
    }
    const EngineLogLine line{kind, std::move(message), std::move(stack)};
    if (sink) return sink(line);
    static const char* const names[] = {"info", "warning", "error", "exception"};
    std::fprintf(stderr, "%s: %s\n", names[int(kind)], line.message.c_str());
}

static std::string Stack() {
    void* frames[24];
    const int count = backtrace(frames, 24);
    char** const names = backtrace_symbols(frames, count);
    std::string result;
    for (int i = 3; names && i < count; ++i) result += std::string(names[i]) + "\n";
    free(names);
    return result;
}

EngineLog::Sink EngineLog::SetSink(Sink sink) {
    std::lock_guard lock(SinkLock);
    std::swap(sink, CurrentSink);
    return sink;
}

void EngineLog::Info(std::string message) { Write(EngineLogKind::Info, std::move(message)); }
void EngineLog::Warning(std::string message) { Write(EngineLogKind::Warning, std::move(message)); }
void EngineLog::Error(std::string message) { Write(EngineLogKind::Error, std::move(message), Stack()); }

void EngineLog::Exception(std::string origin) {
    std::string what = "unknown exception";
    try {
        throw;
    } catch (const std::exception& e) {
        what = e.what();
    } catch (...) {
    }
    Write(EngineLogKind::Exception, origin + ": " + what, Stack());
}

static std::unordered_set<std::string> Written;
static const EngineReset forgetWritten([] { Written.clear(); });

void EngineLog::ErrorOnce(std::string message) {
    {
        std::lock_guard lock(SinkLock);
        if (!Written.insert(message).second) return;
    }
    Error(std::move(message));
}

std::string EngineLog::NameOf(const std::type_info& type) {
    const std::unique_ptr<char, decltype(&std::free)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                           &std::free);
    return name ? name.get() : type.name();
}

void detail::ReportHandlerException(const std::type_info& handler) {
    EngineLog::Exception("handler " + EngineLog::NameOf(handler));
}

void ReportException(const char* hook, const Component* component) {
    std::string origin;
    for (const SceneObject* object = component ? component->Object() : nullptr; object; object = object->Parent())
        origin = object->Name() + (origin.empty() ? "" : "/") + origin;
    if (component) origin += " " + std::string(component->Class().name) + "::";
    EngineLog::Exception(origin + hook);
}
