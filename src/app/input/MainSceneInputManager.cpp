#include "app/input/MainSceneInputManager.h"

#include "app/dialog/DialogService.h"
#include "home/GameQuitDialog.h"

void MainSceneInputManager::OnEscapeButtonActivated() {
    auto* const dialog = DialogService::Instance().CreateDialog<GameQuitDialog>("UI/GameQuitDialog");
    if (!dialog) return;
    dialog->Initialize();
    dialog->Show(true, false);
}
