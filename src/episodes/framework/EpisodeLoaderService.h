#pragma once

#include <map>

#include "app/scopes/ServiceScope.h"

class BaseEpisode;

/// Creates and keeps the episodes of the episode page: the shown one, and the next once the player can afford the way
/// there.
class EpisodeLoaderService final : public MainSceneScoped<EpisodeLoaderService> {
public:
    int PreloadEpisodeCount = 1;  // episodes further than this from the shown one are destroyed

    /// Null unless it is loaded.
    BaseEpisode* GetEpisode(int episodeNo) const;
    /// Returns the loaded episode, or creates and initializes it. Null for an unknown number.
    BaseEpisode* CreateEpisode(int episodeNo);
    /// Only instantiates the template: the caller initializes and destroys the episode. Null if there is none.
    BaseEpisode* LoadEpisode(int episodeNo, SceneObject* parent);
    void UpdateEpisode(int shownEpisodeNo);
    void DeleteEpisode(int episodeNo);
    void DeleteAllEpisodes();
    /// Frees the templates and textures of episodes that are gone or hidden.
    static Routine ReleaseUnusedAssets();

    static std::string GetEpisodePrefabName(int episodeNo);

private:
    std::map<int, Ref<BaseEpisode>> _episodes;
};
