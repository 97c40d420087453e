#include "level/ui/backgrounds/DefaultBackgroundController.h"

#include "app/resources/ResourcesService.h"

REGISTER_COMPONENT(DefaultBackgroundController);

Asset<Sprite> DefaultBackgroundController::GetBackgroundByType() const {
    return ResourcesService::Instance().GetBackgroundSprite("001");
}
