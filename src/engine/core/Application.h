#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

struct SortingLayerSetting {
    std::string name;
    int id = 0;
};

/// What the game hands to the engine at launch.
class Game {
public:
    virtual ~Game() = default;
    /// Called before the window, assets and threads exist; writes the log's first line.
    virtual void OnLoad() {}
    /// Called when the engine is ready.
    virtual void OnLaunch() = 0;
    /// Names of the touch layers; a layer's number is its place in this list plus one.
    virtual std::vector<std::string> TouchLayers() const { return {}; }
    /// Sorting layers from back to front.
    virtual std::vector<SortingLayerSetting> SortingLayers() const { return {}; }
};

struct LaunchOptions {
    std::string title = "Game";
    std::string version = "1.0.0";
    std::string dataFolder;        // packaged, read only; found beside the program when empty
    std::string persistentFolder;  // the user's data folder when empty
    int width = 0, height = 0;     // drawn size in pixels, portrait; fitted to the display when 0
    bool offscreen = false;        // no window; draws frames of 1/60 s as fast as possible
    int frames = 0;                // quit after this many frames; 0 means no limit
    std::string screenshot;        // path of a screenshot taken before quitting
    std::string render;            // a template path: draws it alone into `screenshot` and ends
    bool check = false;            // report problems in the assets and quit, with an error code if there are any
};

class Application {
public:
    static int Run(Game& game, const LaunchOptions& options);

    /// Replaces the system clocks by fixed steps from the given time, for screenshots and tests.
    static void UseManualClocks(int64_t utcMilliseconds);
    static void AdvanceManualClocks(double seconds);

    /// Takes effect in the next frame's first phase: `IsQuitting` turns true, `OnQuit` goes out, then all is destroyed.
    static void Quit();
    static bool IsQuitting();

    /// Keeps an object alive until the frame's destruction phase ends, since its routine or callback may be on the
    /// stack.
    static void Retire(std::shared_ptr<void> object);
    static void ReleaseRetired();  // called by the engine after all destruction hooks

    /// The game's version string, e.g. "1.0.0".
    static const std::string& Version();
};

/// Hands work to the main thread from anywhere; runs in the next frame's inbox phase, in order of arrival.
void Post(std::function<void()> work);
/// Runs `job` on another thread, then `done` with its success on the main thread. What the job throws is logged and
/// counts as failure.
void RunInBackground(std::function<void()> job, std::function<void(bool)> done = {});
/// Calls a described method (with no argument or one string) on the named object. Safe from any thread.
void PostMessage(std::string objectName, std::string method, std::string text = {});
