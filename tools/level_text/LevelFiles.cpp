/*
 * Locates level texts beneath LEVEL_SOURCES and reads or writes them whole, throwing when the
 * stream fails.
 */
#include "level_text/LevelFiles.h"

#include <cstdio>
#include <fstream>
#include <sstream>

std::filesystem::path LevelFiles::OfMainLevel(int levelNo) {
    char name[32];
    std::snprintf(name, sizeof name, "Level%03d.level", levelNo);
    return std::filesystem::path(LEVEL_SOURCES) / "Game" / name;
}

std::filesystem::path LevelFiles::OfRescueLevel(int levelNo) {
    // Only the file name of the main path is reused, so level 3 becomes
    // Party/RescueLevel003.level.
    return std::filesystem::path(LEVEL_SOURCES) / "Party" / ("Rescue" + OfMainLevel(levelNo).filename().string());
}

std::vector<int> LevelFiles::ReadRange(const std::string& argument) {
    int first = 0, last = 0;
    const int read = std::sscanf(argument.c_str(), "%4d-%4d", &first, &last);
    std::vector<int> levels;
    // "1-3" sets read to 2 and gives 1, 2, 3. "12" sets it to 1, so first is also the upper bound.
    // A reversed range such as "5-3" gives nothing.
    for (int level = first; read > 0 && level > 0 && level <= (read == 2 ? last : first); ++level)
        levels.push_back(level);
    return levels;
}

std::string LevelFiles::Read(const std::filesystem::path& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("can't read " + file.string());
    std::ostringstream text;
    text << stream.rdbuf();
    return text.str();
}

void LevelFiles::Write(const std::filesystem::path& file, const std::string& text) {
    // The flush pushes buffered text out before the stream is tested, so a late write error still
    // throws.
    if (!(std::ofstream(file) << text << std::flush)) throw std::runtime_error("can't write " + file.string());
}
