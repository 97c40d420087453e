#include "tutorials/framework/TutorialBase.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"
#include "app/ui/touch/TouchPassArea.h"
#include "engine/core/Log.h"
#include "engine/input/Input.h"

void TutorialBase::ShowWith(ShowOptions options) {
    LogManager::LogInfo(LogTag::Tutorial, GetTutorialName() + " started.");
    TutorialDialog->Show(options);
    ModalBackdropService::Instance().SetMaskInteraction(MaskInteraction::Outside);
    HighlightArea();
}

void TutorialBase::End() {
    ModalBackdropService::Instance().SetMaskInteraction(MaskInteraction::None);
    if (TutorialDialog) TutorialDialog->Close({.animate = false, .modalDelay = 0});  // what was lit has gone dark
    LogManager::LogInfo(LogTag::Tutorial, GetTutorialName() + " ended.");
}

Routine TutorialBase::EndIfItFails(Routine steps) {
    try {
        co_await steps;
    } catch (const std::exception&) {
        EngineLog::Exception(GetTutorialName());
        End();
    }
}

SpriteMask* TutorialBase::CreateHighlightMask(const Asset<Sprite>& sprite, float alphaCutoff) {
    auto* const mask = CreateObject("ModalMask", TutorialDialog->Object())->AddComponent<SpriteMask>();
    mask->SetSprite(sprite);
    mask->SetCutoff(alphaCutoff);
    return mask;
}

TouchPassArea* TutorialBase::CreateTouchPassArea(InteractableObject& target, Vec2 size) {
    SceneObject* const object = CreateObject("TouchPassArea", TutorialDialog->Object());
    object->AddComponent<BoxCollider>()->SetSize(size);
    auto* const area = object->AddComponent<TouchPassArea>();
    area->SetTargetInteractable(&target);
    return area;
}

Routine TutorialBase::WaitAndStartTutorial(float waitTime, Callback<> beforeWait, Callback<> afterWait) {
    const auto self = shared_from_this();
    beforeWait();
    TutorialDialog->Object()->SetActive(false);
    co_await Seconds(waitTime);
    if (TutorialDialog) TutorialDialog->Object()->SetActive(true);
    afterWait();
    if (TutorialDialog) Show();
}
