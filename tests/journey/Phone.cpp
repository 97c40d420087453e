#include "journey/Phone.h"

#include <SDL2/SDL.h>

#include <filesystem>
#include <fstream>

#include "app/ReadLog.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/touch/ButtonBase.h"
#include "engine/input/InputSystem.h"
#include "engine/platform/Window.h"
#include "engine/render/Camera.h"
#include "engine/util/Format.h"
#include "game/Buttons.h"
#include "game/StudioGame.h"
#include "server/InProcessServer.h"

static constexpr size_t ReportedNotes = 30, ReportedLogLines = 25;
static constexpr int64_t FirstLaunchHour = 9;

Phone::Phone(Options options)
    : _options(options),
      _saveFolder(std::filesystem::temp_directory_path() / "journey-XXXXXX"),
      _server(std::make_unique<InProcessServer>(options.seed)) {
    if (!mkdtemp(_saveFolder.data())) throw Failure("The save folder can't be created.");
}

Phone::~Phone() {
    _engine.reset();
    if (Window::IsOpen()) Window::Close();
    Files::Delete(_saveFolder);
}

void Phone::Close() {
    if (!_engine) return;
    CheckLogs();
    _closedAt = Time::ReadUtc();
    _engine.reset();
}

void Phone::Launch(int64_t secondsAway) {
    Close();
    const bool isFirst = _closedAt == 0;
    _game = std::make_unique<StudioGame>();
    if (isFirst) _game->PlayerLevel = _options.playerLevel;
    _engine = std::make_unique<TestEngine>(TestEngine::Options{.graphics = _options.graphics,
                                                               .width = _options.width,
                                                               .height = _options.height,
                                                               .seed = _options.seed + uint32_t(_closedAt / 1000),
                                                               .game = _game.get(),
                                                               .persistentFolder = _saveFolder});
    if (_options.hasTouchScreen && !Window::IsOpen() && !Window::Open("Journey", _options.width, _options.height, true))
        Fail("No window can be opened.");
    _engine->SetUtc((isFirst ? Time::ReadUtc() + FirstLaunchHour * StandIn::Hour * 1000 : _closedAt) +
                    secondsAway * 1000);
    _server->Attach();
    Note("starts the game");
    OnLaunch.Raise();
    WaitFor("the first scene", [] { return IsAtHome() || IsInLevel(); });
}

void Phone::Suspend(int64_t seconds) {
    CheckLogs();
    Note("puts the phone away");
    _engine->Pause(true);
    _engine->SetUtc(Time::ReadUtc() + seconds * 1000);
    _engine->Pause(false);
    Wait(2);
}

// ---- looking ----

static bool IsOpen(SceneManager::SceneEnum scene) {
    const SceneManager* const scenes = SceneManager::Find();
    return scenes && scenes->ActiveSceneEnum == scene && !scenes->SceneChangeInProgress();
}

bool Phone::IsAtHome() { return IsOpen(SceneManager::SceneEnum::MainScene); }
bool Phone::IsInLevel() { return IsOpen(SceneManager::SceneEnum::GamePlayScene); }
DialogBase* Phone::TopDialog() { return DialogService::Instance().CurrentDialog(); }
int64_t Phone::Now() { return Time::ReadUtc() / 1000; }

bool Phone::CanPress(const ButtonBase* button) {
    return button && button->Object()->IsActiveInHierarchy() && FindObstacle(*button).empty();
}

const ButtonBase* Phone::FindButton(std::string_view name) {
    const std::string ending = "/" + std::string(name);
    for (const ButtonBase* const button : AllButtons())
        if (ending.ends_with(button->Object()->Name()) && PathOf(button->Object()).ends_with(ending) &&
            CanPress(button))
            return button;
    return nullptr;
}

// ---- waiting ----

void Phone::Frame() {
    if (_options.hasTouchScreen) Window::PollEvents();
    RunFrame([this] { _engine->StepUneven(_options.frameSeconds); });
    OnFrameEnded.Raise();
}

void Phone::Wait(float seconds) {
    const double end = Time::Real() + seconds;
    do Frame();
    while (Time::Real() < end);
}

bool Phone::TryWaitFor(const Condition& condition, float seconds) {
    for (const double end = Time::Real() + seconds; !condition(); Frame())
        if (Time::Real() >= end) return false;
    return true;
}

void Phone::WaitFor(const std::string& what, const Condition& condition, float seconds) {
    if (!TryWaitFor(condition, seconds)) Fail("Waited in vain for " + what + ".");
}

// ---- touching ----

void Phone::Touch(Vec2 place, TouchPhase phase) {
    if (!_options.hasTouchScreen) return _engine->Touch(place, phase);
    const Vec2 pixels = Camera::Main()->WorldToScreen(place);
    SDL_Event event{};
    event.type = phase == TouchPhase::Began   ? SDL_FINGERDOWN
                 : phase == TouchPhase::Moved ? SDL_FINGERMOTION
                                              : SDL_FINGERUP;
    event.tfinger.x = pixels.x / float(_options.width);
    event.tfinger.y = 1 - pixels.y / float(_options.height);
    SDL_PushEvent(&event);
}

void Phone::TapAt(Vec2 place) {
    Touch(place, TouchPhase::Began);
    Wait(TestEngine::TapSeconds);
    Touch(place, TouchPhase::Ended);
    Frame();
}

bool Phone::TryTap(const ButtonBase* button) {
    if (!CanPress(button)) return false;
    Note("taps " + PathOf(button->Object()));
    TapAt(MiddleOf(*button));
    return true;
}

void Phone::Tap(std::string_view name) {
    WaitFor("the button " + std::string(name), [&] { return TryTap(name); });
}

void Phone::Drag(const std::vector<Vec2>& path) {
    constexpr int FramesPerLine = 5;
    Touch(path.front(), TouchPhase::Began);
    Frame();
    for (size_t line = 1; line < path.size(); ++line) {
        for (int frame = 1; frame <= FramesPerLine; ++frame) {
            Touch(path[line - 1] + (path[line] - path[line - 1]) * (float(frame) / FramesPerLine), TouchPhase::Moved);
            Frame();
        }
    }
    Wait(0.2f);
    Touch(path.back(), TouchPhase::Ended);
    Frame();
}

void Phone::Type(const std::string& text) {
    Note("types " + text);
    InputSystem::FeedText(text);
    Frame();
    InputSystem::FeedKey(InputSystem::Key::Return);
    Wait(0.1f);
}

// ---- reporting ----

void Phone::Note(const std::string& what) {
    _notes.push_back(Format("{0} s: {1}", int(Time::Real()), what));
    if (std::getenv("JOURNEY_TRACE")) std::puts(_notes.back().c_str());
    if (_notes.size() > ReportedNotes) _notes.pop_front();
}

void Phone::Fail(const std::string& why) const {
    std::string report = why + "\nThe player's last steps:\n";
    for (const std::string& note : _notes) report += "  " + note + "\n";
    report += "The buttons:\n";
    for (const ButtonBase* const button : AllButtons())
        if (CameraService::Instance().IsInBounds(MiddleOf(*button)))
            report += "  " + PathOf(button->Object()) + " " + FindObstacle(*button) + "\n";
    report += "The end of the log:\n";
    const std::vector<std::string> log = ReadLog();
    for (size_t i = log.size() - std::min(log.size(), ReportedLogLines); i < log.size(); ++i)
        report += "  " + log[i] + "\n";
    throw Failure(report);
}

void Phone::CheckLogs() const {
    if (!_engine->Log().empty()) Fail("The engine reports: " + _engine->Log().front());
    LogManager::Flush();
    for (const char* const name : {"tessar_archive.log", "tessar.log"}) {
        std::ifstream file(_saveFolder + "/logs/" + name);
        for (std::string line; std::getline(file, line);)
            if (line.find("| Error |") != std::string::npos) Fail("The log has an error: " + line);
    }
}
