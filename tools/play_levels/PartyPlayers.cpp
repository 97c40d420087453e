/*
 * Chooses the next tap for two simple players by looking at the running board. Both start from the
 * tappable cube groups: the reflex chooser looks for one of the wanted colour, while the labyrinth
 * player prices each group by its distance to the exits and to the tunnel, plus a random error.
 * Nothing is tapped here; the caller gets a coordinate and plays it.
 */
#include "play_levels/PartyPlayers.h"

#include "board/Level.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "items/ItemBase.h"
#include "items/ItemType.h"
#include "level/parties/labyrinth/paths/PathExistenceFinder.h"

using Cells = std::vector<Cell*>;

/// Returns the cells of each group of cubes that can be tapped now.
static std::vector<Cells> CubeGroups() {
    std::vector<Cells> groups;
    Cells seen;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells) {
        const ItemBase* const item = cell->CurrentItem();
        // Every cell of a group comes up in this loop, so cells already gathered are skipped to
        // list the group once.
        if (!item || item->ItemType != ItemType::CubeItem || std::ranges::count(seen, cell)) continue;
        const auto group = MatchService::Instance().GetMatchGroup(*cell);
        if (!group) continue;
        Cells& cells = groups.emplace_back();
        for (const ItemBase* const cube : group->MatchItems) cells.push_back(cube->LogicalCell());
        seen.insert(seen.end(), cells.begin(), cells.end());
    }
    return groups;
}

std::optional<GridPoint> ChooseReflexMove(MatchType color) {
    const std::vector<Cells> groups = CubeGroups();
    if (groups.empty()) return std::nullopt;
    const auto wanted =
        std::ranges::find(groups, color, [](const Cells& group) { return group.front()->CurrentItem()->MatchType; });
    return (wanted == groups.end() ? groups.front() : *wanted).front()->Coordinate;
}

static int StepsBetween(const Cells& these, const Cells& those) {
    // This is also the result if either list is empty.
    int least = 1000;
    for (const Cell* const from : these)
        for (const Cell* const to : those) {
            const GridPoint offset = to->Coordinate - from->Coordinate;
            least = std::min(least, std::abs(offset.x) + std::abs(offset.y));
        }
    return least;
}

std::optional<GridPoint> LabyrinthPlayer::ChooseMove() {
    constexpr double Misjudgement = 3;  // in cells
    constexpr double DetourCost = 4;    // for each cell between the tunnel and a group
    PathExistenceFinder paths(*Level::Instance().Grid, *Level::Instance().Data);
    if (paths.IsPathExist()) return std::nullopt;

    // The face is where the tunnel can grow next.
    Cells face = paths.StartCells;
    for (const Cell* const dug : paths.VisitedCells)
        face.insert(face.end(), dug->MatchNeighbors.begin(), dug->MatchNeighbors.end());

    std::optional<GridPoint> best;
    double leastCost = 0;
    for (const Cells& group : CubeGroups()) {
        // A group on the face and 5 steps from an exit costs 5 to 8. One 2 steps from an exit but
        // 1 off the face costs 6 to 9, so the random error can swap them.
        const double cost = StepsBetween(group, paths.EndCells) + DetourCost * StepsBetween(group, face) +
                            Misjudgement * double(_chance()) / double(std::mt19937::max());
        if (best && cost >= leastCost) continue;
        best = group.front()->Coordinate;
        leastCost = cost;
    }
    return best;
}
