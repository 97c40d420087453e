#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"

struct ChampionsLeagueMetaEntity;

/// The player's record in each champions league.
class ChampionsLeagueMetaDao final : public UserDataScoped<ChampionsLeagueMetaDao> {
public:
    /// Returns null if the player has never joined a league.
    std::shared_ptr<ChampionsLeagueMetaEntity> GetLatestJoinedEntry() {
        NOT_BUILT_YET("the table of leagues");
        return nullptr;
    }
};
