#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Application.h"
#include "engine/input/Input.h"

/// Runs the engine inside a test: no window, graphics or sound device, frames of exactly 1/60 s, and clocks, zone,
/// random seed, screen and files of its own. Sizes of sprites and texts, clip lengths and events are the same as on
/// screen.
class TestEngine {
public:
    struct Options {
        /// With a graphics context (SDL's offscreen driver), for `Screenshot`.
        bool graphics = false;
        int width = 1080, height = 1920;
        uint32_t seed = 1;
        Game* game = nullptr;          // launched if set; otherwise only the default layers exist
        std::string persistentFolder;  // a fresh temporary one when empty, removed at the end
        std::string dataFolder;        // the built assets when empty
        /// Every frame mixes its 800 samples, for `Heard`.
        bool listening = false;
    };
    TestEngine();
    explicit TestEngine(Options options);
    ~TestEngine();

    void Step(int frames = 1);
    void StepSeconds(float seconds);
    /// Runs one frame of the given length.
    void StepUneven(float seconds);
    /// Steps until the condition is true. Returns false if `seconds` pass first.
    bool StepUntil(const std::function<bool()>& condition, float seconds = 30);

    /// Touches a world position through the main camera. Takes effect in the next frame. Finger 0 is the mouse.
    void Touch(Vec2 world, TouchPhase phase, int finger = 1);
    /// Rests for as long as a finger does.
    void Tap(Vec2 world);
    static constexpr float TapSeconds = 0.1f;
    void PressBack();
    void Pause(bool paused);

    void SetUtc(int64_t milliseconds);
    void SetZone(int offsetMinutes);

    /// Saves the rendered frame as a PNG.
    bool Screenshot(const std::string& path);

    /// In listening mode: all sound since the start, at 48 kHz, left and right in turn. What is played during a frame
    /// is mixed by the next one.
    const std::vector<float>& Heard() const;
    bool SaveHeard(const std::string& wavPath) const;

    /// Engine lines since the start (warnings, errors, exceptions), in order: "error: ...".
    std::vector<std::string>& Log();

private:
    struct State;
    std::unique_ptr<State> _state;
};
