/*
 * Maps a party level to its file, turns level text into checked level data, picks a layout for a
 * position and renders rows of letters as a board.
 */
#include "compose_parties/PartyLevels.h"

#include "board/loading/LevelDataRules.h"
#include "engine/util/Format.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"

std::filesystem::path PartyLevels::FileOf(const std::string& kind, int levelNo) {
    return LevelFiles::OfRescueLevel(levelNo).replace_filename(Format("{0}Level{1:D3}.level", kind, levelNo));
}

std::shared_ptr<Data::Level::LevelData> PartyLevels::Read(const std::string& text, int levelType) {
    const auto level = std::make_shared<Data::Level::LevelData>(LevelText::Read(text).level);
    if (const std::string fault = LevelDataRules::FindFault(*level); !fault.empty()) throw std::runtime_error(fault);
    LevelDataRules::Complete(*level);
    level->set_leveltype(levelType);
    level->set_levelno(100);  // the first main levels have special rules
    return level;
}

Layout PartyLevels::LayoutAt(const char* folder, int position) {
    const std::vector<Layout> layouts = Layout::ReadAll(std::filesystem::path(PARTY_LAYOUTS) / folder);
    // With 10 layouts, positions 3 and 23 get layout 3 as drawn, and position 13 gets it mirrored.
    // The folder must hold at least one layout, because their number is the divisor.
    const int round = position / int(layouts.size());
    const Layout& layout = layouts[size_t(position) % layouts.size()];
    return round % 2 == 0 ? layout : layout.Mirrored();
}

std::string PartyLevels::Picture(const std::vector<std::string>& rows, std::string (*cellOf)(char)) {
    size_t width = 1;
    for (const std::string& row : rows)
        for (const char letter : row) width = std::max(width, cellOf(letter).size());
    std::string picture;
    for (const std::string& row : rows) {
        picture += "| ";
        // Pads each cell to the widest one plus a space, so that the columns line up: `r` beside
        // `c2` gives `| r  c2 |`.
        for (const char letter : row) picture += cellOf(letter) + std::string(width + 1 - cellOf(letter).size(), ' ');
        picture += "|\n";
    }
    return picture;
}
