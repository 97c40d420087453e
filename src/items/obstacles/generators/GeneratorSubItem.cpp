#include "items/obstacles/generators/GeneratorSubItem.h"

#include "app/ui/effects/ParticleController.h"
#include "board/obstacles/GeneratorItemControllerService.h"

void GeneratorSubItem::Initialize(const Data::Level::ItemData& targetItemData) {
    _targetItemData = targetItemData;
    GeneratorItemControllerService::Instance().RegisterGeneratorSubItem(*this);
}

void GeneratorSubItem::Remove(float delay) {
    GeneratorItemControllerService::Instance().DeregisterGeneratorSubItem(*this);
    if (delay > 0)
        RecycleAfter(*this, delay);
    else
        PoolingExtensions::Recycle(*this);
}
