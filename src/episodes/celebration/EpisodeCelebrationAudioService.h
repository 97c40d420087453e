#pragma once

#include "app/scopes/ServiceScope.h"

/// The sounds and the music at the end of an episode.
class EpisodeCelebrationAudioService final : public MainSceneScoped<EpisodeCelebrationAudioService> {
public:
    /// The music of the home scene returns after the celebration's song.
    void StopMainSceneSong();
    void PlayShootTheMovieSound();
    void PlayProjectorSounds();
    void PlayFinalTriggerEffects();
    /// Plays bars 1 to 8, then repeats bars 9 to 12.
    void PlayCelebrationSong();
    /// The ending follows the bars that are already scheduled.
    void ConcludeCelebrationSong() { _finalActionSoundActive = false; }

private:
    Routine ScheduleSong();

    bool _finalActionSoundActive = false;
};
