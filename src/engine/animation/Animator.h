#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Asset.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// Names of states and parameters, compared as numbers. Make one from a text once and keep it.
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
    /// What is wrong with it on any object.
    const std::vector<std::string>& Faults() const;
    struct Content;
    std::unique_ptr<Content> content;
};

/// What is wrong with a file on this object alone: tracks and events without a target. For the checking step.
std::vector<std::string> CheckAnimator(const AnimatorFile& file, const SceneObject& root);

/// Plays an animator file on its object. While enabled it writes its properties every frame and wins over code and
/// tweens.
class Animator : public Component {
public:
    static void Describe(Description<Animator>& d);

    struct StateInfo {
        StateId state;
        float normalizedTime = 0;  // counts on past 1 when looping; others stay at 1
        bool Is(StateId id) const { return state == id; }
    };

    // Requests take effect in the next evaluation; on an inactive object or a disabled animator once it runs again.
    /// Keeps running if already in that state. Layer -1 is the first that has it.
    void Play(StateId state, int layer = -1);
    /// 0 restarts, 1 is the end pose.
    void PlayAt(StateId state, float normalizedTime, int layer = -1);
    /// From the pose it finds. Share and offset count in lengths of the new state.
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
    /// Seconds; 0 when there is no such clip.
    float ClipLength(StateId clip) const;
    /// Not below 0.
    void SetSpeed(float speed) { _speed = speed; }
    float Speed() const { return _speed; }

    /// Evaluates at once; 0 shows the pose in this frame.
    void Advance(float seconds);

    /// May itself play the next state.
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
