#include "data/database/SaveFolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>

#include "engine/platform/Files.h"

SaveFolderLock::SaveFolderLock(const std::string& folder) {
    Files::CreateFolder(folder);
    _descriptor = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    // A folder that can't be opened or locked at all is no reason to refuse the start.
    _isTakenByAnotherGame = _descriptor >= 0 && flock(_descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
}

SaveFolderLock::~SaveFolderLock() {
    if (_descriptor >= 0) close(_descriptor);
}
