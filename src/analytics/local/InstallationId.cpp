#include "analytics/local/InstallationId.h"

#include <map>

#include "app/log/LogManager.h"
#include "engine/core/World.h"
#include "engine/platform/Files.h"
#include "engine/util/Encoding.h"

/// The ids of this run, by path.
static std::map<std::string, std::string> known;
static const EngineReset forget([] { known.clear(); });

static bool IsWellFormed(const std::string& id) {
    return !id.empty() && std::ranges::all_of(id, [](unsigned char c) { return std::isalnum(c) || c == '-'; });
}

std::string InstallationId::ReadOrCreate(const std::string& fileName) {
    const std::string path = Files::PersistentFolder() + "/" + fileName;
    const std::optional<std::string> stored = Files::Read(path);
    if (!stored && Files::Exists(path)) {
        // A new id would log in as a new player, and the old one could never be reached again.
        LogManager::LogError(LogTag::Analytics, "The device id can't be read.");
        return "";
    }
    std::string id = stored.value_or("");
    id.erase(id.find_last_not_of("\r\n") + 1);
    if (IsWellFormed(id)) return known[path] = id;

    std::string& made = known[path];
    if (made.empty()) made = NewGuidText();
    if (!Files::WriteOwnerOnly(path, made)) LogManager::LogError(LogTag::Analytics, "The device id can't be stored.");
    return made;
}

void InstallationId::Restore() {
    for (const auto& [path, id] : known)
        if (!Files::Exists(path)) Files::WriteOwnerOnly(path, id);
}
