#include "level/LevelExceptionService.h"

#include "app/log/LogManager.h"
#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "engine/util/Format.h"
#include "protocol/level/LevelData.pb.h"
#include "tutorials/framework/TutorialService.h"

static constexpr GridPoint PredefinedPlaneCell{3, 4};
static constexpr int Horizontal = 1;

LevelExceptionService::LevelExceptionService()
    : _levelType(Level::Instance().Data->leveltype()), _levelNo(Level::Instance().Data->levelno()) {}

bool LevelExceptionService::IsMainLevel(int levelNo) const {
    return _levelType == LevelType::Main && _levelNo == levelNo;
}
bool LevelExceptionService::Once(bool& completed, int levelNo) const {
    return IsMainLevel(levelNo) && !std::exchange(completed, true);
}

std::optional<int> LevelExceptionService::GetExceptionOrientation() {
    if (Once(_isRocketExceptionCompleted, 2)) return Horizontal;
    return {};
}
float LevelExceptionService::GetPlaneProgressParticleDelayOffset() {
    return Once(_isProgressParticleDelayExceptionCompleted, 5) ? 0.2f : 0;
}
int LevelExceptionService::GetPlaneProgressFillMultiplier() {
    return Once(_isProgressBarMultiplierExceptionCompleted, 5) ? 2 : 1;
}

// The level of an A/B test may have another shape.
static bool Exists(GridPoint cell) { return Level::Instance().Grid->CellExist(cell); }
static std::string Named(GridPoint cell) { return Format("({0}, {1})", cell.x, cell.y); }

std::optional<GridPoint> LevelExceptionService::TryGetPredefinedPlaneCellCoordinates() {
    if (!Once(_isPlaneCellExceptionCompleted, 5) || !Exists(PredefinedPlaneCell)) return {};
    LogManager::LogInfo(LogTag::Level, "Level exception forced plane to land on cell " + Named(PredefinedPlaneCell));
    return PredefinedPlaneCell;
}

std::optional<GridPoint> LevelExceptionService::TryGetPredefinedPlaneTargetCoordinates() {
    if (!IsMainLevel(5) || _predefinedPlaneTargetCounter >= std::size(PredefinedPlaneTargets)) return {};
    const GridPoint target = PredefinedPlaneTargets[_predefinedPlaneTargetCounter++];
    if (!Exists(target)) return {};
    LogManager::LogInfo(LogTag::Level, "Level exception forced plane target to be cell " + Named(target));
    return target;
}

bool LevelExceptionService::CanTriggerNoPossibleMovesCondition() const {
    if (_levelType != LevelType::Main || !TutorialService::IsEnabled) return true;
    return IsNotHammerTutorialLevel() && IsNotWreckingBallTutorialLevel();
}
