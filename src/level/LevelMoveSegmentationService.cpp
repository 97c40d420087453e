#include "level/LevelMoveSegmentationService.h"

#include "app/log/LogManager.h"
#include "data/inventory/InventoryUserTypeHelper.h"

using Segment = LevelMoveSegmentType;

Segment LevelMoveSegmentationService::LevelMoveSegment() {
    const auto stored = Segment(InventoryUserTypeHelper::Instance().LevelMoveSegment());
    if (stored >= Segment::Easy && stored <= Segment::Hard) return stored;
    SetLevelMoveSegment(Segment::Medium);
    return Segment::Medium;
}

void LevelMoveSegmentationService::SetLevelMoveSegment(Segment segment) {
    InventoryUserTypeHelper& userType = InventoryUserTypeHelper::Instance();
    if (userType.LevelMoveSegment() == int(segment)) return;
    userType.SetLevelMoveSegment(int(segment));
    LogManager::LogInfo(LogTag::LevelMoveSegmentation, "Level move segment changed to " + EnumName(segment) + ".");
}
