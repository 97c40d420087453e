#pragma once

#include <thread>

#include "ThreadTime.h"
#include "app/dialog/DialogService.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "game/StudioGame.h"
#include "server/InProcessServer.h"

/// A player at home, beside a server. Set up the server's calendar, then attach it.
class OnlinePlayer {
public:
    /// With the driver the picture is small, as the software driver fills it on the CPU.
    explicit OnlinePlayer(int playerLevel, bool withDriver = false) : engine(Prepare(playerLevel, withDriver)) {}

    /// Runs `before` and one frame, and returns their milliseconds.
    double TimeFrame(const std::function<void()>& before = {}) {
        const double start = ThreadMilliseconds();
        if (before) before();
        engine.Step();
        LastFrameCounts();
        return ThreadMilliseconds() - start;
    }
    /// Returns the slowest frame of the second that begins with `open`, in which the server's answer arrives.
    double TimeOpening(const std::function<void()>& open) {
        double worst = TimeFrame(open);
        for (int frame = 0; frame < 60; ++frame) {
            if (frame < 10)
                std::this_thread::sleep_for(std::chrono::milliseconds(15));  // sprite pages are read meanwhile
            worst = std::max(worst, TimeFrame());
        }
        return worst;
    }
    void CloseDialogs(float secondsAfter) {
        DialogService::Instance().CloseAllDialogs();
        engine.StepSeconds(secondsAfter);
    }

private:
    TestEngine::Options Prepare(int playerLevel, bool withDriver) {
        _game.PlayerLevel = playerLevel;
        if (!withDriver) return {.game = &_game};
        return {.graphics = true, .width = 72, .height = 128, .game = &_game};
    }

    StudioGame _game{-1};

public:
    InProcessServer server;
    TestEngine engine;
};
