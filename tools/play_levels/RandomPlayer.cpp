/*
 * Plays at random on a headless board and returns the faults it finds as text, which is empty if
 * there are none. PlayAnything derives the level and the kind of frames from the seed, runs Play,
 * and goes on to QuitInMidMove only if Play found nothing. Play mixes taps, boosters and retries,
 * and after each either runs a few frames or lets the board settle and audits it.
 */
#include "play_levels/RandomPlayer.h"

#include "board/StateService.h"
#include "board/boosters/BoosterService.h"
#include "board/goals/LevelMoveService.h"
#include "board/grid/Cell.h"
#include "board/grid/Grid.h"
#include "board/loading/LevelDataService.h"
#include "board/match/MatchService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/InventoryType.h"
#include "items/ItemBase.h"
#include "play_levels/BoardAudit.h"
#include "play_levels/HeadlessLevel.h"
#include "play_levels/RandomLevel.h"

Cell& RandomPlayer::AnyCell() {
    const auto& cells = _level.Grid().ExistingCells;
    return *cells[size_t(Choose(int(cells.size())))];
}

Cell& RandomPlayer::AnyMove() {
    // The number of tries is limited, so a board without a move yields any cell instead of an
    // endless search.
    for (int i = 0; i < 30; ++i) {
        Cell& cell = AnyCell();
        const ItemBase* const item = cell.CurrentItem();
        if (!item || item->MatchType == MatchType::None) continue;
        if (item->MatchType == MatchType::Special || MatchService::Instance().GetMatchGroup(cell)) return cell;
    }
    return AnyCell();
}

void RandomPlayer::UseBooster() {
    const InventoryType type =
        std::array{InventoryType::Hammer, InventoryType::AnvilAndGlove, InventoryType::Dice}[size_t(Choose(3))];
    InventoryService::Instance().AddItemAmount(type, 1);
    BoosterService::Instance().SelectBooster(type);
    _level.Tap(AnyCell().Coordinate);
    // Clears the selection in case the tap didn't use the booster, so that it can't affect the
    // next tap.
    BoosterService::Instance().DeselectBooster();
}

void RandomPlayer::Frames(int count) {
    for (int i = 0; i < count && !_level.IsOver(); ++i) {
        // Uneven frames last 8 to 100 milliseconds.
        _level.Frame(HasUnevenFrames ? float(8 + Choose(93)) / 1000 : 1 / 30.f);
        // Checked in every frame, as a board at rest no longer shows it. The first finding is kept
        // until Rest reports it.
        if (_overtaking.empty()) _overtaking = BoardAudit::FindOvertaking(_level.Grid());
    }
}

std::string RandomPlayer::Rest() {
    // Allows 100 seconds of game time with even frames.
    for (int i = 0; i < 3000 && !_level.IsAtRest(); ++i) Frames(1);
    if (!_level.IsAtRest())
        return "does not come to rest\n" + BoardAudit::FindFaults(_level.Grid()) +
               (StateService::Instance().FallExist ? "something falls\n" : "") +
               (PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive() ? "the plane bar works\n" : "");
    return _overtaking + (_level.IsOver() ? "" : BoardAudit::FindFaults(_level.Grid()));
}

std::string RandomPlayer::Play(int moves) {
    int done = 0, idle = 0;
    while (done < moves) {
        if (_level.IsOver()) {
            if (_level.HowItEnded() == HeadlessLevel::End::OutOfMoves && Choose(2))
                _level.BuyMoves();
            else
                _level.Retry();
        }
        const int before = LevelMoveService::Instance().MovesDone;
        const int whim = Choose(100);
        if (whim < 4)
            UseBooster();
        else if (whim < 5)
            _level.Retry();
        else
            _level.Tap((whim < 15 ? AnyCell() : AnyMove()).Coordinate);
        // A retry can set the counter back: from 12 to 0 counts as no move, not as -12.
        const int made = std::max(0, LevelMoveService::Instance().MovesDone - before);
        done += made;
        idle = made ? 0 : idle + 1;
        // Half of the time the next action comes after at most 39 frames, often while things still
        // move. Otherwise the board must settle and pass the audit first.
        if (Choose(2)) {
            Frames(Choose(40));
        } else if (const std::string faults = Rest(); !faults.empty()) {
            return "after " + std::to_string(done) + " moves: " + faults;
        }
        // Counts turns in a row without a move, so a blocked board ends the run instead of looping
        // forever.
        if (idle > 500) return "takes no more moves\n";
    }
    if (const std::string faults = Rest(); !faults.empty()) return faults;
    // Gives effects time to run out before looking for those left behind.
    Frames(300);
    return (_level.IsOver() ? "" : BoardAudit::FindLeftEffects(_level.Grid())) + _level.Complaints();
}

std::string RandomPlayer::QuitInMidMove() {
    _level.Retry();
    for (int i = 0; i < 3; ++i) {
        _level.Tap(AnyMove().Coordinate);
        Frames(Choose(30));
    }
    _level.Quit();
    _level.Engine().StepSeconds(2);  // whatever outlives the level shows itself now
    return _level.Complaints();
}

std::string RandomPlayer::PlayAnything(uint32_t seed, int moves) {
    constexpr uint32_t levels = LevelDataService::LastLevel;
    // Odd seeds play a level file, even ones a random board, and seed / 4 decides on uneven
    // frames. Seed 9 is odd, gives level 9 / 2 + 1 = 5 if there are that many, and has even
    // frames, as 9 / 4 = 2 is even.
    const int levelNo = int(seed / 2 % levels) + 1;
    HeadlessLevel level(seed % 2 ? HeadlessLevel::ReadFile(levelNo) : MakeRandomLevel(seed), seed);
    RandomPlayer player(level, seed);
    player.HasUnevenFrames = seed / 4 % 2;
    std::string faults = player.Play(moves);
    if (faults.empty()) faults = player.QuitInMidMove();
    return faults.empty()
               ? ""
               : "seed " + std::to_string(seed) + (seed % 2 ? ", level " + std::to_string(levelNo) : "") + " " + faults;
}
