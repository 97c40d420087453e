#pragma once

#include <string>

/// Titles of the episodes, and their places on the one strip that holds all sets, in page widths.
class EpisodeData {
public:
    /// Empty for an unknown episode.
    static std::string GetEpisodeTitle(int episodeId);
    /// 0 for an unknown episode.
    static float GetEpisodeLength(int episodeId);
    /// Where it starts. The id after the last one gives the end of the strip, any other unknown id -10.
    static float GetEpisodeCoordinate(int episodeId);
};
