#include "app/platform/VersionChangeUtils.h"

#include "engine/util/Version.h"

void VersionChangeUtils::OnVersionChange(const std::string& previousVersion, const std::string& newVersion) {
    constexpr Version newChampionsLeague{1, 34, 0};
    Version previous, current;
    if (!Version::Parse(previousVersion, previous)) previous = {};  // as on a first start
    if (Version::Parse(newVersion, current) && previous < newChampionsLeague && current >= newChampionsLeague)
        SetIsClMigrationRequired(true);
}
