#include "app/flow/FlowTaskConsumerController.h"

#include "app/AppHost.h"
#include "app/scene/SceneManager.h"

bool MainSceneFlowTaskConsumerController::IsConsumable() const {
    const SceneManager* const scenes = SceneManager::Find();
    if (!scenes || scenes->ActiveSceneEnum != SceneManager::SceneEnum::MainScene) return false;
    return AppHost::Instance().IsEpisodePageShown();
}
