#include "episodes/framework/EpisodeOld.h"
#include "episodes/tasks/StarTaskDataService.h"

/// Shows the studio in place of an episode that has no template yet. Its tasks can be bought, but reveal nothing.
class StandInEpisode final : public EpisodeOld {
public:
    static void Describe(Description<StandInEpisode>&) {}

    void Initialize(int episodeNo, float pageWidth, EpisodeShowReason reason) override {
        for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(episodeNo)) {
            SceneObject* const item = CreateObject(Format("Task{0}", task.ActionId), Object());
            item->SetLocalPosition(Vec2(task.ActionId % 2 ? -1.5f : 1.5f, 3));
            SetItems.push_back(item->AddComponent<SetItem>());
        }
        EpisodeOld::Initialize(episodeNo, pageWidth, reason);
    }
    void ShowSet(int) override {}

private:
    void ClearSets() override { HideItems(0, int(SetItems.size()) - 1); }
    void SetCurrentState(DoneTasks done) override { ShowDoneItems(done); }
    Routine PlayMapAction(int actionId) override { return PlayDefaultAppearance(actionId - 1); }

    Routine PlayFinalShow(float delay) override {
        co_await BeginShow(delay);
        for (int index = 0; index < std::ssize(SetItems); ++index) co_await Cue(PlayDefaultAppearance(index));
    }
};

REGISTER_COMPONENT(StandInEpisode);
