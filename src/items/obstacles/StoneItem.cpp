/*
 * Tests whether a stone's layer count equals the one reported for its group.
 */
#include "items/obstacles/StoneItem.h"

#include "board/GroupExplosionController.h"

bool StoneItem::IsMostDamagedPart() const { return LayerCount() == StoneItemControllerService::Instance().GetMostDamagedLayerCount(GroupId); }
