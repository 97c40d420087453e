#include <cstdlib>
#include <filesystem>

#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "data/database/SaveFolderLock.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/text/Font.h"
#include "game/CommandLine.h"
#include "game/StudioGame.h"

static bool OverrideSettings(const CommandLine& line, const LaunchOptions& options) {
    Files::SetFolders(options.dataFolder, options.persistentFolder);  // the settings file is among the assets
    for (const auto& [name, value] : line.settings) {
        if (!Settings::Has(name)) {
            std::fprintf(stderr, "game: --set: settings.ini has no setting named %s\n", name.c_str());
            return false;
        }
        Settings::Override(name, value);
    }
    return true;
}

/// Without them, the game would run but show no text.
static bool HasFonts() {
    return std::ranges::all_of(std::array{"Fonts/Title", "Fonts/Body"}, [](const char* path) {
        const Asset<Font> font = Load<Font>(path);
        return font && font->MainFace().Get();
    });
}

static int Run(const CommandLine& line) {
    StudioGame game(line.firstLevel);
    game.PlayerLevel = line.playerLevel;
    LaunchOptions options = line.launch;
    options.title = "Mirethorn";
    options.version = "1.34.0";
    if (options.persistentFolder.empty()) {
        options.persistentFolder = Files::UserDataFolder("movie-studio");
        std::error_code ignored;  // an older version made the folder readable for everybody
        std::filesystem::permissions(options.persistentFolder, std::filesystem::perms::owner_all, ignored);
    }
    if (!OverrideSettings(line, options)) return CommandLine::UsageErrorExitCode;
    if (!options.check && !HasFonts()) {
        std::fprintf(stderr, "game: fonts are missing in %s\n", Files::PackagedFolder().c_str());
        if (!options.offscreen) Device::ShowError(options.title, "The game's files are incomplete.");
        return 1;
    }
    if (options.check || !options.render.empty()) return Application::Run(game, options);  // these open no save

    const SaveFolderLock lock(options.persistentFolder);
    if (!lock.IsTakenByAnotherGame()) return Application::Run(game, options);
    std::fprintf(stderr, "game: the game is already running with the save in %s\n", options.persistentFolder.c_str());
    // A player who started it from an icon doesn't see that line.
    if (!options.offscreen) Device::ShowError(options.title, "The game is already running.");
    return 1;
}

static int RunInTemporaryFolder(CommandLine line) {
    std::error_code ignored;
    std::string folder = std::filesystem::temp_directory_path(ignored) / "movie-studio-XXXXXX";
    if (!mkdtemp(folder.data())) {
        std::perror("game: can't make a temporary folder");
        return 1;
    }
    line.launch.persistentFolder = folder;
    const int exitCode = Run(line);
    LogManager::Dispose();  // a line written later would make the folder again
    Files::Delete(folder);
    return exitCode;
}

int main(int count, char** arguments) {
    const CommandLine line = CommandLine::Parse(std::vector<std::string_view>(arguments + 1, arguments + count));
    if (!line.error.empty()) {
        std::fprintf(stderr, "game: %s\nTry --help for a list of the options.\n", line.error.c_str());
        return CommandLine::UsageErrorExitCode;
    }
    if (line.help) {
        std::fputs(CommandLine::Usage().c_str(), stdout);
        return 0;
    }
    return line.NeedsTemporaryFolder() ? RunInTemporaryFolder(line) : Run(line);
}
