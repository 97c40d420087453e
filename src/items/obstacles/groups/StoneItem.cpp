#include "items/obstacles/groups/StoneItem.h"

#include "board/obstacles/GroupExplosionController.h"

bool StoneItem::IsMostDamagedPart() const {
    return LayerCount() == StoneItemControllerService::Instance().GetMostDamagedLayerCount(StoneGroupId);
}
