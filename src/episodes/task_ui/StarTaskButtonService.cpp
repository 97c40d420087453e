/*
 * Builds one button for each task of the stored episode and passes refreshes and visibility on to
 * them. Initialize fills the list in the order of the task table, and the lookup by task id rests
 * on that order. The list holds references that can turn null, so the loops test each one before
 * use. The particle effects at the end are independent of the buttons and destroy their own
 * objects.
 */
#include "episodes/task_ui/StarTaskButtonService.h"

#include "app/resources/CreateFromTemplate.h"
#include "board/planes/PlaneMachineProgressParticle.h"
#include "device/AudioService.h"
#include "engine/particles/ParticleSystem.h"
#include "episodes/HomeAccess.h"
#include "episodes/framework/SetItem.h"
#include "episodes/task_ui/EpisodeProgressPanel.h"
#include "episodes/task_ui/StarTaskActionButton.h"
#include "episodes/tasks/StarTaskDataService.h"
#include "episodes/tasks/StarTaskService.h"
#include "home/MainSceneUI.h"
#include "level/ui/PanelSorting.h"

bool StarTaskButtonService::IsStoredEpisode(int episodeId) { return episodeId == StarTaskService::StoredEpisodeId(); }

void StarTaskButtonService::Initialize(int episodeId, const std::vector<Ref<SetItem>>& setItems, SceneObject* parent,
                                       bool updateState) {
    // For another episode the existing buttons and `_episodeId` stay as they are.
    if (!IsStoredEpisode(episodeId)) return;
    _episodeId = episodeId;
    // Empties the list before destroying the old buttons, so a repeated call replaces the buttons
    // instead of adding to them.
    for (const Ref<StarTaskActionButton>& old : std::exchange(_buttons, {}))
        if (old) ::Destroy(old->Object());
    for (const StarActionData& task : StarTaskDataService::GetEpisodeCards(episodeId)) {
        auto& button = CreateFromTemplate<StarTaskActionButton>("UI/TaskDialog/StarTaskActionButton", parent);
        button.Object()->SetName(Format("Task{0}", task.ActionId));
        // Task 1 takes item 0. With fewer set items than tasks, `at` throws.
        button.Object()->SetPosition(setItems.at(size_t(task.ActionId - 1))->GetButtonPosition());
        button.Object()->SetActive(false);
        button.Initialize(task, StarTaskService::GetSetIndex(episodeId, task.ActionId - 1), updateState);
        button.SetVisibility(_buttonVisibility);
        _buttons.push_back(&button);
    }
}

void StarTaskButtonService::SetVisibility(bool visible) {
    for (const Ref<StarTaskActionButton>& button : _buttons)
        if (button) button->SetVisibility(visible);
    _buttonVisibility = visible;
}

void StarTaskButtonService::UpdateButtons(int setIndex, float initialDelay, float delayBetweenUpdates) {
    if (!IsStoredEpisode(_episodeId)) return;
    // Only matching buttons use up a step: with an initial delay of 0.5 and a step of 0.1, the
    // third match waits 0.7, however many buttons of other groups lie in between.
    float delay = initialDelay;
    for (const Ref<StarTaskActionButton>& button : _buttons) {
        if (!button || button->SetIndex() != setIndex) continue;
        button->UpdateState(delay);
        delay += delayBetweenUpdates;
    }
}

void StarTaskButtonService::UpdateButton(int actionIndex) {
    // Index 0 is task 1. An index out of range finds no button and is ignored.
    if (StarTaskActionButton* const button = GetTutorialButton(actionIndex + 1)) button->UpdateState(0);
}

StarTaskActionButton* StarTaskButtonService::GetTutorialButton(int action) const {
    return action >= 1 && action <= std::ssize(_buttons) ? _buttons[size_t(action - 1)].Get() : nullptr;
}

// ---- particles ----

static ParticleSystem& CreateParticle(const std::string& path, Vec3 position, int layerId) {
    auto& particle = CreateFromTemplate<ParticleSystem>(path, MainSceneUI::Instance().Object());
    PanelSorting::SetLayer(*particle.Object(), layerId, Inactive::Include);
    particle.Object()->SetPosition(position);
    particle.Play();
    return particle;
}

void StarTaskButtonService::PlayCollectAppearParticle(Vec3 position, int layerId) {
    constexpr float lifetime = 1.5f;
    ::Destroy(CreateParticle("UI/TaskDialog/StarTaskCollectExplodeParticle", position, layerId).Object(), lifetime);
}

// The position is passed by value because the routine goes on over many frames, after the caller's
// own variable may be gone.
Routine StarTaskButtonService::GenerateCollectParticle(Vec3 position, int layerId) {
    constexpr float controlPointOffset = 3, startSpeed = 22, topSpeed = 12, endSpeed = 90;
    ParticleSystem& trail = CreateParticle("UI/TaskDialog/StarTaskCollectTrailParticle", position, layerId);
    PlaneMachineProgressParticle flight(trail, position, Home::GetProgressPanel().GetParticleTarget(), 0,
                                        controlPointOffset, 0, false, startSpeed, topSpeed, endSpeed);
    AudioService::Instance().Play(AudioTag::Star_Task_Particle_Throw);
    while (!flight.UpdatePosition()) co_await NextFrame();
    // The child plays at double speed because the whole effect is destroyed half a second later.
    trail.Object()->Child(0)->GetComponent<ParticleSystem>()->SetSimulationSpeed(2);
    trail.Stop();
    ::Destroy(trail.Object(), 0.5f);
}
