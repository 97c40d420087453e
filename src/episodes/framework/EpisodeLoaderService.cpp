/*
 * Keeps a map from episode number to loaded episode and creates or destroys entries around the one
 * being shown. `CreateEpisode` reuses a loaded episode or else goes through `LoadEpisode`,
 * initializes the result and records it. `LoadEpisode` itself leaves the map alone, so its other
 * callers own what they get.
 */
#include "episodes/framework/EpisodeLoaderService.h"

#include "app/resources/EpisodeTemplateObject.h"
#include "app/resources/ResourcesService.h"
#include "engine/render/Camera.h"
#include "episodes/framework/BaseEpisode.h"
#include "episodes/framework/EpisodeService.h"
#include "home/MainSceneUI.h"
#include "home/pages/EpisodesPage.h"
#include "home/pages/Pages.h"

std::string EpisodeLoaderService::GetEpisodePrefabName(int episodeNo) { return Format("Episode{0:D2}", episodeNo); }

BaseEpisode* EpisodeLoaderService::GetEpisode(int episodeNo) const {
    const auto found = _episodes.find(episodeNo);
    // Can also be null for a number in the map, if the object was destroyed elsewhere;
    // `CreateEpisode` then makes a new one and replaces the entry.
    return found == _episodes.end() ? nullptr : found->second.Get();
}

BaseEpisode* EpisodeLoaderService::CreateEpisode(int episodeNo) {
    if (!EpisodeService::IsEpisodeExist(episodeNo)) return nullptr;
    if (BaseEpisode* const loaded = GetEpisode(episodeNo)) return loaded;
    BaseEpisode* const episode = LoadEpisode(episodeNo, MainSceneUI::Instance().Pages->EpisodesPage->Container.Get());
    if (!episode) return nullptr;
    EpisodeService::InitializeEpisode(episodeNo, *episode);
    // Recorded after it is initialized, so `GetEpisode` doesn't return it while
    // `InitializeEpisode` is still running.
    _episodes[episodeNo] = episode;
    return episode;
}

BaseEpisode* EpisodeLoaderService::LoadEpisode(int episodeNo, SceneObject* parent) {
    const std::string name = GetEpisodePrefabName(episodeNo);
    const Asset<EpisodeTemplateObject> holder = ResourcesService::Instance().GetEpisodeObject(name);
    if (!holder) return nullptr;
    SceneObject* const object = Instantiate(holder->baseEpisodeTemplate, parent);
    object->SetName(name);
    return object->GetComponent<BaseEpisode>();
}

void EpisodeLoaderService::UpdateEpisode(int shownEpisodeNo) {
    CreateEpisode(shownEpisodeNo);
    // Loops over a copy, since `DeleteEpisode` erases from `_episodes` and would invalidate the
    // iterator. With a count of 1 and episode 4 shown, 3 to 5 may stay.
    for (const auto& [episodeNo, episode] : std::map(_episodes))
        if (std::abs(episodeNo - shownEpisodeNo) > PreloadEpisodeCount) DeleteEpisode(episodeNo);
}

void EpisodeLoaderService::DeleteEpisode(int episodeNo) {
    if (const BaseEpisode* const episode = GetEpisode(episodeNo)) ::Destroy(episode->Object());
    // Erased even if the object is already gone; `DeleteAllEpisodes` relies on this to come to an
    // end.
    _episodes.erase(episodeNo);
}

void EpisodeLoaderService::DeleteAllEpisodes() {
    while (!_episodes.empty()) DeleteEpisode(_episodes.begin()->first);
}

Routine EpisodeLoaderService::ReleaseUnusedAssets() {
    co_await NextFrame();  // destroyed objects hold their assets to the end of the frame
    UnloadUnused();
    ForgetUnseenPictures();
}
