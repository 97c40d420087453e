#pragma once

#include <signal.h>
#include <sqlite3.h>
#include <sys/fsuid.h>
#include <sys/prctl.h>
#include <sys/resource.h>
#include <unistd.h>

#include <filesystem>

// Each of these makes the storage fail for as long as it lives.

/// Another program is in the middle of a write.
class LockedFile {
public:
    explicit LockedFile(const std::string& path) {
        sqlite3_open(path.c_str(), &_connection);
        EXPECT_EQ(sqlite3_exec(_connection, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr), SQLITE_OK);
    }
    ~LockedFile() { sqlite3_close(_connection); }

private:
    sqlite3* _connection = nullptr;
};

/// No file can be written beyond its first kilobyte.
class FullDisk {
public:
    FullDisk() : _handler(signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit limit{1024, _before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() {
        setrlimit(RLIMIT_FSIZE, &_before);
        signal(SIGXFSZ, _handler);
        clearerr(stdout);  // it may be a file too
    }

private:
    sighandler_t _handler;
    rlimit _before{};
};

/// One file can be neither read nor written, in a folder where it could be deleted or replaced.
class ForbiddenFile {
public:
    explicit ForbiddenFile(std::filesystem::path path) : _path(std::move(path)) {
        namespace fs = std::filesystem;
        fs::permissions(_path.parent_path(), fs::perms::all);
        for (const auto& entry : fs::recursive_directory_iterator(_path.parent_path()))
            fs::permissions(entry, fs::perms::all);
        fs::permissions(_path, fs::perms::none);
        setfsuid(65534);  // see `ReadOnlyFolder`
    }
    ~ForbiddenFile() {
        setfsuid(geteuid());
        prctl(PR_SET_DUMPABLE, 1);
        std::error_code ignored;
        std::filesystem::permissions(_path, std::filesystem::perms::all, ignored);
    }

private:
    std::filesystem::path _path;
};

/// File modes mean nothing to root, so this thread accesses files as another user meanwhile.
class ReadOnlyFolder {
public:
    explicit ReadOnlyFolder(std::string folder) : _folder(std::move(folder)) {
        SetModes(0555);
        setfsuid(65534);
    }
    ~ReadOnlyFolder() {
        setfsuid(geteuid());
        prctl(PR_SET_DUMPABLE, 1);  // changing the user clears this, and the leak checker needs it
        SetModes(0755);
    }

private:
    void SetModes(int mode) const {
        std::filesystem::permissions(_folder, std::filesystem::perms(mode));
        for (const auto& entry : std::filesystem::directory_iterator(_folder))
            std::filesystem::permissions(entry, std::filesystem::perms(mode));
    }
    std::string _folder;
};
