/*
 * Turns a cast layout into level text by filling a grid of cell strings and printing it.
 * Dress::Write makes a Dresser, which may mirror the layout, picks a palette and then lets one
 * pass after another write into the grid: the cast's roles first, then gifts, companions and
 * refills. Goals come next because they read amounts that the refills recorded. Long cells are
 * shortened last, since that adds statements to print above the picture. Random choices come from
 * one Dice, so the order of its draws is part of the result.
 */
#include "compose_levels/Dress.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <set>
#include <sstream>

#include "board/goals/GoalType.h"

namespace {

using Spot = Layout::Spot;
using std::to_string;

constexpr size_t MaxGoals = 4, MaxCellWidth = 3;
constexpr int FiveColorsPressure = 4;

std::string Join(const std::vector<std::string>& words, const std::string& separator) {
    std::string text;
    for (const std::string& word : words) text += (text.empty() ? "" : separator) + word;
    return text;
}

/// A wall's dynamite hangs in the middle of its bounding box. Where it would cover more than bricks there, this moves
/// it to the nearest place with room for it, up or down rather than sideways. Only a smaller one fits on a column.
std::string DynamitePlace(const std::vector<Spot>& wall) {
    constexpr double HalfWidth = 0.62, HalfHeight = 0.42;  // of the dynamite's picture, in cells
    const auto [left, right] = std::ranges::minmax(wall, {}, &Spot::x);
    const auto [top, bottom] = std::ranges::minmax(wall, {}, &Spot::y);
    const double middleX = (left.x + right.x) / 2.0, middleY = (top.y + bottom.y) / 2.0;
    const auto isBrick = [&](double x, double y) {
        return std::ranges::any_of(
            wall, [&](Spot spot) { return std::abs(spot.x - x) <= 0.5 && std::abs(spot.y - y) <= 0.5; });
    };
    // Tests three points along the top of the picture and three along the bottom. At full size,
    // 0.62 reaches past the half cell of one column, so it takes at least two; at 0.8 it is 0.62 *
    // 0.8 = 0.496, which just stays within one.
    const auto hasRoom = [&](double x, double y, double scale) {
        return std::ranges::all_of(std::array{-HalfWidth, 0., HalfWidth}, [&](double aside) {
            return isBrick(x + aside * scale, y - HalfHeight * scale) &&
                   isBrick(x + aside * scale, y + HalfHeight * scale);
        });
    };
    for (const double scale : {1.0, 0.8}) {
        double shortest = INFINITY, placeX = 0, placeY = 0;
        for (double x = left.x; x <= right.x; x += 0.5)
            for (double y = top.y; y <= bottom.y; y += 0.5) {
                // Sideways distance counts double: half a cell aside costs as much as a whole cell
                // up or down.
                const double distance = std::hypot(2 * (x - middleX), y - middleY);
                if (distance >= shortest || !hasRoom(x, y, scale)) continue;
                shortest = distance;
                placeX = x;
                placeY = y;
            }
        if (scale == 1 && shortest == 0) return "";
        if (shortest == INFINITY) continue;
        std::ostringstream text;
        // The offset is measured from the middle with up as positive, though y counts downwards in
        // the layout. A column of three bricks gives (0.8,0,0): full size fits nowhere, and the
        // smaller one fits in the middle.
        text << '(' << scale << ',' << placeX - middleX << ',' << middleY - placeY << ')';
        return text.str();
    }
    return "";
}

// Holds the state of one writing. Each cell starts as a hole or a plain cube, and a cell that is
// still "*" counts as free for giants and ivy.
class Dresser {
public:
    explicit Dresser(const Dress& dress)
        : _dress(dress), _dice(dress.seed), _layout(_dice.Chance(0.5) ? dress.layout->Mirrored() : *dress.layout) {
        for (const std::string& row : _layout.rows) {
            _cells.emplace_back();
            for (const char letter : row) _cells.back().push_back(Role(letter) == Role::Hole ? "#" : "*");
        }
        ChoosePalette();
    }

    std::string Write(int moves) {
        for (const auto& [role, kind] : _dress.cast.kinds) FillRole(role, *kind);
        PlaceGifts();
        AddCompanions();
        AddRefills();

        std::vector<std::string> lines{"# " + _layout.idea, "moves " + to_string(moves)};
        if (_dress.mark != 0) lines.emplace_back(_dress.mark == 1 ? "difficulty hard" : "difficulty super hard");
        lines.push_back("goals " + Join(Goals(), ", "));
        std::vector<std::string> colors;
        for (const char color : ItemKinds::ColorLetters)
            if (_palette.find(color) != _palette.npos) colors.emplace_back(1, color);
        lines.push_back("colours " + Join(colors, " "));
        ShortenLongCells();
        lines.insert(lines.end(), _statements.begin(), _statements.end());
        return Join(lines, "\n") + "\n\n" + Picture();
    }

private:
    /// A value between `low` at no pressure and `high` at the most.
    int Scaled(double low, double high) const {
        // At pressure 3, Scaled(10, 24) is 10 + 14 * 3 / 8 = 15.25, rounded to 15. The double
        // parameters keep the division from cutting off the fraction.
        return int(std::lround(low + (high - low) * _dress.pressure / Dress::MaxPressure));
    }

    /// Orange is hard to tell from both yellow and red, so it only ever stands in for one of them.
    void ChoosePalette() {
        _palette = "yrbgp";
        if (_dice.Chance(0.25)) _palette[size_t(_dice.Below(2))] = 'o';
        _dice.Shuffle(_palette);
        // The fifth colour is dropped only after the shuffle, so the draws are the same at every
        // pressure and a seed keeps its first four colours.
        if (_dress.pressure < FiveColorsPressure) _palette.pop_back();
        _isStripedAcross = _dice.Chance(0.5);
        _colorsInPattern = 2 + _dice.Below(2);
    }

    /// Counts columns from the nearer side, so that patterns built on it are symmetric.
    int FromSide(Spot spot) const { return std::min(spot.x, _layout.Width() - 1 - spot.x); }

    /// Stripes of the first few colours, counted over the rows or columns in which the role occurs.
    char ColorAt(Spot spot) const {
        const auto stripeOf = [&](Spot at) { return _isStripedAcross ? at.y : FromSide(at); };
        std::set<int> before;
        // Ranks the stripe among those the role really uses, so gaps do not upset the pattern:
        // with rows 1, 4 and 5 and two colours, the rows get the first, second and first colour.
        for (const Spot other : _layout.SpotsOf(_layout.RoleAt(spot)))
            if (stripeOf(other) < stripeOf(spot)) before.insert(stripeOf(other));
        return _palette[before.size() % size_t(_colorsInPattern)];
    }

    /// One layer is written as none. Extra blocks are the tough ones.
    std::string Layers(Spot spot, int most) const {
        const bool isTough = _layout.RoleAt(spot) == Role::ExtraBlock;
        // At pressure 4 an ordinary block gets 1 + 5 / 4 = 2 layers and an extra one 1 + 8 / 4 =
        // 3, in whole numbers and capped by the kind's limit.
        const int layers = std::min(most, 1 + (_dress.pressure + (isTough ? 3 : 0) + 1) / 4);
        return layers > 1 ? to_string(layers) : "";
    }

    // Giants and walls find their own spots, so the role matters only to the other kinds. When two
    // roles are walls, PlaceWalls runs twice and writes the same cells again.
    void FillRole(Role role, const ItemKind& kind) {
        if (kind.Is(ItemKind::Large)) return PlaceGiants(kind);
        if (kind.itemType == ItemType::WallItem) return PlaceWalls();
        for (const Spot spot : _layout.SpotsOf(role)) {
            if (kind.itemType == ItemType::LogItem || kind.itemType == ItemType::GloveItem)
                PlaceBeam(spot, kind);
            else
                At(spot) = SingleItem(spot, kind);
        }
    }

    std::string SingleItem(Spot spot, const ItemKind& kind) const {
        const std::string letter(1, kind.letter);
        switch (kind.itemType) {
            case ItemType::CrateItem: return letter + Layers(spot, 3);
            case ItemType::ColorCrateItem: return letter + ColorAt(spot) + (_dress.pressure > 4 ? Layers(spot, 2) : "");
            case ItemType::ColorBalloonItem: return letter + ColorAt(spot);
            case ItemType::CageItem: return ColorAt(spot) + letter + Layers(spot, 2);
            // The outer test holds the second layer back at pressures 4 and 5, where Layers alone
            // would give it.
            case ItemType::BubbleItem: return "*" + letter + (_dress.pressure % 4 >= 2 ? Layers(spot, 2) : "");
            case ItemType::MailboxItem: return letter + (ColorAt(spot) == _palette[0] ? "'" : "");
            case ItemType::CannonItem: return letter + (2 * spot.x < _layout.Width() ? ">" : "<");
            default: return kind.Is(ItemKind::OnTop) ? "*" + letter : letter;
        }
    }

    void PlaceGiants(const ItemKind& kind) {
        std::string item(1, kind.letter);
        if (kind.itemType == ItemType::CanTossItem) item += to_string(Scaled(6, 9));
        if (kind.itemType == ItemType::BirdHouseItem) item += to_string(Scaled(3, 5));
        for (int i = 0; kind.itemType == ItemType::PopsicleItem && i < Scaled(4, 6); ++i)
            item += _palette[size_t(i) % _palette.size()];
        // In reading order, the first free cell of a giant is its top left one.
        for (const auto [x, y] : _layout.SpotsOf(Role::Giant)) {
            // Once a giant is written, its other three cells are no longer "*" and are skipped.
            // The item itself stands at the lower left. Each giant needs a full block of two by
            // two cells, as At throws outside the grid.
            if (At({x, y}) != "*") continue;
            At({x, y}) = At({x + 1, y}) = At({x + 1, y + 1}) = "-";
            At({x, y + 1}) = item;
        }
    }

    /// Touching walls of one colour are one wall, so an extra role that shares the kind just widens it.
    void PlaceWalls() {
        // AreasOf follows a single role, so every role cast as a wall is first redrawn as W, a
        // letter that ReadLine does not accept and that a layout from the files therefore cannot
        // hold.
        Layout walls = _layout;
        for (std::string& row : walls.rows)
            for (char& letter : row)
                if (KindOf(Role(letter)) == ItemKinds::WithType(ItemType::WallItem)) letter = 'W';
        const auto areas = walls.AreasOf(Role('W'));
        for (size_t i = 0; i < areas.size(); ++i)
            for (const Spot spot : areas[i])
                At(spot) = std::string("*W") + _palette[i % _palette.size()] + to_string(5 * Scaled(3, 6)) +
                           DynamitePlace(areas[i]);
    }

    /// A log takes the whole beam, a glove its first two cells.
    void PlaceBeam(Spot start, const ItemKind& kind) {
        const char arrow = _layout.LetterAt(start);
        if (arrow == char(Role::Beam)) return;
        const int right = (arrow == '>') - (arrow == '<'), down = (arrow == 'v') - (arrow == '^');
        const auto along = [&](int steps) { return Spot{start.x + steps * right, start.y + steps * down}; };
        if (kind.itemType == ItemType::GloveItem) {
            // The item belongs in the left or lower one of the two cells. For ">" and "^" that is
            // the start, for "<" and "v" the cell after it.
            const bool startsAtAnchor = arrow == '>' || arrow == '^';
            At(along(startsAtAnchor ? 1 : 0)) = "-";
            At(along(startsAtAnchor ? 0 : 1)) =
                std::string("V") + _palette[size_t(_gloves++) % _palette.size()] + arrow + to_string(Scaled(10, 24));
            return;
        }
        // The beam ends at any letter but "=", and at the board's edge, where LetterAt gives a
        // hole. Thus "> = = =" becomes L>4 followed by three "-".
        int length = 1;
        while (_layout.LetterAt(along(length)) == char(Role::Beam)) At(along(length++)) = "-";
        At(start) = std::string("L") + arrow + to_string(length);
    }

    void PlaceGifts() {
        const char* const gift = _dice.Chance(0.5) ? "B" : "H";
        for (const Spot spot : _layout.SpotsOf(Role::Gift)) At(spot) = gift;
    }

    /// What a kind makes is a goal too, and starts with a few on the board.
    void AddCompanions() {
        for (const auto& [role, kind] : _dress.cast.kinds) {
            for (const Spot spot : _layout.SpotsOf(role)) {
                if (kind->itemType == ItemType::SoapItem && !IsCast(ItemType::BubbleItem)) At(spot) += "U";
                if (kind->itemType == ItemType::IvyBasketItem && !IsCast(ItemType::IvyItem)) CoverCubeAbove(spot);
            }
        }
        if (!IsCast(ItemType::BirdHouseItem) || IsCast(ItemType::BirdItem)) return;
        std::vector<Spot> perches = _layout.SpotsOf(Role::Drop);
        // Without drop spots the birds take the middle: columns 4 and 3 on a board 8 wide, but
        // column 4 twice on one 9 wide, which leaves a single bird.
        if (perches.empty()) perches = {TopOf(_layout.Width() / 2), TopOf((_layout.Width() - 1) / 2)};
        for (const Spot spot : perches) At(spot) = "d";
    }

    // Climbs from the spot and covers the first plain cube, passing over items and holes. Ivy
    // already in the way ends the search, so baskets with no cube between them share one.
    void CoverCubeAbove(Spot spot) {
        while (--spot.y >= 0 && At(spot) != "*v") {
            if (At(spot) != "*") continue;
            At(spot) = "*v";
            return;
        }
    }

    Spot TopOf(int x) const {
        Spot spot{x, 0};
        while (spot.y < _layout.Height() - 1 && _layout.RoleAt(spot) == Role::Hole) ++spot.y;
        return spot;
    }

    /// In some levels more birds, balloons or the like follow those on the board.
    void AddRefills() {
        // Drawn before the early returns, so that the later draw in Goals() does not depend on
        // them.
        const bool rains = _dice.Chance(0.4);
        if (IsCast(ItemType::BirdItem) && _dress.pressure % 4 == 3) {
            std::vector<std::string> columns;
            for (const Spot spot : _layout.SpotsOf(Role::Drop)) columns.push_back(to_string(spot.x));
            _statements.push_back("queue " + Join(columns, " ") + " = 4* d");
        }
        const ItemKind* const kind = KindOf(Role::Loose);
        if (!rains || !kind || std::string_view("alqj").find(kind->letter) == std::string_view::npos) return;
        // Goals() works out the balloons itself when there is a cannon, and would replace the
        // amount set below.
        if (kind->itemType == ItemType::BalloonItem && IsCast(ItemType::CannonItem)) return;
        // The goal is more than the board holds, so the refill has to supply the rest: 5 balloons
        // at pressure 3 make a goal of 5 + 11 = 16.
        const int count = CountOf(*kind);
        const bool isBalloon = kind->itemType == ItemType::BalloonItem;
        _amounts[kind] = count + (isBalloon ? Scaled(6, 20) : Scaled(3, 8));
        _statements.push_back("group 2 = *, " + std::string(1, kind->letter) + (isBalloon ? " 0.2" : " 0.12"));
        _statements.push_back("refill *2");
        _statements.push_back("limit " + std::string(kind->name) + " " + to_string(std::max(count, 4)));
    }

    std::vector<std::string> Goals() {
        const int machines = int(_layout.SpotsOf(Role::Machine).size());
        if (IsCast(ItemType::PopcornItem)) _amounts[KindOf(Role::Machine)] = Scaled(2 + 2 * machines, 6 + 3 * machines);
        if (const ItemKind* const balloon = ItemKinds::WithType(ItemType::BalloonItem); IsCast(ItemType::CannonItem))
            _amounts[balloon] = CountOf(*balloon) + Scaled(2 + 1.5 * machines, 5 + 2.5 * machines);

        std::vector<std::string> goals;
        for (const ItemKind* const kind : _dress.cast.Obstacles()) {
            if (kind->GoalType() == GoalType::None) continue;
            goals.emplace_back(kind->name);
            if (_amounts.contains(kind)) goals.back() += " " + to_string(_amounts[kind]);
        }
        // Cubes round off a short list of goals. Collectors would take the cubes of their colour away from it.
        const bool wantsCubes = _dice.Chance(goals.size() < 3 ? 0.4 : 0.1) || _dress.pressure == Dress::MaxPressure;
        const bool hasCollectors = IsCast(ItemType::WallItem) || IsCast(ItemType::GloveItem);
        // A level with no other goal gets the cubes even beside collectors. At pressure 3 the
        // number is 5 * 6 = 30, from 6.125 rounded.
        if (goals.empty() || (wantsCubes && !hasCollectors && goals.size() < MaxGoals))
            goals.push_back(std::string(ItemKinds::WithLetter(_palette[0])->name) + " " + to_string(5 * Scaled(5, 8)));
        return goals;
    }

    void ShortenLongCells() {
        std::map<std::string, std::string> keys;
        for (std::vector<std::string>& row : _cells) {
            for (std::string& cell : row) {
                if (cell.size() <= MaxCellWidth) continue;
                // A leading cube is left out of the key, so *Wy20 becomes Wy. Another wall of that
                // colour with its dynamite elsewhere is a different cell and becomes Wy+.
                std::string key = cell[0] == '*' ? cell.substr(1, 2) : cell.substr(0, cell[0] == 'E' ? 1 : 3);
                while (keys.contains(key) && keys[key] != cell) key += '+';
                if (keys.emplace(key, cell).second) _statements.push_back("key " + key + " = " + cell);
                cell = key;
            }
        }
    }

    std::string Picture() const {
        size_t width = 0;
        for (const auto& row : _cells)
            for (const std::string& cell : row) width = std::max(width, cell.size());
        std::string picture;
        for (std::vector<std::string> row : _cells) {
            for (std::string& cell : row) cell.resize(width, ' ');
            picture += "| " + Join(row, " ") + " |\n";
        }
        return picture;
    }

    const ItemKind* KindOf(Role role) const {
        const auto found = _dress.cast.kinds.find(role);
        return found == _dress.cast.kinds.end() ? nullptr : found->second;
    }
    bool IsCast(int itemType) const {
        return std::any_of(_dress.cast.kinds.begin(), _dress.cast.kinds.end(),
                           [&](const auto& entry) { return entry.second->itemType == itemType; });
    }
    int CountOf(const ItemKind& kind) const {
        int count = 0;
        for (const auto& [role, itsKind] : _dress.cast.kinds)
            if (itsKind == &kind) count += int(_layout.SpotsOf(role).size());
        return count;
    }
    // Checks its bounds and throws std::out_of_range, so a shape that leaves the board stops the
    // writing.
    std::string& At(Spot spot) { return _cells.at(size_t(spot.y)).at(size_t(spot.x)); }

    const Dress& _dress;
    // Must stay above _layout: members are initialised in this order, and the initialiser of
    // _layout already draws from the dice.
    Dice _dice;
    const Layout _layout;
    std::vector<std::vector<std::string>> _cells;  // rows from the top
    std::vector<std::string> _statements;
    std::map<const ItemKind*, int> _amounts;  // of the goals that are not simply "all on the board"
    std::string _palette;
    bool _isStripedAcross = false;
    int _colorsInPattern = 2, _gloves = 0;
};

}  // namespace

// A new Dresser starts its dice from the seed again, so the same dress gives the same board for
// any number of moves. Main.cpp relies on this when it writes a level again after tuning.
std::string Dress::Write(int moves) const { return Dresser(*this).Write(moves); }
