#include "game/StudioGame.h"

int main(int count, char** arguments) {
    StudioGame game;
    for (int i = 1; i + 1 < count; ++i)
        if (std::string_view(arguments[i]) == "--level") game.FirstLevel = std::atoi(arguments[i + 1]);
    LaunchOptions options = Application::ParseArguments(count, arguments);
    options.title = "Movie Studio";
    options.version = "1.34.0";
    return Application::Run(game, options);
}
