// play_rescues [-t] [GAMES]
//     Plays every rescue level with the simple player and prints a table. With -t it plays other games, and writes the
//     seconds that they suggest into the level texts.

#include <cstdio>
#include <regex>

#include "level/rescue/RescueLevelIndexes.h"
#include "level_text/LevelFiles.h"
#include "level_text/LevelText.h"
#include "play_levels/AllCores.h"
#include "play_levels/RescueTrial.h"

namespace {

struct Row {
    RescueLevelIndex index;
    int seconds = 0;
    RescueTrial trial;
};

// Plays one rescue level. The text is kept as it was read, so that tuning replaces the seconds in
// it and leaves all other lines alone.
Row PlayLevel(RescueLevelIndex index, int games, bool tunes) {
    const std::filesystem::path file = LevelFiles::OfRescueLevel(index.rescueLevel);
    const std::string text = LevelFiles::Read(file);
    Data::Level::LevelData level = LevelText::Read(text).level;
    level.set_levelno(index.rescueLevel);
    // The seconds are the level's own until tuning replaces them. The seed is even for a plain run
    // and odd for tuning: main level 12 gets 24 or 25.
    Row row{index, level.rescuelevelduration(), RescueTrial::Play(level, games, uint32_t(index.mainLevel * 2 + tunes))};
    if (!tunes) return row;
    row.seconds = row.trial.TunedSeconds(index.mainLevel);
    LevelFiles::Write(
        file, std::regex_replace(text, std::regex(R"(\nseconds +\d+)"), "\nseconds " + std::to_string(row.seconds)));
    return row;
}

}  // namespace

int main(int count, char** arguments) {
    const bool tunes = count > 1 && std::string_view(arguments[1]) == "-t";
    // The number moves one argument on after -t. Anything that isn't a number gives 0 and is
    // refused below.
    const int games = count > 1 + tunes ? std::atoi(arguments[1 + tunes]) : 200;
    if (games < 1) {
        std::fputs("usage: play_rescues [-t] [GAMES]\n", stderr);
        return 2;
    }
    const auto rows = OnAllCores<Row>(int(std::size(RescueLevelIndexes)),
                                      [&](int job) { return PlayLevel(RescueLevelIndexes[job], games, tunes); });
    std::printf("main level  rescue  seconds    won  won in %d s  stuck\n", RescueTrial::MaxSeconds);
    // Both rates come from the same trial, so the gap between them shows what the level's own time
    // limit costs.
    for (const auto& [index, seconds, trial] : rows)
        std::printf("%10d %7d %8d %5.1f%% %12.1f%% %6d\n", index.mainLevel, index.rescueLevel, seconds,
                    100 * trial.WinRate(seconds), 100 * trial.WinRate(RescueTrial::MaxSeconds), trial.stuck);
    return rows.size() == std::size(RescueLevelIndexes) ? 0 : 1;
}
