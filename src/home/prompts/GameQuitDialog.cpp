#include "home/prompts/GameQuitDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/core/Application.h"

REGISTER_COMPONENT(GameQuitDialog);

void GameQuitDialog::Describe(Description<GameQuitDialog>& d) {
    d.Base<DialogBase>();
    FIELD(QuitButton);
}

void GameQuitDialog::Initialize() {
    // The back key opens this dialog also over a film, which keeps the interface locked until it is closed.
    for (const Ref<ActionButton>& button : {CloseButton, QuitButton}) button->AssignLockCheck([] { return false; });
    QuitButton->AssignAction([] {
        LogManager::LogInfo(LogTag::Dialog, "Quited from game.");
        UserFlowStatisticsService::Instance().ExceptionalQuitGameButton();
        Application::Quit();
    });
}
