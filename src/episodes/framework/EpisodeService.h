#pragma once

#include "app/scopes/ServiceScope.h"
#include "engine/assets/Template.h"
#include "episodes/framework/AppearanceAnimation.h"
#include "episodes/tasks/StarTaskModalBackdrop.h"

class BaseEpisode;
struct StarActionData;

/// Decides which episode and set the episode page shows, and plays what a bought task leads to.
class EpisodeService final : public MainSceneScoped<EpisodeService> {
public:
    EpisodeService() { ModalBackdrop.Initialize(); }
    void Destroy() override;

    StarTaskModalBackdrop ModalBackdrop;

    static bool IsEpisodeExist(int episodeId);
    /// The stored current episode, or null if it isn't loaded.
    static BaseEpisode* ActiveBaseEpisode();
    static std::string GetEpisodeName(int episodeId);
    static void InitializeEpisode(int id, BaseEpisode& episode);
    void InitializeCurrentState();

    // These two return the seconds until the set is shown.
    static float ShowSetContainsCurrentTask(bool animated);
    static float ShowSet(int episodeNo, int setNo, bool animated);

    /// Plays the map action of a bought task after a short wait. The input is locked until it ends.
    void ActivateTask(const StarActionData& task, bool delayBeforeTask, std::function<void()> onComplete);
    static void TriggerAction(int episodeId, int actionId, std::function<void()> onComplete);
    /// Returns the seconds after which the item below the effect is to appear.
    float PlayAppearanceAnimation(SceneObject* parent, const AppearanceOptions& options, bool shortVersion);

    /// Has Orvo announce that this task has completed its set, and then moves on to the next set.
    void ShowNextSetCharacter(const StarActionData& task);
    void FadeToSet(std::function<void()> onNextSetShown);

    /// Starts the whole celebration of a finished episode, which runs the next two.
    void PlayCelebrationAnimation(int id);
    static Routine PlayFinalMapAction(int id);
    /// Replaces the finished episode with the next one behind the curtain.
    static Routine PlayEpisodeChangeTask(int episodeId);

private:
    Template<AppearanceAnimation> _appearanceAnimationTemplate, _celebrationAppearanceAnimationTemplate;
};
