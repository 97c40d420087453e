#pragma once

#include <deque>

#include "engine/test/TestEngine.h"

class ButtonBase;
class DialogBase;
class InProcessServer;
class StudioGame;

/// The whole game with its save and a server that runs every event, as a player meets it: a screen to look at and to
/// touch. It uses no test framework, so that the benchmarks can share it; a failure is thrown as a `Failure`.
class Phone {
public:
    struct Options {
        /// 0 is a fresh install; any other value works like `--as-level`.
        int playerLevel = 0;
        uint32_t seed = 1;
        float frameSeconds = 1 / 60.f;
        bool graphics = false;
        int width = 1080, height = 1920;
        /// Sends every touch through the game's window, as an event of the system's touch screen.
        bool hasTouchScreen = false;
    };
    using Failure = std::runtime_error;
    using Condition = std::function<bool()>;

    explicit Phone(Options options);
    ~Phone();

    /// Raised at every launch, before the first frame.
    Event<> OnLaunch;
    Event<> OnFrameEnded;
    /// Runs one frame by calling its argument. A benchmark replaces it to measure the frame.
    std::function<void(const std::function<void()>&)> RunFrame = [](const auto& frame) { frame(); };

    /// Kills the game if it runs, and starts it that much later. Returns when a scene has opened.
    void Launch(int64_t secondsAway = 0);
    void Close();
    /// Sends the game to the background for that long.
    void Suspend(int64_t seconds);
    InProcessServer& Server() { return *_server; }

    // ---- looking ----
    static bool IsAtHome();
    static bool IsInLevel();
    static DialogBase* TopDialog();
    template <class T> static T* Shown() { return dynamic_cast<T*>(TopDialog()); }
    static bool CanPress(const ButtonBase* button);
    /// Returns a button that a finger can press and whose object path ends in `name`, or null.
    static const ButtonBase* FindButton(std::string_view name);
    /// In Unix seconds.
    static int64_t Now();

    // ---- waiting ----
    void Wait(float seconds = 0);
    /// Returns false if `seconds` pass first.
    bool TryWaitFor(const Condition& condition, float seconds);
    /// Fails if `seconds` pass first. `what` completes "Waited in vain for".
    void WaitFor(const std::string& what, const Condition& condition, float seconds = 20);

    // ---- touching ----
    void TapAt(Vec2 place);
    /// Taps the button if a finger can press it now, and returns whether it did.
    bool TryTap(const ButtonBase* button);
    bool TryTap(std::string_view name) { return TryTap(FindButton(name)); }
    /// Waits until that button can be pressed.
    void Tap(std::string_view name);
    /// Moves a finger along the points, and lets it rest before lifting it.
    void Drag(const std::vector<Vec2>& path);
    /// Types into the open keyboard and presses Enter.
    void Type(const std::string& text);

    // ---- reporting ----
    /// Adds a line to the report of a later failure.
    void Note(const std::string& what);
    std::string LastNote() const { return _notes.empty() ? "" : _notes.back(); }
    /// Throws with the last notes, the buttons on the screen and the end of the log.
    [[noreturn]] void Fail(const std::string& why) const;
    /// Fails if the engine has complained or the game has logged an error.
    void CheckLogs() const;

private:
    void Frame();
    void Touch(Vec2 place, TouchPhase phase);

    const Options _options;
    std::string _saveFolder;
    int64_t _closedAt = 0;  // in Unix milliseconds; 0 before the first run has ended
    std::deque<std::string> _notes;
    std::unique_ptr<InProcessServer> _server;
    std::unique_ptr<StudioGame> _game;
    std::unique_ptr<TestEngine> _engine;
};
