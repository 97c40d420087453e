#pragma once

#include <string>

/// Keeps a second game out of a save folder while it lives. The system releases the lock when the process ends,
/// however it ends. It writes no file, so it also works in a read-only folder.
class SaveFolderLock {
public:
    explicit SaveFolderLock(const std::string& folder);
    SaveFolderLock(const SaveFolderLock&) = delete;
    ~SaveFolderLock();

    bool IsTakenByAnotherGame() const { return _isTakenByAnotherGame; }

private:
    int _descriptor = -1;
    bool _isTakenByAnotherGame = false;
};
