/*
 * Deals the cubes on the board to new cells so that at least one match is certain. TryShuffle
 * gathers the cubes and their cells, reserves two adjacent cells for a pair of one colour, and
 * hands out the rest at random. The resulting list of deals is then applied at once or played as
 * an animation. During the animation the locks are held and the cube hints are off, and the
 * completion of the sequence undoes both, so it has to run even when the shuffle is stopped early.
 */
#include "board/match/ShuffleManager.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/util/LockHolds.h"
#include "board/Level.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/grid/SortingService.h"
#include "board/match/HintService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/CubeItem.h"

static constexpr size_t LongSoundCellCount = 8;

// Accepts null, so the result of Neighbor can be passed in directly.
static CubeItem* CubeToShuffle(const Cell* cell) {
    ItemBase* const item = cell ? cell->CurrentItem() : nullptr;
    return item && item->ItemType == ItemType::CubeItem ? static_cast<CubeItem*>(item) : nullptr;
}

std::pair<Cell*, Cell*> ShuffleManager::GetMatchCellTuple(const std::vector<Cell*>& cells) {
    // The directions are shuffled here and the cells by the caller, so the pair isn't drawn to one
    // side of the board. Two null pointers mean that no two cubes are adjacent.
    RandomService::Instance().Shuffle(_matchNeighborDirections);
    for (Cell* const cell : cells)
        for (const Direction direction : _matchNeighborDirections)
            if (Cell* const neighbor = cell->Neighbor(direction); CubeToShuffle(neighbor)) return {cell, neighbor};
    return {};
}

bool ShuffleManager::CanShuffle() {
    // Needs the same thing as TryShuffle, two adjacent cubes of whatever colours, but changes
    // nothing.
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (CubeToShuffle(cell) && std::any_of(cell->MatchNeighbors.begin(), cell->MatchNeighbors.end(), CubeToShuffle))
            return true;
    return false;
}

bool ShuffleManager::TryShuffle(bool animated) {
    Stop();  // finishes a running shuffle, which places its cubes and releases its locks
    std::vector<Cell*> cells;
    std::vector<std::pair<MatchType, std::vector<CubeItem*>>> cubes;  // by colour, in the order first met
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        CubeItem* const cube = CubeToShuffle(cell);
        if (!cube) continue;
        // Each cube adds one cell, so there are as many cells as cubes.
        cells.push_back(cell);
        auto color =
            std::find_if(cubes.begin(), cubes.end(), [&](const auto& entry) { return entry.first == cube->MatchType; });
        if (color == cubes.end()) color = cubes.insert(cubes.end(), {cube->MatchType, {}});
        color->second.push_back(cube);
    }
    RandomService::Instance().Shuffle(cells);
    const auto [first, second] = GetMatchCellTuple(cells);
    if (!first) {
        // Logged once, then silent until a shuffle succeeds, since the attempt may be repeated.
        if (std::exchange(_shouldLogNoAvailableMatchState, false))
            LogManager::LogInfo(LogTag::Shuffle, "There are no available neighbor cells for a match.");
        return false;
    }
    _shouldLogNoAvailableMatchState = true;
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceDice);

    // The reserved pair first.
    std::vector<Deal> deals;
    std::vector<size_t> paired;  // colours with at least two cubes
    for (size_t i = 0; i < cubes.size(); ++i)
        if (cubes[i].second.size() >= 2) paired.push_back(i);
    if (!paired.empty()) {
        auto& chosen = cubes[paired[size_t(RandomService::Instance().Random(0, int(paired.size())))]].second;
        deals.push_back({chosen[0], first, MatchType::None});
        deals.push_back({chosen[1], second, MatchType::None});
        // The two cubes are already dealt and must not be dealt again with the rest.
        chosen.erase(chosen.begin(), chosen.begin() + 2);
    } else {
        // No colour appears twice: the pair's cubes swap cells and one takes the other's colour. When animated that is
        // the rising cube; otherwise it is the second cell's.
        const bool firstKeepsColor = !animated || first->Coordinate.y > second->Coordinate.y;
        Cell* const keeps = firstKeepsColor ? first : second;
        Cell* const changes = firstKeepsColor ? second : first;
        CubeItem* const keeping = CubeToShuffle(keeps);
        CubeItem* const changing = CubeToShuffle(changes);
        // Each colour has a single cube here, so removing the two colours removes exactly the
        // pair.
        std::erase_if(cubes, [&](const auto& entry) {
            return entry.first == keeping->MatchType || entry.first == changing->MatchType;
        });
        deals.push_back({keeping, changes, MatchType::None});
        // The changing cube takes over the other's colour, and the two become a match in their
        // swapped cells.
        deals.push_back({changing, keeps, keeping->MatchType});
    }
    // Two cells and two cubes are now gone from the lists. With 10 cubes, 8 cells remain for 8
    // cubes, so the index below can't run past the end.
    std::erase(cells, first);
    std::erase(cells, second);
    size_t next = 0;
    for (const auto& [color, ofColor] : cubes)
        for (CubeItem* const cube : ofColor) deals.push_back({cube, cells[next++], MatchType::None});

    if (animated)
        ShuffleAnimated(deals);
    else
        ShuffleInstant(deals);
    return true;
}

// The member is emptied before the kill, so the completion callbacks already find it empty.
void ShuffleManager::Stop() { std::exchange(_shuffleSequence, {}).Kill(KillMode::Complete); }

void ShuffleManager::ShuffleInstant(const std::vector<Deal>& deals) {
    for (const Deal& deal : deals) {
        // None means that the cube keeps its colour.
        if (deal.newColor != MatchType::None) deal.cube->SetMatchType(deal.newColor);
        // The targets are the same cells that the cubes came from, so each of those cells receives
        // a cube again.
        deal.target->SetLogicalItem(deal.cube);
        deal.cube->SetLocalPosition(deal.target->FixedPosition);
    }
}

void ShuffleManager::ShuffleAnimated(const std::vector<Deal>& deals) {
    StateService& state = StateService::Instance();
    // Shared with the completion callback, which releases the locks when the shuffle ends.
    const auto locks =
        std::make_shared<LockHolds>(state.LogicLock, state.InputLock, state.FallLock, state.ShuffleAnimationActiveLock);
    // Special items don't move in a shuffle, so they keep their hints.
    HintService::Instance().DisableHints(false);
    AudioService::Instance().Play(
        deals.size() >= LongSoundCellCount ? AudioTag::Gameplay_Booster_Dice : AudioTag::Gameplay_Booster_Dice_Short,
        AudioPlayMode::Frame);

    // Must be set before the loop below, since PlaySwapAnimation inserts into this member.
    _shuffleSequence = Sequence(ScopeManager::GamePlayScope()->ScopeObject());
    _shuffleSequence.OnComplete([this, locks] {
        // The level's services may be gone by the time the sequence completes, so this is tested
        // before the hints are turned on.
        if (StateService::Find()) HintService::Instance().EnableHints();
        locks->Release();
        _shuffleSequence = {};
    });
    for (const Deal& deal : deals) PlaySwapAnimation(deal);
}

static void PutInto(Cell& target, const Ref<CubeItem>& cube) {
    // The cube may have been destroyed or removed during the animation, and then the cell is left
    // alone.
    if (cube && !cube->Removed) target.SetLogicalItem(cube.Get());
}

void ShuffleManager::PlaySwapAnimation(const Deal& deal) {
    // The callbacks run later, so they hold a Ref that can be tested instead of a bare pointer.
    const Ref<CubeItem> cube = deal.cube;
    Cell* const target = deal.target;
    const Cell* const current = deal.cube->CurrentCell();
    _shuffleSequence.Insert(ShuffleDelay, MoveTo(deal.cube->Object(), target->FixedPosition.XY(), AnimationDuration)
                                              .SetEase(Ease::InOutBack, EaseOvershoot));

    // The time at which the board takes the cube as standing in its new cell, which is separate
    // from the end of the movement.
    float joinTime = ShuffleDelay + SortingUpdateTime;
    if (deal.newColor != MatchType::None) {
        deal.cube->ChangeSorting(SortingService::Instance().GetSortingForShuffleColorChangeAnimation(*deal.cube));
        _shuffleSequence.InsertCallback(ShuffleDelay + MatchTypeUpdateTime, [cube, color = deal.newColor] {
            if (cube) cube->SetMatchType(color);
        });
        // A cube that changes colour on its way to another row joins later by this offset. Within
        // the same row the time stays as it is.
        if (current && current->Coordinate.y != target->Coordinate.y) joinTime += MatchTypeUpdateTimeOffset;
    }
    _shuffleSequence.InsertCallback(joinTime, [cube, target] { PutInto(*target, cube); });
    _shuffleSequence.OnComplete([cube, target] {
        PutInto(*target, cube);  // an interrupted animation may not have placed it yet
        if (cube) cube->SetLocalPosition(cube->GetLocalPosition());
    });
}
