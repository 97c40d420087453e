#pragma once

#include "game/WholeGame.h"

class BaseEpisode;
class SceneObject;
struct StarActionData;

/// Stores a consistent player: `doneCount` tasks of that episode bought in the order of play, and `stars` left over.
/// The home scene shows it after a restart.
void StoreEpisodeProgress(int episodeId, int doneCount, int stars = 0);
/// The episode on the episode page.
BaseEpisode& ShownEpisode();

/// The whole game, with the steps of buying star tasks.
class EpisodeGame : public WholeGame {
protected:
    void OpenEpisode(int episodeId, int doneCount = 0, int stars = 0);
    /// The first levels open by themselves at a start; this leaves them.
    void RestartAtHome();
    /// Loads the open episode anew, at another step. Much faster than a restart.
    void Reload(int doneCount, int stars = 0);

    /// The object at that path below the shown episode. Throws if there is none.
    static SceneObject& Find(const std::string& path);
    static bool IsShown(const std::string& path);

    // These run the episode's script without buying anything.
    void Reveal(int actionId);
    /// Returns that many seconds into the reveal.
    void StartReveal(int actionId, float seconds);
    /// Returns its length in seconds.
    float PlayFinalShow();

    void TapTask(int actionId);
    void BuyOnMap(int actionId);
    void BuyInDialog();

    // Each of these waits for its moment.
    /// Opens the gift box or the chest, and collects what is in it.
    void CollectGift();
    void WaitForProjector();
    void WaitForCurtain();
    /// Until every lock that a claim takes is free.
    void WaitForRest();
    /// Plays through whatever a bought task leads to.
    void FinishClaim(const StarActionData& task);
};
