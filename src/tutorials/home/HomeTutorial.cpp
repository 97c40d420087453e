/*
 * Gives the home tutorials a common start and end. `Start` registers the tutorial with the service
 * before showing it; `End` lets the subclass undo its changes, clears the registration and then
 * hands over to the base class. Routines, callbacks and touch blockers hang on the dialog, so they
 * last no longer than it does.
 */
#include "tutorials/home/HomeTutorial.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropInteractable.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"
#include "app/ui/Sorting.h"
#include "engine/input/Input.h"
#include "tutorials/MainTutorialService.h"

void HomeTutorial::Start() {
    MainTutorialService::Instance().CurrentTutorial = weak_from_this();
    Show();
}

void HomeTutorial::End() {
    // The flag is set before `OnEnd` runs, so a second call returns at once, even one made from
    // within `OnEnd`.
    if (std::exchange(_hasEnded, true)) return;
    // Without a service, `OnEnd` is skipped along with the registration, but the base class still
    // ends the tutorial.
    if (MainTutorialService* const service = MainTutorialService::Find()) {
        try {
            OnEnd();
        } catch (const std::exception& failure) {  // the dialog must close all the same
            LogManager::LogError(LogTag::Tutorial, GetTutorialName() + " ended badly: " + failure.what());
        }
        service->CurrentTutorial = {};
    }
    TutorialBase::End();
}

void HomeTutorial::Run(Routine routine) {
    TutorialDialog->StartRoutine(EndIfItFails(std::move(routine)), {.whileInactive = true});
}

std::function<void()> HomeTutorial::EndAction() {
    return TutorialDialog->WhileAlive([this] { End(); });
}

SpriteRenderer& HomeTutorial::CreateTouchBlocker(const std::string& name) {
    constexpr float margin = 5;
    const CameraService& camera = CameraService::Instance();
    SceneObject* const blocker = CreateObject(name, TutorialDialog->Object());
    blocker->SetLocalScale({camera.ScreenWidth + margin, camera.ScreenHeight + margin});
    auto* const sprite = blocker->AddComponent<SpriteRenderer>();
    sprite->SetSprite(ResourcesService::Instance().GetSquareSprite());
    sprite->SetColor(ModalBackdropService::Dusk);
    sprite->SetLayerId(SortingLayerUtils::TutorialLayerId);
    blocker->AddComponent<BoxCollider>();
    blocker->AddComponent<ModalBackdropInteractable>()->BackdropSprite = sprite;
    return *sprite;
}
