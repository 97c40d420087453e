#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// The name of a state or parameter, compared as a number. Create it from a string once and keep it.
class StateId {
public:
    constexpr StateId() = default;
    constexpr StateId(std::string_view name) {
        for (char c : name) _hash = (_hash ^ uint8_t(c)) * 1099511628211ull;
    }
    constexpr StateId(const char* name) : StateId(std::string_view(name)) {}
    StateId(const std::string& name) : StateId(std::string_view(name)) {}
    constexpr bool operator==(const StateId&) const = default;
    constexpr uint64_t Hash() const { return _hash; }

private:
    uint64_t _hash = 14695981039346656037ull;
};

/// Clips, layers with states, transitions and parameters; a file under "Animations/", shared by all animators that name
/// it. assets/Animations/README.md describes the format.
class AnimatorFile : public AssetObject {
public:
    AnimatorFile();
    ~AnimatorFile() override;
    /// Returns the errors that don't depend on the animated object.
    const std::vector<std::string>& Faults() const;
    struct Content;
    std::unique_ptr<Content> content;
};

/// Returns the tracks and events that have no target on this object. Used by the asset check.
std::vector<std::string> CheckAnimator(const AnimatorFile& file, const SceneObject& root);

/// Plays an animator file on its object. While enabled it writes its properties every frame and wins over code and
/// tweens.
class Animator : public Component {
public:
    static void Describe(Description<Animator>& d);

    struct StateInfo {
        StateId state;
        float normalizedTime = 0;  // exceeds 1 when looping; otherwise stops at 1
        bool Is(StateId id) const { return state == id; }
    };

    // Requests take effect in the next evaluation, or once an inactive or disabled animator runs again. Does not
    // restart a state that is already playing. Layer -1 means the first layer that has the state.
    void Play(StateId state, int layer = -1);
    /// 0 restarts, 1 is the end pose.
    void PlayAt(StateId state, float normalizedTime, int layer = -1);
    /// Blends from the current pose. The blend time and the offset are fractions of the new state's length.
    void CrossFade(StateId state, float shareOfLength, int layer = -1, float timeOffset = 0);
    void CrossFadeSeconds(StateId state, float seconds, int layer = -1);
    /// Holds the pose until the next request; parameters have no effect until then.
    void Stop();

    void SetBool(StateId parameter, bool value);
    bool GetBool(StateId parameter) const;
    void SetInteger(StateId parameter, int value);
    void SetFloat(StateId parameter, float value);
    void SetTrigger(StateId parameter);
    void ResetTrigger(StateId parameter);

    /// Stale after a request until the next evaluation.
    StateInfo Current(int layer = 0) const;
    bool HasState(StateId state) const;
    const Asset<AnimatorFile>& File() const { return _file; }
    bool IsInTransition(int layer = 0) const;
    /// Returns seconds, or 0 if there is no such clip.
    float ClipLength(StateId clip) const;
    /// The speed must not be negative.
    void SetSpeed(float speed) { _speed = speed; }
    float Speed() const { return _speed; }

    /// Evaluates at once; 0 shows the pose in this frame.
    void Advance(float seconds);

    // ---- for objects that are reused ----
    /// Remembers the current values of everything that the clips can change.
    void RememberPose();
    /// Writes the remembered values back, and forgets states, requests and parameters.
    void Reset();

    /// A handler may play the next state.
    Event<StateId> OnStateEntered;

    void OnEnable() override;
    void OnDisable() override;

    Animator();
    ~Animator() override;

private:
    friend class AnimatorSystem;
    class Playback;
    Playback& Prepared() const;

    Asset<AnimatorFile> _file;
    float _speed = 1;
    mutable std::unique_ptr<Playback> _playback;  // made on first use
};
