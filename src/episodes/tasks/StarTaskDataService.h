#pragma once

#include "app/scopes/ServiceScope.h"
#include "episodes/tasks/StarActionData.h"

/// The built-in tasks, gifts and teaser texts of all episodes. Ids count from 1; unknown ones throw.
class StarTaskDataService final : public ApplicationScoped<StarTaskDataService> {
public:
    static constexpr int MaxEpisodeNumber = 10;
    static constexpr const char* PlaceholderInfoText = "What will happen next?";

    void Initialize() {}

    static const std::vector<StarActionData>& GetEpisodeCards(int episodeId);
    /// In the order in which they are reached.
    static const std::vector<StarGiftData>& GetEpisodeGifts(int episodeId);
    static const StarActionData& GetTask(int episodeId, int actionId);
    /// The teaser for what follows that set. Both indexes count from 0; unknown ones give the placeholder.
    static std::string GetSetInfoText(int episodeIndex, int setIndex);
};
