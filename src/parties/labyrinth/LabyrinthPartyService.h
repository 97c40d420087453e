#pragma once

#include "app/NotBuiltYet.h"
#include "app/scopes/ServiceScope.h"
#include "parties/Party.h"
#include "parties/labyrinth/LabyrinthParty.h"

/// The labyrinth party across its tunnels.
class LabyrinthPartyService final : public ApplicationScoped<LabyrinthPartyService> {
public:
    bool TutorialActive = false;
    std::shared_ptr<LabyrinthParty> ActiveLabyrinth;  // the one being played, or null
    LabyrinthPartyService() { NOT_BUILT_YET("the labyrinth party"); }
    std::vector<std::shared_ptr<Party>> LabyrinthPartyList() const { return {}; }
    std::vector<std::shared_ptr<Party>> UpcomingLabyrinthPartyList() const { return {}; }
};
