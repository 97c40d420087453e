#pragma once

#include <memory>

#include "engine/test/TestEngine.h"

class Cell;
class GamePlayInputManager;
class Grid;
class ILevelStrategy;
namespace Data::Level {
class LevelData;
}

/// The board of a level with all that it needs of the game, but without window, scenes and opening animation. The
/// strategy decides which panels stand around it and what follows when the level ends.
class BareBoard {
public:
    BareBoard(std::shared_ptr<ILevelStrategy> strategy, std::shared_ptr<Data::Level::LevelData> level,
              TestEngine::Options options);
    ~BareBoard();

    /// Closes the level. Only `Engine` may be used afterwards.
    void Quit();

    /// Where a finger touches the cell, in the world.
    static Vec2 PlaceOf(const Cell& cell);
    /// True if nothing falls or flies and no lock is held. What ends in one frame may start more in the next, so wait
    /// for more than `QuietFramesBeforeRest` such frames in a row.
    static bool IsQuiet();
    static constexpr int QuietFramesBeforeRest = 5;

    static ::Grid& Grid();
    TestEngine& Engine() { return _engine; }

private:
    TestEngine _engine;
    std::unique_ptr<GamePlayInputManager> _inputManager;
};
