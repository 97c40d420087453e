#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/util/Direction.h"
#include "play_levels/BareBoard.h"

namespace Data::Level {
class LevelData;
}

/// One attempt after another at a level file: the bare board with its plane bar, without dialogs. Nothing but the seed,
/// the taps and the lengths of the frames decides how it goes.
class HeadlessLevel {
public:
    /// Reads a built main level. Throws if it can't be read.
    static std::shared_ptr<Data::Level::LevelData> ReadFile(int levelNo);

    explicit HeadlessLevel(int levelNo, uint32_t seed = 1) : HeadlessLevel(ReadFile(levelNo), seed) {}
    HeadlessLevel(std::shared_ptr<Data::Level::LevelData> level, uint32_t seed)
        : HeadlessLevel(std::move(level), TestEngine::Options{.seed = seed}) {}
    HeadlessLevel(std::shared_ptr<Data::Level::LevelData> level, const TestEngine::Options& options);

    void Tap(GridPoint cell);
    void Frame(float seconds = 1 / 60.f);
    /// Returns false if the board is still moving after `seconds`.
    bool RunUntilRest(float seconds = 30, float frameSeconds = 1 / 60.f);
    /// True if nothing has fallen, flown or held a lock for a few frames, or if the level is over.
    bool IsAtRest() const { return IsOver() || _quietFrames > BareBoard::QuietFramesBeforeRest; }

    /// Called after every frame.
    std::function<void()> OnFrame;

    enum class End { None, Won, OutOfMoves, NoPossibleMoves };
    End HowItEnded() const;
    bool IsOver() const { return HowItEnded() != End::None; }
    int Shuffles() const { return _shuffles; }

    void Retry();
    /// Closes the level. Only `Engine` and `Complaints` may be used afterwards.
    void Quit() { _board.Quit(); }
    /// Continues after the last move, with special items added as in the most expensive offer.
    void BuyMoves();

    /// Returns the game's and the engine's warnings and errors so far; empty if all is well.
    std::string Complaints();

    ::Grid& Grid() const { return BareBoard::Grid(); }
    TestEngine& Engine() { return _board.Engine(); }

private:
    class Strategy;

    std::shared_ptr<Strategy> _strategy;
    BareBoard _board;
    int _quietFrames = 0, _shuffles = 0;
    bool _isShuffling = false;
};
