/*
 * Reads layouts from the text files of a folder and answers questions about their cells. ReadLine
 * starts a layout at a line with a name and an idea and adds the rows that follow to the latest
 * one, while ReadAll gives its mistakes a file and line. The queries build on one another:
 * LetterAt handles the edge, RoleAt folds the arrows into the beam, and SpotsOf and AreasOf rest
 * on RoleAt.
 */
#include "compose_levels/Layout.h"

#include <algorithm>
#include <set>

#include "level_text/LevelFiles.h"
#include "level_text/Words.h"

namespace {

constexpr std::string_view Arrows = "^>v<", Letters = "*#XYou~GM=d!^>v<";

void ReadLine(std::string_view line, std::vector<Layout>& layouts) {
    if (!line.starts_with('|')) {
        const size_t colon = line.find(':');
        if (colon == line.npos) throw LevelTextError("expected a row, or a name with a colon and the layout's idea");
        layouts.push_back({std::string(line.substr(0, colon)), std::string(Words::Trim(line.substr(colon + 1)))});
        return;
    }
    if (layouts.empty()) throw LevelTextError("this row belongs to no layout");
    std::string row;
    for (const std::string_view word : Words::Of(line)) {
        if (word == "|") continue;
        if (word.size() != 1 || Letters.find(word) == Letters.npos)
            throw LevelTextError("unknown role " + Words::Quote(word));
        row += word;
    }
    std::vector<std::string>& rows = layouts.back().rows;
    // Width() measures the first row alone, so all the others have to match it.
    if (!rows.empty() && row.size() != rows.front().size()) throw LevelTextError("the rows differ in length");
    rows.push_back(row);
}

}  // namespace

std::vector<Layout> Layout::ReadAll(const std::filesystem::path& folder) {
    // The set sorts the paths, as a directory iterator promises no order.
    const std::set<std::filesystem::path> files(std::filesystem::directory_iterator(folder), {});
    std::vector<Layout> layouts;
    for (const std::filesystem::path& file : files) {
        const std::string text = LevelFiles::Read(file);
        int number = 0;
        try {
            for (const std::string_view line : Words::Split(text, '\n')) {
                ++number;
                if (!line.empty()) ReadLine(line, layouts);
            }
        } catch (const LevelTextError& mistake) {
            throw std::runtime_error(file.string() + ":" + std::to_string(number) + ": " + mistake.what());
        }
    }
    // Width() calls front(), which needs at least one row.
    for (const Layout& layout : layouts)
        if (layout.rows.empty()) throw std::runtime_error("the layout " + layout.name + " has no rows");
    return layouts;
}

char Layout::LetterAt(Spot spot) const {
    const bool isInside = spot.x >= 0 && spot.x < Width() && spot.y >= 0 && spot.y < Height();
    return isInside ? rows[size_t(spot.y)][size_t(spot.x)] : char(Role::Hole);
}

Role Layout::RoleAt(Spot spot) const {
    const char letter = LetterAt(spot);
    return Arrows.find(letter) == Arrows.npos ? Role(letter) : Role::Beam;
}

std::vector<Layout::Spot> Layout::SpotsOf(Role role) const {
    std::vector<Spot> spots;
    for (int y = 0; y < Height(); ++y)
        for (int x = 0; x < Width(); ++x)
            if (RoleAt({x, y}) == role) spots.push_back({x, y});
    return spots;
}

std::vector<std::vector<Layout::Spot>> Layout::AreasOf(Role role) const {
    std::vector<std::vector<Spot>> areas;
    std::set<std::pair<int, int>> seen;
    for (const Spot start : SpotsOf(role)) {
        if (!seen.insert({start.x, start.y}).second) continue;
        std::vector<Spot>& area = areas.emplace_back(1, start);
        // The area grows while the loop walks it, so each cell found has its own neighbours tried
        // later. The index and the copied spot stay valid when push_back moves the elements.
        for (size_t i = 0; i < area.size(); ++i) {
            const auto [x, y] = area[i];
            // Cells touch by a side, not by a corner.
            for (const Spot next : {Spot{x - 1, y}, {x + 1, y}, {x, y - 1}, {x, y + 1}})
                if (RoleAt(next) == role && seen.insert({next.x, next.y}).second) area.push_back(next);
        }
    }
    return areas;
}

Layout Layout::Mirrored() const {
    Layout mirrored = *this;
    for (std::string& row : mirrored.rows) {
        std::reverse(row.begin(), row.end());
        // Reversal alone would leave arrows pointing off their beams: "> = =" has to turn into "=
        // = <". Upright arrows keep their direction.
        for (char& letter : row) letter = letter == '<' ? '>' : letter == '>' ? '<' : letter;
    }
    return mirrored;
}
