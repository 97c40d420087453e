#include "home/FloatingMessage.h"

#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

void ShowFloatingMessage(const std::string& message, Vec3 position) {
    if (MainSceneUI* const ui = MainSceneUI::Find()) ui->Panels->ShowFloatingMessageAtPosition(message, position);
}
