#include "app/flow/FlowTaskConsumerController.h"

#include "app/scene/SceneManager.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"

bool MainSceneFlowTaskConsumerController::IsConsumable() const {
    const SceneManager* const scenes = SceneManager::Find();
    if (!scenes || scenes->ActiveSceneEnum != SceneManager::SceneEnum::MainScene) return false;
    const MainSceneUI* const ui = MainSceneUI::Find();
    return ui && ui->Pages && ui->Pages->IsEpisodePageActive();
}
