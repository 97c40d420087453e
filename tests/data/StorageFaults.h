#pragma once

#include <linux/capability.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <unistd.h>

#include <array>
#include <filesystem>

/// File modes mean nothing to root. This makes them count for the calling thread, which stays the same user and so can
/// still read the assets wherever they lie.
class WithoutRootsPrivilege {
public:
    WithoutRootsPrivilege() {
        syscall(SYS_capget, &_header, _before.data());
        auto reduced = _before;
        reduced[0].effective &= ~(CAP_TO_MASK(CAP_DAC_OVERRIDE) | CAP_TO_MASK(CAP_DAC_READ_SEARCH));
        EXPECT_EQ(syscall(SYS_capset, &_header, reduced.data()), 0);
    }
    ~WithoutRootsPrivilege() { syscall(SYS_capset, &_header, _before.data()); }

private:
    __user_cap_header_struct _header{_LINUX_CAPABILITY_VERSION_3, 0};
    std::array<__user_cap_data_struct, 2> _before{};
};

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

/// No file can be written beyond `largestFile` bytes.
class FullDisk {
public:
    explicit FullDisk(rlim_t largestFile = 1024) : _handler(signal(SIGXFSZ, SIG_IGN)) {
        getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit limit{largestFile, _before.rlim_max};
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
        std::filesystem::permissions(_path, std::filesystem::perms::none);
    }
    ~ForbiddenFile() {
        std::error_code ignored;
        std::filesystem::permissions(_path, std::filesystem::perms::all, ignored);
    }

private:
    std::filesystem::path _path;
    WithoutRootsPrivilege _modesCount;
};

class ReadOnlyFolder {
public:
    explicit ReadOnlyFolder(std::string folder) : _folder(std::move(folder)) { SetModes(0555); }
    ~ReadOnlyFolder() { SetModes(0755); }

private:
    void SetModes(int mode) const {
        std::filesystem::permissions(_folder, std::filesystem::perms(mode));
        for (const auto& entry : std::filesystem::directory_iterator(_folder))
            std::filesystem::permissions(entry, std::filesystem::perms(mode));
    }
    std::string _folder;
    WithoutRootsPrivilege _modesCount;
};
