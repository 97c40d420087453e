/*
 * Looks up titles and lengths in a fixed table and adds the lengths up to place episodes on the
 * strip. The order of the rows is the order of the ids, so a changed length moves every later
 * episode.
 */
#include "episodes/framework/EpisodeData.h"

namespace {

struct Row {
    const char* title;
    float length;
};
constexpr Row Episodes[] = {
    {"Eternal Love", 5.383f},   {"Mr. Raduzirez", 8.81f},     {"Treasure Island", 8.658f}, {"Wild Wild West", 7.394f},
    {"Spooky Castle", 10.517f}, {"Three Hungry Men", 6.382f}, {"Runaway Lovers", 9.79f},   {"A Beautiful Day", 5.383f},
    {"Big Robbery", 7.99f},     {"Be a Star", 8.511f},
};
constexpr int Count = std::size(Episodes);

Row RowOf(int episodeId) { return episodeId >= 1 && episodeId <= Count ? Episodes[episodeId - 1] : Row{"", 0}; }

}  // namespace

std::string EpisodeData::GetEpisodeTitle(int episodeId) { return RowOf(episodeId).title; }
float EpisodeData::GetEpisodeLength(int episodeId) { return RowOf(episodeId).length; }

float EpisodeData::GetEpisodeCoordinate(int episodeId) {
    // `Count + 1` is let through because the sum below stops before it, which gives the end of the
    // strip. Id 1 gives 0, and id 3 gives 5.383 + 8.81 = 14.193.
    if (episodeId < 1 || episodeId > Count + 1) return -10;
    float coordinate = 0;
    for (int before = 1; before < episodeId; ++before) coordinate += GetEpisodeLength(before);
    return coordinate;
}
