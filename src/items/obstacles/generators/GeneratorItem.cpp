#include "items/obstacles/generators/GeneratorItem.h"

#include "app/log/LogManager.h"
#include "board/obstacles/GeneratorItemControllerService.h"
#include "protocol/level/ItemData.pb.h"

GeneratorItem::GeneratorItem() : _targetItemData(std::make_unique<Data::Level::ItemData>()) {}
GeneratorItem::~GeneratorItem() = default;

void GeneratorItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources,
                               const Data::Level::ItemData& targetItemData) {
    ItemBase::Initialize(itemData, resources);
    *_targetItemData = targetItemData;
    _generateCount = 0;
    GeneratorItemControllerService::Instance().RegisterGenerator(*this);
}

void GeneratorItem::Execute(const ExecuteBy& executeBy) {
    if (executeBy.ExecuteType != ExecuteType::Self) {
        ++_generateCount;
        return OnExecute(executeBy);
    }
    OnExplode(executeBy);
    ItemBase::Execute(executeBy);
    GeneratorItemControllerService::Instance().DeregisterGenerator(*this);
}

void GeneratorItem::Generate(Cell* target) {
    --_generateCount;
    if (target) return OnGenerate(*target);
    OnCancel();
    LogManager::LogWarning(LogTag::Level, "Can't generate!");
}

bool GeneratorItem::PlaneMachineHitAndPreHitCheck(PlaneMissileSubItem*) {
    ++IncomingPlaneMissileHit;
    return false;
}

bool GeneratorItem::PlaneMachineFinalHitCheck(::PlanePriorityData&) {
    return GeneratorItemControllerService::Instance().PlaneMachineFinalHitCheck(*this);
}
