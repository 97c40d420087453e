#pragma once

#include "app/scopes/ServiceScope.h"
#include "app/util/LockCounter.h"
#include "engine/animation/Tween.h"
#include "level/parties/labyrinth/paths/LabyrinthPathFinderConnector.h"

class LabyrinthMoleAnimationController;
namespace Data::Level {
class LevelData;
}

/// What lasts through the steps and retries of a labyrinth: the mole and the camera's fit. It also checks after each
/// change of the board whether the tunnel is through.
class GamePlayLabyrinthPartyService final : public GamePlayScoped<GamePlayLabyrinthPartyService> {
public:
    Ref<LabyrinthMoleAnimationController> Mole;
    /// The tunnel of this step has reached an exit.
    bool LevelWinSequenceStarted = false;
    /// A labyrinth reports one start, however many steps and retries follow.
    bool IsLevelStartDataSent = false;
    Event<> OnLabyrinthPathCompleted;

    /// Call it for each attempt at a step, before its items are created.
    void InitializeLevel(const Data::Level::LevelData& data);
    void OnValidMove();
    /// Runs at the end of the frame, once for all calls until then.
    void CheckPathsAndRedrawBorders();
    /// The mole's route, as `PathFinder::GetPath` gives it.
    std::optional<std::vector<GridPoint>> GetPath(GridPoint start, GridPoint target) const;

private:
    void InitializeCamera(const Data::Level::LevelData& data);
    void CreateOrUpdateLabyrinthMole();
    Routine WaitAndDraw(LockHold logic);
    void CheckPaths();

    LabyrinthPathFinderConnector _connector;
    Tween _cameraSequence;
    bool _isCheckWaiting = false;
};
