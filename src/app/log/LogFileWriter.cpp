#include "app/log/LogFileWriter.h"

#include <pthread.h>
#include <zip.h>

#include <cerrno>
#include <cstring>

#include "engine/platform/Files.h"
#include "engine/util/Format.h"

/// The log can't report its own trouble.
static void Complain(const std::string& text) { std::fprintf(stderr, "%s: %s\n", text.c_str(), std::strerror(errno)); }

LogFileWriter::LogFileWriter(std::string folder)
    : _folder(std::move(folder)),
      _logsFolder(_folder + "/logs"),
      _logFilePath(_logsFolder + "/tessar.log"),
      _archiveLogFilePath(_logsFolder + "/tessar_archive.log"),
      _logThread([this] { Run(); }) {
    // Create it now, so that code that starts after the log finds the player's folder.
    Files::CreateFolder(_logsFolder);
}

void LogFileWriter::Write(LogLevel level, LogTag tag, const std::string& message) {
    const DateTime now = DateTime::FromMilliseconds(Time::ReadUtc());
    std::string line =
        Format("{0:dd-MM-yyyy | HH:mm:ss.fff} | {1} | {2}: {3}\n", now, EnumName(level), tag.Name(), message);
    const std::lock_guard lock(_queueLock);
    _waiting.push_back(std::move(line));
    if (_waiting.size() > MaxWaitingCount) {
        _waiting.pop_front();
        ++_lost;
    }
    if (_waiting.size() >= MaxEntryCount) _wake.notify_one();
}

void LogFileWriter::Run() {
    pthread_setname_np(pthread_self(), "LogThread");
    bool canWrite = true;
    while (true) {
        {
            std::unique_lock lock(_queueLock);
            // Without an open file the queue stays long, but the next attempt must still wait a second.
            _wake.wait_for(lock, std::chrono::seconds(1),
                           [&] { return !_isRunning || (canWrite && _waiting.size() >= MaxEntryCount); });
            if (!_isRunning) return;  // `Dispose` writes the rest
        }
        const std::lock_guard lock(_fileLock);
        canWrite = Drain();
    }
}

void LogFileWriter::Flush() {
    const std::lock_guard lock(_fileLock);
    Drain();
}

bool LogFileWriter::Drain() {
    if (!_file && !OpenFile()) return false;  // the lines stay queued
    std::deque<std::string> lines;
    {
        const std::lock_guard lock(_queueLock);
        lines.swap(_waiting);
        if (const size_t lost = std::exchange(_lost, 0))
            lines.push_front("(" + std::to_string(lost) + " lines lost)\n");
    }
    for (const std::string& line : lines) {
        if (_size >= MaxFileSizeInByte) ArchiveLogFile();
        if (!_file || std::fwrite(line.data(), 1, line.size(), _file) != line.size() || std::fflush(_file) != 0) {
            Complain("Exception on archiving logger to file operation");
            CloseFile();
            return false;
        }
        _size += int64_t(line.size());
    }
    return true;
}

bool LogFileWriter::OpenFile() {
    Files::CreateFolder(_logsFolder);
    _file = std::fopen(_logFilePath.c_str(), "ae");
    // Opening is tried again every second, so only the first failure in a row is reported.
    if (!_file && !_hasOpenFailed) Complain("Exception on creating StreamWriter");
    _hasOpenFailed = !_file;
    _size = std::max<int64_t>(0, Files::Size(_logFilePath));
    return _file != nullptr;
}
void LogFileWriter::CloseFile() {
    if (_file) std::fclose(_file);
    _file = nullptr;
}

void LogFileWriter::ArchiveLogFile() {
    CloseFile();
    if (!Files::Move(_logFilePath, _archiveLogFilePath)) Complain("Log file archive exception");
    OpenFile();
}

bool LogFileWriter::AppendLogFileContentToArchive() {
    if (!Files::Exists(_archiveLogFilePath)) {
        ArchiveLogFile();
        return Files::Exists(_archiveLogFilePath);
    }
    const auto content = Files::Read(_logFilePath);
    if (!content || !Files::Append(_archiveLogFilePath, *content)) return false;
    CloseFile();
    Files::Delete(_logFilePath);
    return OpenFile();
}

bool LogFileWriter::Compress() {
    const std::lock_guard lock(_fileLock);
    Drain();
    if (!AppendLogFileContentToArchive()) return false;

    zip_t* const archive = zip_open((_folder + "/logs.zip").c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr);
    if (!archive) return false;
    bool isGood = true;
    for (const std::string& name : Files::List(_logsFolder)) {
        if (name == "tessar.log") continue;
        zip_source_t* const source = zip_source_file(archive, (_logsFolder + "/" + name).c_str(), 0, -1);
        const zip_int64_t entry = source ? zip_file_add(archive, name.c_str(), source, ZIP_FL_ENC_UTF_8) : -1;
        if (entry < 0) {
            if (source) zip_source_free(source);
            isGood = false;
            break;
        }
        zip_file_set_mtime(archive, zip_uint64_t(entry), Time::ReadUtc() / 1000, 0);
    }
    if (isGood && zip_close(archive) == 0) return true;  // closing is what writes the file
    zip_discard(archive);
    return false;
}

void LogFileWriter::Dispose() {
    if (!_logThread.joinable()) return;
    {
        const std::lock_guard lock(_queueLock);
        _isRunning = false;
    }
    _wake.notify_one();
    _logThread.join();
    Flush();
    const std::lock_guard lock(_fileLock);
    CloseFile();
}
