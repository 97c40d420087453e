#pragma once

#include "game/WholeGame.h"

class BaseEpisode;

/// Stores a consistent player: `doneCount` tasks of that episode bought in the order of play, and `stars` left over.
/// The home scene shows it after a restart.
void StoreEpisodeProgress(int episodeId, int doneCount, int stars = 0);
/// The episode on the episode page.
BaseEpisode& ShownEpisode();

/// The whole game, at some step of an episode. `Game` is `WholeGame` or `Tour`.
template <class Game> class AtEpisode : public Game {
protected:
    void OpenEpisode(int episodeId, int doneCount = 0, int stars = 0) {
        this->OpenHome(QuietLevel);
        StoreEpisodeProgress(episodeId, doneCount, stars);
        this->Restart();
    }

private:
    static constexpr int QuietLevel = 120;  // this player has seen every tutorial
};

using EpisodeGame = AtEpisode<WholeGame>;
