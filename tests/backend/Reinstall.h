#pragma once

#include "analytics/local/InstallationId.h"
#include "engine/platform/Files.h"

/// Returns the step for `WholeGame::RestartAfter` that leaves nothing of the save but the login id.
inline std::function<void()> Reinstalling() {
    return [folder = Files::PersistentFolder()] {
        for (const std::string& name : Files::List(folder))
            if (name != InstallationId::FileName) Files::Delete(folder + "/" + name);
    };
}
