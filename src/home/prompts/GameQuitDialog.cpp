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
    QuitButton->AssignAction([] {
        LogManager::LogInfo(LogTag::Dialog, "Quited from game.");
        UserFlowStatisticsService::Instance().ExceptionalQuitGameButton();
        Application::Quit();
    });
}
