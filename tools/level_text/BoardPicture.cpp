#include "level_text/BoardPicture.h"

#include <map>
#include <set>

#include "level_text/ItemKinds.h"
#include "level_text/Words.h"

using namespace Data::Level;

namespace {

/// In the order of `Direction`, whose values 1, 3, 5 and 7 they stand for.
constexpr std::string_view Arrows = "^>v<";
constexpr std::pair<int, int> Steps[] = {{0, 1}, {1, 0}, {0, -1}, {-1, 0}};
constexpr int MaxLogLength = 12;

bool Take(std::string_view& text, char letter) {
    if (!text.starts_with(letter)) return false;
    text.remove_prefix(1);
    return true;
}

/// Removes the first letter if it is one of `letters` and returns its position among them, or -1.
int TakeOneOf(std::string_view& text, std::string_view letters) {
    const size_t found = text.empty() ? letters.npos : letters.find(text.front());
    if (found == letters.npos) return -1;
    text.remove_prefix(1);
    return int(found);
}

void TakeColors(std::string_view& text, ItemData& item) {
    if (item.itemtype() != ItemType::PopsicleItem) {
        if (const int color = TakeOneOf(text, ItemKinds::ColorLetters); color >= 0) item.set_color(color + 1);
        return;
    }
    for (int color = 0; (color = TakeOneOf(text, ItemKinds::ColorLetters)) >= 0;) item.add_colorarray(color + 1);
    if (item.colorarray_size() < 3 || item.colorarray_size() > 6)
        throw LevelTextError("a popsicle needs three to six colours, as in Errby");
    item.clear_color();
    item.set_layercount(item.colorarray_size());
}

void TakeScaleAndOffset(std::string_view& text, ItemData& item) {
    if (!Take(text, '(')) {
        if (item.itemtype() != ItemType::WallItem) return;
        item.set_scale(1);
        item.mutable_offset()->Resize(2, 0);
        return;
    }
    const size_t end = text.find(')');
    const std::vector<std::string_view> numbers = Words::Split(text.substr(0, end), ',');
    if (end == text.npos || numbers.size() != 3) throw LevelTextError("expected (scale,x,y)");
    item.set_scale(Words::ToFloat(numbers[0]));
    item.add_offset(Words::ToFloat(numbers[1]));
    item.add_offset(Words::ToFloat(numbers[2]));
    text.remove_prefix(end + 1);
}

ItemData TakeItem(std::string_view& text) {
    ItemData item;
    if (Take(text, '*')) {
        item.set_groupid(Words::TakeNumber(text, BoardPicture::DefaultGroup));
        return item;
    }
    const ItemKind* const kind = ItemKinds::WithLetter(text.front());
    if (!kind) throw LevelTextError("no item is written as " + Words::Quote(text.substr(0, 1)));
    text.remove_prefix(1);
    item.set_itemtype(kind->itemType);
    item.set_color(kind->color);
    item.set_orientation(kind->orientation);
    item.set_layercount(kind->layers);
    if (kind->Is(ItemKind::Colored)) TakeColors(text, item);
    if (kind->Is(ItemKind::Directed))
        if (const int arrow = TakeOneOf(text, Arrows); arrow >= 0) item.set_orientation(1 + 2 * arrow);
    item.set_layercount(Words::TakeNumber(text, item.layercount()));
    if (item.itemtype() == ItemType::LogItem && (item.layercount() < 2 || item.layercount() > MaxLogLength))
        throw LevelTextError("a log covers 2 to 12 cells");
    if (Take(text, '\'')) item.set_variation(Words::TakeNumber(text, 1));
    if (Take(text, ':')) item.set_itemgroupid(Words::TakeNumber(text, 0));
    TakeScaleAndOffset(text, item);
    return item;
}

class BoardReader {
public:
    BoardReader(const std::vector<BoardPicture::Row>& rows, LevelData& level)
        : _rows(rows), _level(level), _width(int(rows.front().cells.size())), _height(int(rows.size())) {}

    void Read() {
        _level.set_width(_width);
        _level.set_height(_height);
        for (const BoardPicture::Row& row : _rows)
            if (int(row.cells.size()) != _width)
                throw LevelTextError("this row has " + std::to_string(row.cells.size()) + " cells, the first has " +
                                         std::to_string(_width),
                                     row.line);
        for (int x = 0; x < _width; ++x) {
            ColumnData& column = *_level.add_columndata();
            for (int y = 0; y < _height; ++y) column.add_celldata();
        }
        ForEachCell(&BoardReader::ReadCell);
        ForEachCell(&BoardReader::CoverCells);
        ForEachCell(&BoardReader::CheckDash);
        ForEachCell(&BoardReader::NumberObjects);
    }

private:
    /// In reading order. Adds the cell and its line to mistakes.
    void ForEachCell(void (BoardReader::*step)(int x, int y)) {
        for (int y = _height - 1; y >= 0; --y) {
            for (int x = 0; x < _width; ++x) {
                try {
                    (this->*step)(x, y);
                } catch (const LevelTextError& error) {
                    throw LevelTextError("column " + std::to_string(x) + ": " + error.what(), RowAt(y).line);
                }
            }
        }
    }

    void ReadCell(int x, int y) {
        std::string_view text = TextAt(x, y);
        CellData& cell = CellAt(x, y);
        cell.set_exist(!Take(text, '#'));
        if (!Take(text, '.')) Take(text, '-');
        for (ItemData& item : BoardPicture::ReadItems(text)) {
            if (item.variation() != 0) _orderedByHand.insert({item.itemtype(), item.color()});
            _lastGroupId = std::max(_lastGroupId, item.itemgroupid());
            *cell.add_itemdata() = std::move(item);
        }
    }

    void CoverCells(int x, int y) {
        for (const ItemData& item : CellAt(x, y).itemdata()) {
            for (const auto& [right, up] : BoardPicture::CoveredCells(item)) {
                const std::string name(ItemKinds::WithType(item.itemtype())->name);
                if (!IsInside(x + right, y + up) || !TextAt(x + right, y + up).starts_with('-'))
                    throw LevelTextError("the " + name + " needs a - in every further cell that it covers");
                if (!_covered.insert({x + right, y + up}).second)
                    throw LevelTextError("the " + name + " overlaps another large item");
            }
        }
    }

    void CheckDash(int x, int y) {
        if (TextAt(x, y).starts_with('-') && !_covered.contains({x, y}))
            throw LevelTextError("no large item covers this -");
    }

    void NumberObjects(int x, int y) {
        for (ItemData& item : *CellAt(x, y).mutable_itemdata()) {
            const ItemKind* const kind = ItemKinds::WithType(item.itemtype());
            if (item.itemtype() == ItemType::GloveItem) item.set_variation(NextOrder(item));
            if (!kind || !kind->Is(ItemKind::Joined) || item.itemgroupid() != 0) continue;
            const int order = item.itemtype() == ItemType::WallItem ? NextOrder(item) : item.variation();
            Join(x, y, ItemData(item), ++_lastGroupId, order);
        }
    }

    /// Collectors of one colour fill in reading order, unless the picture gives any of them an order.
    int NextOrder(const ItemData& item) {
        const std::pair sort(item.itemtype(), item.color());
        return _orderedByHand.contains(sort) ? item.variation() : _nextOrder[sort]++;
    }

    void Join(int x, int y, const ItemData& like, int groupId, int order) {
        if (!IsInside(x, y)) return;
        for (ItemData& item : *CellAt(x, y).mutable_itemdata()) {
            if (item.itemtype() != like.itemtype() || item.color() != like.color() ||
                item.variation() != like.variation() || item.itemgroupid() != 0)
                continue;
            item.set_itemgroupid(groupId);
            item.set_variation(order);
            for (const auto& [right, up] : Steps) Join(x + right, y + up, like, groupId, order);
        }
    }

    bool IsInside(int x, int y) const { return x >= 0 && x < _width && y >= 0 && y < _height; }
    const BoardPicture::Row& RowAt(int y) const { return _rows[size_t(_height - 1 - y)]; }
    const std::string& TextAt(int x, int y) const { return RowAt(y).cells[size_t(x)]; }
    CellData& CellAt(int x, int y) { return *_level.mutable_columndata(x)->mutable_celldata(y); }

    const std::vector<BoardPicture::Row>& _rows;
    LevelData& _level;
    const int _width, _height;
    std::set<std::pair<int, int>> _covered;
    std::set<std::pair<int, int>> _orderedByHand;   // item type and colour
    std::map<std::pair<int, int>, int> _nextOrder;  // by item type and colour
    int _lastGroupId = 0;
};

}  // namespace

std::vector<ItemData> BoardPicture::ReadItems(std::string_view cell) {
    std::vector<ItemData> items;
    while (!cell.empty()) items.push_back(TakeItem(cell));
    return items;
}

ItemData BoardPicture::ReadItem(std::string_view word) {
    if (word == ".") {
        ItemData nothing;
        nothing.set_itemtype(ItemType::PlaceholderItem);
        return nothing;
    }
    const std::vector<ItemData> items = ReadItems(word);
    if (items.size() != 1) throw LevelTextError("expected one item, found " + Words::Quote(word));
    return items.front();
}

void BoardPicture::Read(const std::vector<Row>& rows, LevelData& level) {
    if (rows.empty() || rows.front().cells.empty()) throw LevelTextError("the level has no board");
    BoardReader(rows, level).Read();
}

std::vector<std::pair<int, int>> BoardPicture::CoveredCells(const ItemData& item) {
    const ItemKind* const kind = ItemKinds::WithType(item.itemtype());
    if (!kind) return {};
    if (kind->Is(ItemKind::Large)) return {{0, 1}, {1, 0}, {1, 1}};
    if (kind->Is(ItemKind::Tall)) return {{0, 1}};
    const auto [right, up] = Steps[item.orientation() / 2 % 4];
    if (item.itemtype() == ItemType::GloveItem) return {{std::abs(right), std::abs(up)}};
    std::vector<std::pair<int, int>> cells;
    if (item.itemtype() == ItemType::LogItem)
        for (int i = 1; i < item.layercount(); ++i) cells.emplace_back(i * right, i * up);
    return cells;
}
