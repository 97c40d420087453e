#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"

class SetItem;
class StarTaskActionButton;

/// Creates and refreshes the task buttons on the sets of the current episode.
class StarTaskButtonService final : public MainSceneScoped<StarTaskButtonService> {
public:
    LockCounter TaskInfoCounter{"Star Task Info Counter"};  // open info bars
    /// Claims up to the end of their map action. The gift of a set or an episode waits while this is held.
    LockCounter ActiveTaskCounter{"Active Star Task Counter"};
    /// Claims up to the growth of the progress bar.
    LockCounter StarSequenceCounter{"Star Sequence Counter"};

    /// Does nothing unless this is the stored current episode.
    void Initialize(int episodeId, const std::vector<Ref<SetItem>>& setItems, SceneObject* parent, bool updateState);
    /// Also applies to buttons that are created later.
    void SetVisibility(bool visible);
    /// Refreshes one group of tasks (see `StarTaskService::GetSetIndex`), unless its episode is over.
    void UpdateButtons(int setIndex, float initialDelay, float delayBetweenUpdates);
    /// The index counts the episode's tasks from 0.
    void UpdateButton(int actionIndex);
    /// By task id. Null if there is none.
    StarTaskActionButton* GetTutorialButton(int action) const;

    static void PlayCollectAppearParticle(Vec3 position, int layerId);
    /// Flies a spark to the end of the progress bar, and ends when it arrives.
    static Routine GenerateCollectParticle(Vec3 position, int layerId);

private:
    static bool IsStoredEpisode(int episodeId);

    int _episodeId = 0;
    bool _buttonVisibility = true;
    std::vector<Ref<StarTaskActionButton>> _buttons;  // in task order
};
