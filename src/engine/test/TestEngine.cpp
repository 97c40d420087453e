/*
 * Drives the engine by hand for tests, with frames and input coming from the test instead of a
 * clock and a person. The constructor sets up the engine's global state in a fixed order: folders
 * and log first, then clocks and seed, then the game and its layers. `Step` and its relatives end
 * in `StepUneven`, which runs one frame; touches are fed to the input between frames. Since that
 * state is global, two instances must not live at once. The destructor empties the world before it
 * closes the graphics and gives the log back.
 */
#include "engine/test/TestEngine.h"

#include <filesystem>
#include <mutex>

#include "engine/audio/AudioMixer.h"
#include "engine/core/Layers.h"
#include "engine/core/Log.h"
#include "engine/core/World.h"
#include "engine/input/InputSystem.h"
#include "engine/platform/Device.h"
#include "engine/platform/Files.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/util/Random.h"

namespace {

/// The default game for tests: it only defines the standard layers.
class PlainGame : public Game {
public:
    void OnLaunch() override {}
    std::vector<std::string> TouchLayers() const override {
        return {"Interactable All", "Interactable Scroll", "Interactable Base"};
    }
    std::vector<SortingLayerSetting> SortingLayers() const override {
        std::vector<SortingLayerSetting> layers;
        // The place in this list is the sorting order: "Default" gets 0 and "Loading" 9.
        for (const char* name : {"Default", "Background", "Gameplay", "GameplayCell", "Particle", "UI", "Page",
                                 "Dialog", "Tutorial", "Loading"})
            layers.push_back({name, int(layers.size())});
        return layers;
    }
};

constexpr int64_t StartUtc = 1'767'225'600'000;  // 2026-01-01 00:00
constexpr double FrameSeconds = 1.0 / 60;

}  // namespace

struct TestEngine::State {
    Options options;
    PlainGame plain;
    std::string temporaryFolder;
    AudioMixer::Recording heard;
    std::vector<std::string> log;
    std::mutex logLock;  // lines come from background jobs too
    EngineLog::Sink previousSink;
    std::vector<std::pair<int, std::pair<Vec2, TouchPhase>>> touches;
};

TestEngine::TestEngine() : TestEngine(Options()) {}

TestEngine::TestEngine(Options options) : _state(std::make_unique<State>()) {
    _state->options = std::move(options);
    Options& set = _state->options;
    if (set.persistentFolder.empty()) {
        std::string name = (std::filesystem::temp_directory_path() / "game-test-XXXXXX").string();
        // `mkdtemp` replaces the six X in place and creates the folder. `temporaryFolder` is set
        // only here, so the destructor doesn't delete a folder that the test passed in.
        if (mkdtemp(name.data())) set.persistentFolder = _state->temporaryFolder = name;
    }
    Files::SetFolders(set.dataFolder, set.persistentFolder);
    // The sink holds a bare pointer to the state, so the destructor must restore the previous one
    // before the state goes.
    _state->previousSink = EngineLog::SetSink([state = _state.get()](const EngineLogLine& line) {
        static const char* const names[] = {"info: ", "warning: ", "error: ", "exception: "};
        const std::lock_guard lock(state->logLock);
        // `names` is indexed by the kind, so its order must follow the enum's.
        if (line.kind != EngineLogKind::Info) state->log.push_back(names[int(line.kind)] + line.message);
    });
    Screen::SetSize(set.width, set.height);
    Application::UseManualClocks(StartUtc);
    Time::_manualZone = 0;
    Time::_game = 0;
    Time::_frame = 0;
    Time::_scale = 1;
    Time::_utc = StartUtc;
    Random::Seed(set.seed);
    Device::Set(Device::Facts());  // identical on every machine
    if (set.listening) AudioMixer::Record(&_state->heard);
    Game& game = set.game ? *set.game : _state->plain;
    game.OnLoad();
    if (set.graphics) {
        Window::Open("Test", set.width, set.height, true);
        Renderer::Start();
    }
    // The layers are set after `OnLoad` and before `OnLaunch`, so launch code finds them in place.
    SetLayers(game);
    game.OnLaunch();
}

TestEngine::~TestEngine() {
    World::Get().Reset();
    if (_state->options.graphics) {
        Renderer::Stop();
        Window::Close();
    }
    EngineLog::SetSink(_state->previousSink);
    Time::_manual = false;
    if (!_state->temporaryFolder.empty()) {
        // With an error code, a failed removal is reported instead of thrown; an exception leaving
        // a destructor would end the process.
        std::error_code error;
        std::filesystem::remove_all(_state->temporaryFolder, error);
    }
}

void TestEngine::StepUneven(float seconds) {
    // The clocks move first so that the frame sees the new time.
    Application::AdvanceManualClocks(seconds);
    World::Get().Frame(seconds);
}

void TestEngine::Step(int frames) {
    for (int i = 0; i < frames; ++i) StepUneven(FrameSeconds);
}

// Rounds to whole frames: 0.1 s makes 6.
void TestEngine::StepSeconds(float seconds) { Step(int(std::lround(seconds / FrameSeconds))); }

bool TestEngine::StepUntil(const std::function<bool()>& condition, float seconds) {
    // Checks before stepping, so a condition that already holds costs no frame. 30 seconds allow
    // 1800 frames, and the outcome of the last is checked after the loop.
    for (int i = 0; i < int(seconds / FrameSeconds); ++i) {
        if (condition()) return true;
        Step();
    }
    return condition();
}

void TestEngine::Touch(Vec2 world, TouchPhase phase, int finger) {
    const Camera* const camera = Camera::Main();
    // Without a main camera the position is taken as screen coordinates.
    InputSystem::FeedTouch(finger, camera ? camera->WorldToScreen(world) : world, phase);
}

void TestEngine::Tap(Vec2 world) {
    Touch(world, TouchPhase::Began);
    // Five frames here and one after the finger lifts make the six of `TapSeconds`.
    StepSeconds(TapSeconds - FrameSeconds);
    Touch(world, TouchPhase::Ended);
    Step();
}

void TestEngine::PressBack() {
    InputSystem::FeedBack();
    Step();
}

void TestEngine::Pause(bool paused) { World::Get().SetPaused(paused); }
void TestEngine::SetUtc(int64_t milliseconds) { Time::_manualUtc = milliseconds; }
void TestEngine::SetZone(int offsetMinutes) { Time::_manualZone = offsetMinutes; }
bool TestEngine::Screenshot(const std::string& path) { return Renderer::Screenshot(path); }
const std::vector<float>& TestEngine::Heard() const { return _state->heard; }

bool TestEngine::SaveHeard(const std::string& wavPath) const {
    constexpr uint16_t FloatFormat = 3, Channels = 2, FrameBytes = Channels * sizeof(float);
    const auto bytes = uint32_t(Heard().size() * sizeof(float));
    std::string file = "RIFF";
    // Appends each number with the width of its type in the machine's byte order, so the argument
    // types shape the header; WAV expects little-endian.
    const auto add = [&](auto... numbers) {
        (file.append(reinterpret_cast<const char*>(&numbers), sizeof numbers), ...);
    };
    // RIFF counts what follows its own size: 36 bytes of header and the samples. One second at 48
    // kHz has 96,000 floats, so 384,000 bytes and a size of 384,036.
    add(36 + bytes);
    file += "WAVEfmt ";
    add(uint32_t(16), FloatFormat, Channels, AudioMixer::Rate, AudioMixer::Rate * FrameBytes, FrameBytes, uint16_t(32));
    file += "data";
    add(bytes);
    return Files::Write(wavPath, file.append(reinterpret_cast<const char*>(Heard().data()), bytes));
}

std::vector<std::string>& TestEngine::Log() { return _state->log; }
