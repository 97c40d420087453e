#include "home/prompts/GameQuitDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/log/LogManager.h"
#include "app/ui/touch/ActionButton.h"
#include "engine/core/Application.h"

REGISTER_COMPONENT(GameQuitDialog);

void GameQuitDialog::Describe(Description<GameQuitDialog>& d) {
    d.Base<DialogBase>();
    d.Field("CloseButton", &GameQuitDialog::CloseButton);
    d.Field("QuitButton", &GameQuitDialog::QuitButton);
}

void GameQuitDialog::Initialize() {
    OnModalBackdropClickAction = [this] { DefaultCloseButtonAction(); };
    CloseButton->AssignAction([this] { DefaultCloseButtonAction(); });
    QuitButton->AssignAction([] {
        LogManager::LogInfo(LogTag::Dialog, "Quited from game.");
        UserFlowStatisticsService::Instance().ExceptionalQuitGameButton();
        Application::Quit();
    });
}

void GameQuitDialog::UpdateDialogTouchBlockArea(BoxCollider& touchBlockCollider) {
    CoverFrame(touchBlockCollider, 8.42f, 0.06f);
}
