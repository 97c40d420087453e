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
    /// Takes the lock of this game again if its folder was deleted or replaced, since a lock stays with the old folder.
    static void Restore();

private:
    bool TryTake();

    const std::string _folder;
    int _descriptor = -1;
    bool _isTakenByAnotherGame = false;
};
