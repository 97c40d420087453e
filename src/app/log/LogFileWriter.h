#pragma once

#include <condition_variable>
#include <cstdio>
#include <deque>
#include <mutex>
#include <string>
#include <thread>

#include "app/log/LogManager.h"

/// Appends lines to "logs/tessar.log" in a folder, on a thread of its own. A full file becomes "tessar_archive.log" and
/// the older archive goes. Callers only queue a line; trouble with the file never reaches them.
class LogFileWriter {
public:
    static constexpr int64_t MaxFileSizeInByte = 2 * 1024 * 1024;
    static constexpr size_t MaxEntryCount = 100;     // this many queued lines wake the thread early
    static constexpr size_t MaxWaitingCount = 5000;  // if no file can be opened, the oldest lines are dropped

    explicit LogFileWriter(std::string folder);
    ~LogFileWriter() { Dispose(); }

    void Write(LogLevel level, LogTag tag, const std::string& message);
    /// Writes the queued lines before it returns.
    void Flush();
    /// Puts all lines so far into the archive and zips it to "logs.zip" in the folder. False when that failed.
    bool Compress();
    /// Writes the rest and ends the thread.
    void Dispose();

private:
    void Run();
    bool Drain();  // requires `_fileLock`; returns false if nothing can be written
    bool OpenFile();
    void CloseFile();
    void ArchiveLogFile();
    bool AppendLogFileContentToArchive();

    const std::string _folder, _logsFolder, _logFilePath, _archiveLogFilePath;

    std::mutex _queueLock;
    std::condition_variable _wake;
    std::deque<std::string> _waiting;
    size_t _lost = 0;
    bool _isRunning = true;

    std::mutex _fileLock;  // taken before `_queueLock`
    std::FILE* _file = nullptr;
    int64_t _size = 0;
    bool _hasOpenFailed = false;

    std::thread _logThread;
};
