/*
 * Plays the sounds of a finished episode and schedules its song bar by bar against the audio
 * clock. PlayCelebrationSong raises a flag that ScheduleSong reads for each bar; once it is
 * cleared, the next bar to be scheduled is the ending. StopMainSceneSong and the end of
 * ScheduleSong form a pair, one raising the stinger stop and the other lowering it.
 */
#include "episodes/celebration/EpisodeCelebrationAudioService.h"

#include "device/AudioService.h"
#include "device/audio/AudioDataManager.h"

static constexpr int IntroBarCount = 8, LoopBarCount = 4;
static constexpr double SongDelay = 0.5, ScheduleAhead = 1, PollInterval = 0.1;

static Routine PlayAfter(float seconds, AudioTag tag) {
    co_await Seconds(seconds);
    AudioService::Instance().Play(tag);
}

void EpisodeCelebrationAudioService::StopMainSceneSong() { AudioService::Instance().IncreaseStingerStop(0.2f); }

void EpisodeCelebrationAudioService::PlayShootTheMovieSound() {
    AudioService::Instance().Play(AudioTag::Episode_Default_ShootTheMovie);
}

void EpisodeCelebrationAudioService::PlayProjectorSounds() {
    Scope()->CreateTask([]() -> Routine {
        // The waits add up: the spin sounds after 0.5 s and the zoom after 0.5 + 1.35 = 1.85 s.
        co_await PlayAfter(0.5f, AudioTag::Episode_Default_ProjectorSpin);
        co_await PlayAfter(1.35f, AudioTag::Episode_Default_ProjectorZoom);
    });
}

void EpisodeCelebrationAudioService::PlayFinalTriggerEffects() {
    AudioService::Instance().Play(AudioTag::Episode_Default_FinalAction_Cheer);
    Scope()->CreateTask(PlayAfter(0.2f, AudioTag::Episode_Default_FinalAction_TitleRoll));
}

void EpisodeCelebrationAudioService::PlayCelebrationSong() {
    _finalActionSoundActive = true;
    Scope()->CreateTask(ScheduleSong());
}

/// Two sources take turns, so that one is scheduled while the other plays and the bars join on the exact sample.
Routine EpisodeCelebrationAudioService::ScheduleSong() {
    AudioService& audio = AudioService::Instance();
    const Ref<AudioSource> sources[] = {Scope()->ScopeObject()->AddComponent<AudioSource>(),
                                        Scope()->ScopeObject()->AddComponent<AudioSource>()};
    double next = AudioClock::Now() + SongDelay;
    for (int bar = 0;; ++bar) {
        while (next >= AudioClock::Now() + ScheduleAhead) co_await Seconds(PollInterval);
        const bool isEnding = !_finalActionSoundActive;
        // Bar 7 gives index 7, bar 12 gives 8 + (12 - 8) % 4 = 8, and bar 15 gives 11. The twelve
        // bar tags must therefore be consecutive in the enum.
        const int index = bar < IntroBarCount ? bar : IntroBarCount + (bar - IntroBarCount) % LoopBarCount;
        const AudioTag tag = isEnding ? AudioTag::Episode_Default_FinalAction_MusicEnd
                                      : AudioTag(int(AudioTag::Episode_Default_FinalAction_MusicLoopBar1) + index);
        // The clip is changed less than ScheduleAhead before its start, so a bar must last at
        // least that long, or this source would still be playing its previous one.
        AudioSource& source = *sources[bar % 2];
        source.SetClip(AudioDataManager::GetAudioClipFromTag(tag)->GetAudioClip());
        audio.PlayScheduledExternal(&source, next);
        const double length = source.Clip() ? source.Clip()->Length() : 0;
        next += length;
        // The ending starts within ScheduleAhead from now, so this wait covers its whole length
        // before the sources are removed.
        co_await Seconds(isEnding ? length + ScheduleAhead : PollInterval);
        if (isEnding) break;
    }
    for (const Ref<AudioSource>& source : sources) {
        audio.RemoveExternal(source.Get());
        ::Destroy(source.Get());
    }
    audio.DecreaseStingerStop();
}
