#include "tutorials/dialogs/TutorialHandEventController.h"

#include "engine/particles/ParticleSystem.h"

REGISTER_COMPONENT(TutorialHandEventController);

void TutorialHandEventController::Describe(Description<TutorialHandEventController>& d) {
    FIELD(TouchParticle);
    METHOD(PlayTouchParticle);
}

void TutorialHandEventController::PlayTouchParticle() { TouchParticle->Play(); }
