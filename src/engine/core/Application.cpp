/*
 * Takes the game from launch to exit code: Run sets the folders, then either checks the assets and
 * returns, or opens the window and renderer, launches the game or shows one template, and loops
 * over frames. Offscreen runs step manual clocks by a fixed 1/60 second, while windowed ones
 * measure real time. The quit flag and the retired objects are shared state that an engine reset
 * clears.
 */
#include "engine/core/Application.h"
#include "engine/assets/AssetCheck.h"

#include "engine/assets/TemplateLoader.h"
#include "engine/core/Layers.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/core/World.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sorting.h"

static bool QuitRequested = false;
static std::string VersionText = "1.0.0";
// A shared_ptr<void> still remembers how to destroy the real type, so objects of unrelated classes
// can wait here together.
static std::vector<std::shared_ptr<void>> Retired;

static const EngineReset resetApplication([] {
    QuitRequested = false;
    const auto gone = std::exchange(Retired, {});
});

void Application::Quit() { QuitRequested = true; }
bool Application::IsQuitting() { return World::Get().IsQuitting(); }
void Application::Retire(std::shared_ptr<void> object) { Retired.push_back(std::move(object)); }
void Application::ReleaseRetired() {
    while (!Retired.empty()) {  // a destructor may retire more objects
        // The list is emptied before the objects die, so a destructor that calls Retire adds to a
        // fresh list and not to the one being destroyed.
        const auto gone = std::exchange(Retired, {});
    }
}
const std::string& Application::Version() { return VersionText; }

void Application::UseManualClocks(int64_t utcMilliseconds) {
    Time::_manual = true;
    Time::_manualUtc = utcMilliseconds;
    Time::_manualReal = 0;
}
void Application::AdvanceManualClocks(double seconds) {
    static double rest = 0;  // carries the fraction of a millisecond over to the next frame
    Time::_manualReal += seconds;
    rest += seconds * 1000;
    // A frame of 1/60 second is 16.667 ms. Dropping the fraction each time would lose about 40 ms
    // every second.
    const int64_t whole = int64_t(rest);
    Time::_manualUtc += whole;
    rest -= double(whole);
}

/// Shows a template's picture alone, filling the screen. No game component runs.
static bool ShowTemplate(const std::string& path) {
    const auto root = detail::LoadTemplateRoot(path);
    if (!root) {
        EngineLog::Error("no template " + path);
        return false;
    }
    auto* const camera = CreateObject("Camera")->AddComponent<Camera>();
    SceneObject* const picture = ClonePicture(root->object, nullptr);
    Rect area;
    for (RendererBase* renderer : picture->GetComponentsBelow<RendererBase>()) {
        const Rect bounds = renderer->Bounds();
        // Renderers without width are left out, and the first one with a width replaces the empty
        // start value instead of being joined to it.
        if (bounds.Width() > 0) area = area.Width() > 0 ? area.Joined(bounds) : bounds;
    }
    camera->SetBackground(Color::Hex(0x6C8FC7));
    camera->Object()->SetLocalPosition(area.Center());
    // Dividing the width by the aspect gives the height needed to fit it. An area 8 wide and 2
    // high at aspect 2 gives 0.55 * max(2, 4) = 2.2. The minimum of 0.5 covers a picture without
    // size.
    camera->SetOrthographicSize(std::max(0.5f, 0.55f * std::max(area.Height(), area.Width() / camera->Aspect())));
    return true;
}

/// Needs no window: the game's classes and layers are enough.
static bool AreAssetsWhole(const Game& game) {
    SetLayers(game);
    std::vector<std::string> problems = CheckAssets();
    for (const AssetCheck::Function check : AssetCheck::All()) std::ranges::move(check(), std::back_inserter(problems));
    for (const std::string& problem : problems) std::fprintf(stderr, "%s\n", problem.c_str());
    World::Get().Reset();
    return problems.empty();
}

int Application::Run(Game& game, const LaunchOptions& options) {
    VersionText = options.version;
    Files::SetFolders(options.dataFolder, options.persistentFolder);
    if (options.check) return AreAssetsWhole(game) ? 0 : 1;
    game.OnLoad();
    if (!Window::Open(options.title, options.width, options.height, options.offscreen) || !Renderer::Start()) {
        if (!Window::HasDisplay()) return 1;
        EngineLog::Error("no window with OpenGL ES 3 can be opened");
        if (!options.offscreen) Device::ShowError(options.title, "The game needs a graphics driver with OpenGL ES 3.");
        return 1;
    }
    if (options.render.empty()) Screen::FitTo(Screen::Width(), Screen::Height());
    SetLayers(game);
    // Comes before OnLaunch, so game code there already sees the manual clock.
    if (options.offscreen) UseManualClocks(Time::ReadUtc());

    bool good = true;
    if (!options.render.empty())
        good = ShowTemplate(options.render);
    else
        game.OnLaunch();

    World& world = World::Get();
    // Read after launching, so the time spent loading doesn't count towards the first frame.
    double last = Time::Real();
    // A frame limit of 0 means no limit.
    for (int frame = 0; good && !QuitRequested && (options.frames == 0 || frame < options.frames); ++frame) {
        double seconds = 1.0 / 60;
        if (options.offscreen) {
            AdvanceManualClocks(seconds);
        } else {
            const double now = Time::Real();
            seconds = now - std::exchange(last, now);
        }
        if (!Window::PollEvents()) break;
        world.Frame(seconds);
        Window::Present();
    }
    // Has to come before the renderer stops. A failed screenshot also turns the exit code into 1.
    if (good && !options.screenshot.empty()) good = Renderer::Screenshot(options.screenshot);

    // Objects go first, while the renderer and window they may use still exist.
    world.Reset();
    Renderer::Stop();
    Window::Close();
    return good ? 0 : 1;
}
