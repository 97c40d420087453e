#include "tutorials/framework/TutorialBase.h"

#include "app/dialog/ModalBackdropService.h"
#include "app/log/LogManager.h"

void TutorialBase::ShowWith(ShowOptions options) {
    LogManager::LogInfo(LogTag::Tutorial, GetTutorialName() + " started.");
    TutorialDialog->Show(options);
    ModalBackdropService::Instance().SetMaskInteraction(MaskInteraction::Outside);
    HighlightArea();
}

void TutorialBase::End() {
    ModalBackdropService::Instance().SetMaskInteraction(MaskInteraction::None);
    if (TutorialDialog) TutorialDialog->Close({.animate = false});
    LogManager::LogInfo(LogTag::Tutorial, GetTutorialName() + " ended.");
}
