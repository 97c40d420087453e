#include "data/database/SaveFolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/platform/Files.h"

static SaveFolderLock* ofThisGame = nullptr;

SaveFolderLock::SaveFolderLock(const std::string& folder) : _folder(folder), _isTakenByAnotherGame(!TryTake()) {
    if (!_isTakenByAnotherGame) ofThisGame = this;
}

SaveFolderLock::~SaveFolderLock() {
    if (ofThisGame == this) ofThisGame = nullptr;
    if (_descriptor >= 0) close(_descriptor);
}

bool SaveFolderLock::TryTake() {
    Files::CreateFolder(_folder);
    const int descriptor = open(_folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (descriptor < 0) return true;  // a folder that can't be opened or locked at all is no reason to refuse the start
    if (flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(descriptor);
        return false;
    }
    if (const int old = std::exchange(_descriptor, descriptor); old >= 0) close(old);
    return true;
}

// While the folder is still the same one, this finds it taken, by this game itself.
void SaveFolderLock::Restore() {
    if (ofThisGame) ofThisGame->TryTake();
}
