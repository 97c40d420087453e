/*
 * Marks the step the player has reached in the favor's info dialog, and holds the home task that
 * has it opened. The state is read once, in Initialize, while the remaining time is asked for
 * through a callback.
 */
#include "event_ui/directors_favor/DirectorsFavorInfoDialog.h"

#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "events/directors_favor/DirectorsFavorEventService.h"

REGISTER_COMPONENT(DirectorsFavorInfoDialog);

void DirectorsFavorInfoDialog::Describe(Description<DirectorsFavorInfoDialog>& d) {
    d.Base<EventInfoDialog>();
    FIELDS(StateIndicators, RewardParticle);
}

void DirectorsFavorInfoDialog::Initialize() {
    const int state = DirectorsFavorEventService::Instance().State();
    // State 0 lights the first indicator and moves the particle there. A negative state matches
    // none, so the particle is switched off below.
    for (size_t i = 0; i < StateIndicators.size(); ++i) {
        StateIndicators[i]->SetActive(int(i) == state);
        if (int(i) == state) RewardParticle->Object()->SetLocalPosition(StateIndicators[i]->LocalPosition());
    }
    RewardParticle->Object()->SetActive(state >= 0);
    InitializeEventInfo(UserFlowAction::DirectorsFavorInfoDialogButton,
                        [] { return DirectorsFavorEventService::Instance().RemainingTime(); });
}

void DirectorsFavorShowInfoDialogFlowTask::OpenEventDialog() {
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    DirectorsFavorEventService::Instance().ShowEventDialogFromFlow();
}
