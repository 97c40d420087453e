#include "engine/platform/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <utility>

namespace fs = std::filesystem;

namespace {

std::string packagedFolder, persistentFolder;

fs::path ProgramPath() {
    std::error_code error;
    return fs::read_symlink("/proc/self/exe", error);
}

/// The folder is next to the executable. In development, all build folders share the one in their parent.
std::string FindPackagedFolder() {
    const fs::path folder = ProgramPath().parent_path();
    std::error_code error;
    if (!fs::exists(folder / "data", error) && fs::exists(folder.parent_path() / "data", error))
        return (folder.parent_path() / "data").string();
    return (folder / "data").string();
}

fs::path UserDataRoot() {
    fs::path base;
    if (const char* data = std::getenv("XDG_DATA_HOME"); data && *data == '/')
        base = data;
    else if (const char* home = std::getenv("HOME"); home && *home)
        base = fs::path(home) / ".local/share";
    else
        base = fs::temp_directory_path();
    return base;
}

std::string FindPersistentFolder() { return (UserDataRoot() / ProgramPath().stem()).string(); }

class Descriptor {
public:
    explicit Descriptor(int number) : _number(number) {}
    Descriptor(const Descriptor&) = delete;
    ~Descriptor() {
        if (_number >= 0) ::close(_number);
    }
    explicit operator bool() const { return _number >= 0; }
    operator int() const { return _number; }
    /// A full disk may show itself only here.
    bool Close() { return ::close(std::exchange(_number, -1)) == 0; }

private:
    int _number;
};

int Open(const std::string& path, int flags, mode_t mode = 0666) {
    int file;
    do file = ::open(path.c_str(), flags | O_CLOEXEC, mode);
    while (file < 0 && errno == EINTR);
    return file;
}

int OpenToWrite(const std::string& path, int flags, mode_t mode = 0666) {
    int file = Open(path, flags | O_WRONLY | O_CREAT, mode);
    if (file < 0 && errno == ENOENT && Files::CreateFolder(fs::path(path).parent_path().string()))
        file = Open(path, flags | O_WRONLY | O_CREAT, mode);
    return file;
}

bool WriteAll(int file, std::string_view content) {
    while (!content.empty()) {
        const ssize_t written = ::write(file, content.data(), content.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) return false;
        content.remove_prefix(size_t(written));
    }
    return true;
}

/// Returns a temporary name in the same folder, unique per thread and process, to be renamed to `path` later.
std::string NameBeside(const std::string& path) {
    static std::atomic<unsigned> count = 0;
    return path + "." + std::to_string(getpid()) + "-" + std::to_string(count++) + ".new";
}

bool Replace(const std::string& path, std::string_view content, mode_t mode) {
    const std::string beside = NameBeside(path);
    Descriptor file(OpenToWrite(beside, O_TRUNC, mode));
    if (!file) return false;
    const bool isWritten = WriteAll(file, content) && ::fdatasync(file) == 0 && file.Close();
    if (isWritten && std::rename(beside.c_str(), path.c_str()) == 0) return true;
    ::unlink(beside.c_str());
    return false;
}

}  // namespace

const std::string& Files::PackagedFolder() {
    if (packagedFolder.empty()) packagedFolder = FindPackagedFolder();
    return packagedFolder;
}

const std::string& Files::PersistentFolder() {
    if (persistentFolder.empty()) persistentFolder = FindPersistentFolder();
    return persistentFolder;
}

std::string Files::UserDataFolder(const std::string& name) { return (UserDataRoot() / name).string(); }

void Files::SetFolders(std::string packaged, std::string persistent) {
    packagedFolder = packaged.empty() ? FindPackagedFolder() : std::move(packaged);
    persistentFolder = persistent.empty() ? FindPersistentFolder() : std::move(persistent);
}

bool Files::Exists(const std::string& path) { return ::access(path.c_str(), F_OK) == 0; }

bool Files::IsFolder(const std::string& path) {
    std::error_code error;
    return fs::is_directory(path, error);
}

std::vector<std::string> Files::List(const std::string& folder) {
    std::vector<std::string> names;
    std::error_code error;
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        names.push_back(entry->path().filename().string());
    std::sort(names.begin(), names.end());
    return names;
}

std::optional<std::string> Files::Read(const std::string& path) {
    Descriptor file(Open(path, O_RDONLY));
    struct stat info;
    if (!file || ::fstat(file, &info) != 0 || S_ISDIR(info.st_mode)) return {};
    std::string content(size_t(info.st_size), '\0');
    size_t length = 0;
    while (true) {
        if (length == content.size()) {  // the file has grown, or reports no size
            char next[4096];
            const ssize_t count = ::read(file, next, sizeof next);
            if (count < 0 && errno == EINTR) continue;
            if (count < 0) return {};
            if (count == 0) return content;
            content.append(next, size_t(count));
            length = content.size();
            continue;
        }
        const ssize_t count = ::read(file, content.data() + length, content.size() - length);
        if (count < 0 && errno == EINTR) continue;
        if (count < 0) return {};
        if (count == 0) {  // the file has shrunk
            content.resize(length);
            return content;
        }
        length += size_t(count);
    }
}

bool Files::Write(const std::string& path, std::string_view content) { return Replace(path, content, 0666); }

bool Files::WriteOwnerOnly(const std::string& path, std::string_view content) { return Replace(path, content, 0600); }

bool Files::Append(const std::string& path, std::string_view content) {
    Descriptor file(OpenToWrite(path, O_APPEND));
    return file && WriteAll(file, content) && file.Close();
}

bool Files::Copy(const std::string& from, const std::string& to) {
    const std::optional<std::string> content = Read(from);
    return content && Write(to, *content);
}

bool Files::Move(const std::string& from, const std::string& to) {
    std::error_code error;
    fs::rename(from, to, error);
    if (error == std::errc::no_such_file_or_directory && Exists(from) &&
        CreateFolder(fs::path(to).parent_path().string()))
        fs::rename(from, to, error);
    if (error != std::errc::cross_device_link) return !error;
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    return !error && Delete(from);
}

bool Files::Delete(const std::string& path) {
    std::error_code error;
    fs::remove_all(path, error);
    return !error;
}

bool Files::CreateFolder(const std::string& path) {
    std::error_code error;
    const bool isNewSave = !persistentFolder.empty() && path.starts_with(persistentFolder) && !Exists(persistentFolder);
    fs::create_directories(path, error);
    // Other users of the computer could read the save, the preferences and the chat in the log.
    if (isNewSave) fs::permissions(persistentFolder, fs::perms::owner_all, error);
    return IsFolder(path);
}

int64_t Files::Size(const std::string& path) {
    struct stat info;
    return ::stat(path.c_str(), &info) == 0 ? int64_t(info.st_size) : -1;
}

int64_t Files::ModifiedUtc(const std::string& path) {
    struct stat info;
    return ::stat(path.c_str(), &info) == 0 ? int64_t(info.st_mtim.tv_sec) * 1000 + info.st_mtim.tv_nsec / 1000000 : -1;
}
