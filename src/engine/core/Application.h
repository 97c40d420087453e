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
    /// Before window, assets and threads exist: the log's first line.
    virtual void OnLoad() {}
    /// When all is ready.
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
    bool offscreen = false;        // no window; frames of 1/60 s follow each other as quickly as they can be drawn
    int frames = 0;                // ends after that many; 0 runs on
    std::string screenshot;        // written before the end
    std::string render;            // a template path: draws it alone into `screenshot` and ends
    bool check = false;            // tells what is wrong with the assets and ends, with an error if anything is
};

class Application {
public:
    static int Run(Game& game, const LaunchOptions& options);

    /// Fixed steps instead of the clocks, for pictures and tests. Later frames go on from there.
    static void UseManualClocks(int64_t utcMilliseconds);
    static void AdvanceManualClocks(double seconds);

    /// Takes effect in the next frame's first phase: `IsQuitting` turns true, `OnQuit` goes out, then all is destroyed.
    static void Quit();
    static bool IsQuitting();

    /// Keeps a plain object to the end of the frame's destruction phase: a routine or callback of it may be on the
    /// stack.
    static void Retire(std::shared_ptr<void> object);
    static void ReleaseRetired();  // the engine's, once everything that ended has been told

    /// The game's version text, "1.0.0".
    static const std::string& Version();
};

/// Hands work to the main thread from anywhere; runs in the next frame's inbox phase, in order of arrival.
void Post(std::function<void()> work);
/// Runs `job` on another thread, then `done` with its success on the main thread. What the job throws is logged and
/// counts as failure.
void RunInBackground(std::function<void()> job, std::function<void(bool)> done = {});
/// From any thread, to a described method with no or one text argument of a component on the named object.
void PostMessage(std::string objectName, std::string method, std::string text = {});
