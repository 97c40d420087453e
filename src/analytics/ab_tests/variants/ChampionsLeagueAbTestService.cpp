/*
 * Tracks whether the league migration still applies to this player, and gathers the values from
 * which LeagueSegments computes its answers. Initialize determines the status, and each state
 * change of the league determines it again while the migration is required. As soon as the player
 * has no joined league or has reached the last level, the requirement is cleared and the group
 * counts as 0 everywhere but in AbVariant.
 */
#include "analytics/ab_tests/variants/ChampionsLeagueAbTestService.h"

#include "analytics/ab_tests/variants/AbTestGroup.h"
#include "app/platform/VersionChangeUtils.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "data/stores/UserPropertiesDao.h"
#include "events/champions_league/ChampionsLeagueEventService.h"
#include "events/champions_league/ChampionsLeagueMetaDao.h"
#include "home/MainSceneUI.h"
#include "home/pages/LeaderboardPage.h"
#include "home/pages/Pages.h"

void ChampionsLeagueAbTestService::Initialize(const std::string& abData) {
    LogManager::LogInfo(LogTag::AbTest, "Champions league AB service initialized with data \"" + abData + "\"");
    // The subscription comes before the first update, because that update may already finish the
    // migration and end it.
    if (VersionChangeUtils::IsClMigrationRequired())
        _onEventStateChanged = ChampionsLeagueEventService::Instance().OnEventStateChanged.Subscribe(
            [this](auto&&...) { UpdateMigrationStatus(); });
    UpdateMigrationStatus();
    _variantIndex = AbTestGroup::FromName(abData);
}

void ChampionsLeagueAbTestService::UpdateMigrationStatus() {
    const bool isRequired = VersionChangeUtils::IsClMigrationRequired();
    _isMigrationActive = isRequired && ChampionsLeagueMetaDao::Instance().GetLatestJoinedEntry() &&
                         !LevelDataService::IsReachedLastLevel();
    LogMigration("");
    // Passes only when the migration is still required but no longer applies. The requirement is
    // cleared just below, so later calls stop here and the cleanup runs once.
    if (!isRequired || _isMigrationActive) return;

    VersionChangeUtils::SetIsClMigrationRequired(false);
    _onEventStateChanged.End();
    LogMigration("Migration is Deactivated. ");
    // The page may show levels and trophies computed for the test group, so it is reloaded now
    // that group 0 applies. There is nothing to reload while the home scene or its pages do not
    // exist.
    if (MainSceneUI* const home = MainSceneUI::Find(); home && home->Pages) home->Pages->LeaderboardPage->ReloadPage();
}

void ChampionsLeagueAbTestService::LogMigration(const char* prefix) const {
    LogManager::LogInfo(LogTag::ChampionsLeague,
                        Format("Update migration status: {0}IsClMigrationRequired = {1}, isMigrationActive = {2}, "
                               "MigrationCorrectedVariantIndex = {3}",
                               prefix, VersionChangeUtils::IsClMigrationRequired(), _isMigrationActive,
                               MigrationCorrectedVariantIndex()));
}

// The result is a snapshot: later changes of level, state or migration do not reach it.
LeagueSegments ChampionsLeagueAbTestService::Segments() const {
    auto& league = ChampionsLeagueEventService::Instance();
    return {.group = MigrationCorrectedVariantIndex(),
            .currentLevel = InventoryService::Instance().CurrentLevel(),
            .lastEnterLevel = UserPropertiesDao::Instance().LastChampionsLeagueEnterLevel(),
            .state = league.GetState(),
            .eventStartLevel = league.CurrentEventStartLevel(),
            .hasActiveEvent = league.IsActiveEventExist()};
}

// The league calls this while it computes its state, so it must not ask for that state.
bool ChampionsLeagueAbTestService::CheckChampionsLeagueJoinConditions() const {
    // JoinLevel reads no other field, so the rest can keep their defaults.
    const LeagueSegments segments{.eventStartLevel = ChampionsLeagueEventService::Instance().CurrentEventStartLevel()};
    return InventoryService::Instance().CurrentLevel() == segments.JoinLevel();
}

bool ChampionsLeagueAbTestService::DoesLevelEligibleForCl() const {
    // True at 201, 401 and so on, whatever the group or migration status.
    return LeagueSegments::IsSegmentStart(InventoryService::Instance().CurrentLevel());
}
