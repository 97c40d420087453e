#pragma once

#include <optional>

#include "app/scopes/ServiceScope.h"
#include "app/util/Direction.h"
#include "board/boosters/BoosterService.h"

/// Scripts the board of early levels for teaching: where the first plane lands, which way the first rocket points. All
/// other levels get neutral values. "Once" means once per attempt.
class LevelExceptionService final : public LevelSessionScoped<LevelExceptionService> {
public:
    static constexpr GridPoint PredefinedPlaneTargets[] = {{6, 1}, {7, 4}, {6, 7}};

    LevelExceptionService();

    bool IsWreckingBallTutorialCompleted = false;
    bool IsHammerTutorialCompleted = false;

    bool IsRocketTutorialExceptionsActive() const { return IsMainLevel(2) && !_isRocketExceptionCompleted; }
    std::optional<int> GetExceptionOrientation();  // once
    bool IsPlaneTutorialExceptionsActive() const { return IsMainLevel(5); }
    float GetPlaneProgressParticleDelayOffset();                        // seconds; once
    int GetPlaneProgressFillMultiplier();                               // once
    std::optional<GridPoint> TryGetPredefinedPlaneCellCoordinates();    // once
    std::optional<GridPoint> TryGetPredefinedPlaneTargetCoordinates();  // for the first three targets
    /// Returns false while the level must wait for its tutorial to finish.
    bool CanTriggerNoPossibleMovesCondition() const;
    bool IsNotHammerTutorialLevel() const {
        return _levelNo != BoosterService::HammerLevel || IsHammerTutorialCompleted;
    }
    bool IsNotWreckingBallTutorialLevel() const {
        return _levelNo != BoosterService::AnvilAndGloveLevel || IsWreckingBallTutorialCompleted;
    }

private:
    bool IsMainLevel(int levelNo) const;
    bool Once(bool& completed, int levelNo) const;

    int _levelType, _levelNo;
    bool _isProgressParticleDelayExceptionCompleted = false;
    bool _isProgressBarMultiplierExceptionCompleted = false;
    bool _isPlaneCellExceptionCompleted = false;
    bool _isRocketExceptionCompleted = false;
    size_t _predefinedPlaneTargetCounter = 0;
};
