/*
 * Turns the program's arguments into a `CommandLine`. `Parse` calls `ReadOption` until nothing is
 * left; each call finds the first word in the `Options` table, lets that row's function write into
 * the result, and returns the remaining arguments. Readers reject input by throwing `UsageError`,
 * which ends up as text in `error`. Rules that involve several options wait until the loop is
 * done, because options may come in any order. `Usage` prints the same table.
 */
#include "game/CommandLine.h"

#include <algorithm>

#include "board/loading/LevelDataService.h"
#include "data/database/DatabaseHelperService.h"
#include "engine/platform/Files.h"
#include "engine/util/Format.h"
#include "engine/util/Numbers.h"

namespace {

constexpr int MinWindowSide = 100, MaxWindowSide = 8192;

using Values = std::span<const std::string_view>;

// A separate type, so that the handlers here catch rejected input only and other exceptions pass
// through.
struct UsageError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

int ReadNumber(std::string_view text, int least, int most) {
    int number = 0;
    if (!ParseNumber(text, number) || number < least || number > most)
        throw UsageError(Format("\"{0}\" is not a number from {1} to {2}", std::string(text), least, most));
    return number;
}

void ReadSize(CommandLine& line, Values values) {
    const std::string_view text = values[0];
    const size_t cross = text.find('x');
    if (cross == text.npos) throw UsageError(Format("\"{0}\" is not a size like 1080x1920", std::string(text)));
    line.launch.width = ReadNumber(text.substr(0, cross), MinWindowSide, MaxWindowSide);
    line.launch.height = ReadNumber(text.substr(cross + 1), MinWindowSide, MaxWindowSide);
}

// 0 stands for not given, which is why 1 is the lowest level accepted. Giving the same option
// twice is refused too.
void SetPlayerLevel(CommandLine& line, std::string_view text, int highest) {
    if (line.playerLevel != 0) throw UsageError("only one of --level and --as-level can be given");
    line.playerLevel = ReadNumber(text, 1, highest);
}

void ReadAsLevel(CommandLine& line, Values values) {
    SetPlayerLevel(line, values[0], LevelDataService::LastLevel + 1);  // the last one is won
    line.firstLevel = -1;
}

void ReadLevel(CommandLine& line, Values values) {
    SetPlayerLevel(line, values[0], LevelDataService::LastLevel);
    line.firstLevel = line.playerLevel;
}

void ReadRender(CommandLine& line, Values values) {
    line.launch.render = values[0];
    line.launch.screenshot = values[1];
    line.launch.offscreen = true;
}

void ReadSetting(CommandLine& line, Values values) {
    const std::string text(values[0]);
    // The first equals sign separates, so `a=b=c` stores `b=c` under `a`. A repeated name keeps
    // its last value.
    const size_t equals = text.find('=');
    // The text is not repeated in the message, since it may be a key.
    if (equals == 0 || equals == text.npos) throw UsageError("a setting is written as name=value");
    line.settings[text.substr(0, equals)] = text.substr(equals + 1);
}

struct Option {
    std::string_view name;
    std::string_view values;  // one word for each value that follows the name
    std::string_view help;
    // Gets exactly `ValueCount()` values, none empty or starting with `--`, so a reader may index
    // them unchecked.
    void (*read)(CommandLine&, Values);

    // One more than the spaces: `TEMPLATE PNG` has one space and gives 2. Words in `values` must
    // therefore be separated by single spaces.
    size_t ValueCount() const { return values.empty() ? 0 : size_t(std::ranges::count(values, ' ')) + 1; }
};

constexpr Option Options[] = {
    {"--as-level", "N", "start at home as a player who has just reached level N", ReadAsLevel},
    {"--level", "N", "the same, and open level N", ReadLevel},
    {"--data", "FOLDER", "keep the save and the log in this folder",
     [](CommandLine& line, Values values) { line.launch.persistentFolder = values[0]; }},
    {"--offline", "", "play without a network, whatever the settings say",
     [](CommandLine& line, Values) { line.offline = true; }},
    {"--set", "NAME=VALUE", "override a line of settings.ini; may be repeated", ReadSetting},
    {"--size", "WIDTHxHEIGHT", "size of the window in pixels; a wide one gets bars at its sides", ReadSize},
    {"--offscreen", "", "open no window, and run the frames as fast as possible",
     [](CommandLine& line, Values) { line.launch.offscreen = true; }},
    {"--frames", "N", "quit after N frames",
     [](CommandLine& line, Values values) { line.launch.frames = ReadNumber(values[0], 1, INT32_MAX); }},
    {"--screenshot", "PNG", "save the last frame",
     [](CommandLine& line, Values values) { line.launch.screenshot = values[0]; }},
    {"--render", "TEMPLATE PNG", "draw one template and quit", ReadRender},
    {"--assets", "FOLDER", "read the built assets from this folder",
     [](CommandLine& line, Values values) { line.launch.dataFolder = values[0]; }},
    {"--check", "", "report faults in the assets and quit",
     [](CommandLine& line, Values) { line.launch.check = true; }},
    {"--help", "", "show this text and quit", [](CommandLine& line, Values) { line.help = true; }},
};

/// Reads the first option of `arguments` and returns the rest.
Values ReadOption(CommandLine& line, Values arguments) {
    const std::string name(arguments.front());
    const Option* const option = std::ranges::find(Options, name, &Option::name);
    if (option == std::end(Options)) throw UsageError("unknown option " + name);

    const size_t count = option->ValueCount();
    // Capped at what is there, because a longer subspan is undefined. `--render a` at the end
    // gives one value where two are needed, and the check below refuses it.
    const Values values = arguments.subspan(1, std::min(count, arguments.size() - 1));
    // `--data --offline` is thus reported as a missing folder instead of taking `--offline` as its
    // name.
    const auto isMissing = [](std::string_view value) { return value.empty() || value.starts_with("--"); };
    if (values.size() < count || std::ranges::any_of(values, isMissing))
        throw UsageError(name + " must be followed by " + std::string(option->values));
    try {
        option->read(line, values);
    } catch (const UsageError& error) {
        throw UsageError(name + ": " + error.what());
    }
    return arguments.subspan(1 + count);
}

// A save is recognised by its file name: the user database's name directly followed by a number.
bool HoldsSave(const std::string& folder) {
    const std::string_view prefix = DatabaseHelperService::UserDatabaseName;
    return std::ranges::any_of(Files::List(folder), [&](std::string_view name) {
        int userId = 0;
        return name.starts_with(prefix) && ParseNumber(name.substr(prefix.size()), userId);
    });
}

}  // namespace

CommandLine CommandLine::Parse(std::span<const std::string_view> arguments) {
    CommandLine line;
    try {
        while (!arguments.empty()) arguments = ReadOption(line, arguments);
    } catch (const UsageError& error) {
        // Options read before the error stay in `line`, and the rules below are skipped, so look
        // at `error` before the other fields.
        line.error = error.what();
        return line;
    }
    // Comes after the loop, so it also replaces a `backend` or `socket` from `--set`, whichever
    // option came first.
    if (line.offline) line.settings["backend"] = line.settings["socket"] = "";
    // 0 means no limit was given. A screenshot is of the last frame, so the run needs an end;
    // `--frames 60` stays 60.
    if (!line.launch.screenshot.empty() && line.launch.frames == 0) line.launch.frames = 1;
    if (const std::string& folder = line.launch.persistentFolder; line.playerLevel > 0 && HoldsSave(folder))
        line.error = folder + " holds a save, which --level and --as-level would overwrite";
    return line;
}

std::string CommandLine::Usage() {
    constexpr size_t helpColumn = 25;
    std::string text = "Usage: game [options]\n\n";
    for (const Option& option : Options) {
        std::string row = "  " + std::string(option.name) + " " + std::string(option.values);
        // `--render TEMPLATE PNG` fills 23 characters with its indent and is padded to 25. A row
        // of 25 or more still gets one space.
        row.resize(std::max(helpColumn, row.size() + 1), ' ');
        text += row + std::string(option.help) + "\n";
    }
    return text + "\n--level and --as-level play in a temporary folder that is removed at the end.\n"
                  "With --data they need a folder that holds no save yet.\n";
}
