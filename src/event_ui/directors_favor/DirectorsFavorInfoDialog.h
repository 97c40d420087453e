#pragma once

#include "event_ui/frame/EventDialogFlowTask.h"
#include "event_ui/frame/EventInfoDialog.h"

class ParticleSystem;

/// Shows the three steps of the favor, and which one the player has reached.
class DirectorsFavorInfoDialog final : public EventInfoDialog {
public:
    static constexpr const char* TemplatePath = "UI/DirectorsFavor/DirectorsFavorInfoDialog";
    static void Describe(Description<DirectorsFavorInfoDialog>& d);

    std::vector<Ref<SceneObject>> StateIndicators;  // by state
    /// Plays at the active indicator.
    Ref<ParticleSystem> RewardParticle;

    void Initialize();
    UserFlowState FlowState() const override { return UserFlowState::DirectorsFavorInfoDialog; }
};

class DirectorsFavorShowInfoDialogFlowTask final : public EventDialogFlowTask {
public:
    DirectorsFavorShowInfoDialogFlowTask()
        : EventDialogFlowTask(MainSceneFlowTaskOrder::DirectorsFavorShowInfoDialog) {}

private:
    void OpenEventDialog() override;
};
