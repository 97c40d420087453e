/*
 * Decides which kind of item fills each role of a level's layout. A Caster places the star first,
 * if there is one, then goes through the roles in the order of Parts and draws a kind at random
 * from those that suit the role's cells, the level number and the kinds already chosen. Extra
 * roles left open take the kind of their main role at the end. Cast::Obstacles counts what a cast
 * brings to the board, and the Caster uses that count to keep it small.
 */
#include "compose_levels/Cast.h"

#include <algorithm>
#include <span>

namespace {

// Counts kinds, not cells, and includes the companions that kinds bring along.
constexpr size_t MaxObstacles = 4;
// Stands for no limit; real counts are expected to stay below it.
constexpr int Any = 1000;
/// A star must be hard to miss, and a single cell is not worth a goal of its own.
constexpr size_t LeastCellsOfStar = 4, LeastCellsOfExtra = 2;

/// A kind that can fill a role, as long as the role's cells are neither too many nor too scattered for it.
struct Candidate {
    char letter = 0;
    double weight = 1;
    int maxCells = Any, maxAreas = Any, leastArea = 1;
};

// The values are letter, weight, most cells, most areas and least cells in each area. So 'S' has
// weight 1.5 and takes any number of cells, in at most 5 areas of at least 2 cells each.
constexpr Candidate Blocks[] = {
    {'c', 3},       {'C', 1.2, 20},        {'k', 0.5, 16},       {'v', 0.7, 20},        {'i', 0.7, 16},
    {'x', 0.8, 16}, {'S', 1.5, Any, 5, 2}, {'w', 1.5, 24, 6, 2}, {'W', 1.5, Any, 4, 4},
};
constexpr Candidate LooseItems[] = {
    {'a', 1.5},     {'A', 1},     {'l', 1.2},   {'G', 0.8, 10}, {'q', 1, 16}, {'f', 1, 12},
    {'u', 0.8, 10}, {'j', 1, 16}, {'O', 1, 12}, {'m', 1, 16},   {'s', 1, 8},
};
// The same letter can have other limits in another role: 'v' may fill 24 cells here, but 20 as a
// block.
constexpr Candidate Covers[] = {{'U', 3}, {'v', 1.5, 24}, {'x', 1, 22}, {'W', 1, 24, 4, 4}};
constexpr Candidate Giants[] = {{'t'}, {'D', 1, 12}, {'E'}, {'N', 1, 12}};
constexpr Candidate Machines[] = {{'e', 1.5}, {'n', 1.5}, {'h', 1.5, 6}};
constexpr Candidate Beams[] = {{'L', 6}, {'V', 6}, {'c', 0.5}, {'C', 0.5}, {'w', 0.5}};
constexpr Candidate Drops[] = {{'d'}};

struct Part {
    Role role;
    std::span<const Candidate> candidates;
    /// How often a role that is not the star's is filled. The layout's idea needs those that always are.
    double chance = 1;
};

// The order matters: earlier roles choose first and leave less room for later ones, and a star
// goes to the first role here that suits it. Roles without a number have chance 1 and must be
// filled if the layout has them.
constexpr Part Parts[] = {
    {Role::Giant, Giants},
    {Role::Beam, Beams},
    {Role::Block, Blocks},
    {Role::Cover, Covers},
    {Role::Loose, LooseItems},
    {Role::Machine, Machines, 0.6},
    {Role::Drop, Drops, 0.45},
    {Role::ExtraBlock, Blocks, 0.4},
    {Role::ExtraLoose, LooseItems, 0.3},
};

/// What each of these kinds puts on the board.
constexpr std::pair<char, char> Companions[] = {{'D', 'd'}, {'n', 'a'}, {'s', 'U'}, {'h', 'v'}};

/// The extra roles are details of a main one, and take its kind unless they get their own.
constexpr std::pair<Role, Role> MainRoles[] = {{Role::ExtraBlock, Role::Block}, {Role::ExtraLoose, Role::Loose}};

// Serves a single choice, since the cast grows in place and is never reset.
class Caster {
public:
    Caster(const Layout& layout, int levelNo, Dice& dice) : _layout(layout), _levelNo(levelNo), _dice(dice) {}

    // Returns none if the star suits no role, or if a role with chance 1 has cells but no kind for
    // them. The caller then needs another layout or another roll.
    std::optional<Cast> Choose(const ItemKind* star) {
        if (star && !PlaceStar(*star)) return {};
        for (const Part& part : Parts) {
            // The star's role is filled already, and a role without cells needs no kind.
            if (_cast.kinds.contains(part.role) || _layout.SpotsOf(part.role).empty()) continue;
            if (!ShouldFill(part)) continue;
            // Less certain roles may stay empty, whether the roll or the lack of a kind is the
            // reason.
            if (!Fill(part) && part.chance == 1) return {};
        }
        // An extra role that got its own kind keeps it, as emplace doesn't overwrite.
        for (const auto& [extra, main] : MainRoles)
            if (!_layout.SpotsOf(extra).empty() && _cast.kinds.contains(main))
                _cast.kinds.emplace(extra, _cast.kinds[main]);
        return _cast;
    }

private:
    // Rolls for roles with a chance below 1. From three obstacles on the chance is a third, so 0.6
    // becomes 0.2. An extra role skips the roll if it has no main role to take a kind from, and
    // one with a single cell never gets its own kind if it has.
    bool ShouldFill(const Part& part) {
        for (const auto& [extra, main] : MainRoles) {
            if (part.role != extra) continue;
            if (_layout.SpotsOf(main).empty()) return true;
            if (_layout.SpotsOf(extra).size() < LeastCellsOfExtra) return false;
        }
        // Boards with two or three kinds read best.
        return part.chance == 1 || _dice.Chance(_cast.Obstacles().size() < 3 ? part.chance : part.chance / 3);
    }

    // Takes the first role that suits, without a roll. Weights, the level number and the limit on
    // obstacles aren't looked at, since the star is given and the cast is still empty.
    bool PlaceStar(const ItemKind& star) {
        for (const Part& part : Parts) {
            // Extra roles are mere details, too small a stage for the star.
            if (part.role == Role::ExtraBlock || part.role == Role::ExtraLoose) continue;
            const bool isEyeCatcher = part.role == Role::Drop || part.role == Role::Machine;
            if (_layout.SpotsOf(part.role).size() < (isEyeCatcher ? LeastCellsOfExtra : LeastCellsOfStar)) continue;
            for (const Candidate& candidate : part.candidates) {
                if (candidate.letter != star.letter || !Fits(candidate, part.role)) continue;
                _cast.kinds[part.role] = &star;
                return true;
            }
        }
        return false;
    }

    // Draws one kind by weight in a single pass, without listing the suitable ones first. Each
    // replaces the choice so far with the chance of its weight in the total up to it: with weights
    // 3 and 1, the second wins with 1/4 and the first stays with 3/4. Returns false and leaves the
    // role open if none suits.
    bool Fill(const Part& part) {
        const ItemKind* chosen = nullptr;
        double total = 0;
        for (const Candidate& candidate : part.candidates) {
            const ItemKind* const kind = ItemKinds::WithLetter(candidate.letter);
            // Letters in the tables must belong to known kinds, as the result is used at once.
            if (kind->FirstLevel() > _levelNo || !Fits(candidate, part.role) || !HasRoomFor(kind, part.role)) continue;
            total += candidate.weight;
            if (_dice.Chance(candidate.weight / total)) chosen = kind;
        }
        if (chosen) _cast.kinds[part.role] = chosen;
        return chosen != nullptr;
    }

    // Checks the shape of the role's cells only, not what else is in the cast.
    bool Fits(const Candidate& candidate, Role role) const {
        const auto areas = _layout.AreasOf(role);
        size_t cells = _layout.SpotsOf(role).size();
        // The extra cells count towards the main role, because they take its kind if they get none
        // of their own. With 14 main and 4 extra cells, a limit of 16 is exceeded.
        for (const auto& [extra, main] : MainRoles)
            if (role == main) cells += _layout.SpotsOf(extra).size();
        const auto isLargeEnough = [&](const auto& area) { return int(area.size()) >= candidate.leastArea; };
        return !areas.empty() && int(cells) <= candidate.maxCells && int(areas.size()) <= candidate.maxAreas &&
               std::all_of(areas.begin(), areas.end(), isLargeEnough);
    }

    bool HasRoomFor(const ItemKind* kind, Role role) const {
        // Two roles of one kind would blur the drawing.
        for (const auto& entry : _cast.kinds)
            if (entry.second == kind) return false;
        // Tries the kind on a copy, so that its companions are counted too. With three obstacles,
        // 'h' would make five and is refused, unless its companion 'v' is one of the three: then
        // it makes four.
        Cast larger = _cast;
        larger.kinds[role] = kind;
        return larger.Obstacles().size() <= MaxObstacles;
    }

    // Held by reference, so layout and dice must outlive the Caster.
    const Layout& _layout;
    const int _levelNo;
    Dice& _dice;
    Cast _cast;
};

}  // namespace

std::optional<Cast> Cast::Choose(const Layout& layout, int levelNo, const ItemKind* star, Dice& dice) {
    return Caster(layout, levelNo, dice).Choose(star);
}

// Lists each kind once, in the order of Parts, with a companion right after the kind that brings
// it unless it is listed already. Companions of companions are not followed.
std::vector<const ItemKind*> Cast::Obstacles() const {
    std::vector<const ItemKind*> obstacles;
    const auto add = [&](const ItemKind* kind) {
        if (std::find(obstacles.begin(), obstacles.end(), kind) == obstacles.end()) obstacles.push_back(kind);
    };
    for (const Part& part : Parts) {
        const auto found = kinds.find(part.role);
        if (found == kinds.end()) continue;
        add(found->second);
        for (const auto& [maker, companion] : Companions)
            if (found->second->letter == maker) add(ItemKinds::WithLetter(companion));
    }
    return obstacles;
}
