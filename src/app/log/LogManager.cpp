#include "app/log/LogManager.h"

#include "app/AppHost.h"
#include "app/log/LogFileWriter.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"

static std::mutex WriterLock;
static std::shared_ptr<LogFileWriter> CurrentWriter;
static bool IsDisposed = false;

/// Opens the log on first use. Returns null once it has been closed.
static std::shared_ptr<LogFileWriter> Writer() {
    const std::lock_guard lock(WriterLock);
    if (!CurrentWriter && !IsDisposed) {
        CurrentWriter = std::make_shared<LogFileWriter>(Files::PersistentFolder());
        for (const char* line :
             {"", "**************************************************",
              "***********   FILE LOGGER IS INITED   ************",
              "**************************************************", "", "FileLogger is initialized."})
            CurrentWriter->Write(LogLevel::Info, LogTag::Logger, line);
    }
    return CurrentWriter;
}

static void Write(LogLevel level, LogTag tag, const std::string& message) {
    if (const auto writer = Writer()) writer->Write(level, tag, message);
}

void LogManager::LogTrace(LogTag tag, const std::string& message) { Write(LogLevel::Info, tag, message); }
void LogManager::LogInfo(LogTag tag, const std::string& message) { Write(LogLevel::Info, tag, message); }
void LogManager::LogWarning(LogTag tag, const std::string& message) { Write(LogLevel::Warning, tag, message); }
void LogManager::LogError(LogTag tag, const std::string& message) {
    Write(LogLevel::Error, tag, message);
    if (AppHost* const host = AppHost::Find()) host->ReportError(message);
}

void LogManager::Log(LogLevel level, LogTag tag, const std::string& message) {
    switch (level) {
        case LogLevel::Trace: return LogTrace(tag, message);
        case LogLevel::Info: return LogInfo(tag, message);
        case LogLevel::Warning: return LogWarning(tag, message);
        case LogLevel::Error: return LogError(tag, message);
    }
}

void LogManager::Compress(OnCompressionComplete onComplete) {
    auto isMade = std::make_shared<bool>(false);
    RunInBackground([isMade, writer = Writer()] { *isMade = writer && writer->Compress(); },
                    [isMade, onComplete = std::move(onComplete)](bool isGood) { onComplete(isGood && *isMade); });
}

void LogManager::Flush() {
    if (const auto writer = Writer()) writer->Flush();
}

void LogManager::Dispose() {
    std::shared_ptr<LogFileWriter> writer;
    {
        const std::lock_guard lock(WriterLock);
        IsDisposed = true;
        writer = std::move(CurrentWriter);
        CurrentWriter = nullptr;
    }
    if (writer) writer->Dispose();
}

/// The next line opens the log again, in whatever is the player's folder by then.
static void ReopenLog() {
    LogManager::Dispose();
    const std::lock_guard lock(WriterLock);
    IsDisposed = false;
}

void LogManager::OnBeforeSplashScreen() {
    ReopenLog();  // a line written before the folder was chosen has opened it elsewhere
    LogInfo(LogTag::Logger, "Logger init call.");
}

void LogManager::HandleNativeLogMessages(const EngineLogLine& line) {
    if (line.kind == EngineLogKind::Info) return;
    const LogLevel level = line.kind == EngineLogKind::Warning ? LogLevel::Warning : LogLevel::Error;
    Write(level, LogTag::Engine, line.stack.empty() ? line.message : line.message + "\n" + line.stack);
}

// The next engine of a test run has another folder.
static const EngineReset reopenLog(ReopenLog);
