#pragma once

#include "engine/animation/AnimatorFile.h"

/// The playback state of one animator.
class Animator::Playback {
public:
    Playback(Animator& animator, Asset<AnimatorFile> file);

    const AnimatorFile::Content& Content() const { return *_content; }
    bool IsFor(const Asset<AnimatorFile>& file) const { return _file == file; }
    bool IsBusy() const { return _isEvaluating || _isCalling; }

    struct Request {
        int state = -1;             // none
        bool keepsRunning = false;  // don't restart if already in that state
        float normalizedTime = 0;
        float blend = 0;  // seconds
    };
    void Ask(StateId state, int layer, Request request, float shareOfLength = 0);
    void Stop() { _isStopped = true; }
    void SetParameter(StateId id, double value);
    double GetParameter(StateId id) const;
    StateInfo Current(int layer) const;
    bool IsInTransition(int layer) const;

    /// With `isFrame`, a state that was just entered shows its first pose; `Advance` moves on from there.
    void Evaluate(float seconds, bool isFrame);
    /// Resets to the state before the first evaluation, but keeps pending requests.
    void Forget();
    void RememberPose();
    void Reset();
    /// Retries the targets that were missing.
    void FindTargetsAgain() { _hasTargets &= !_missesTargets; }

private:
    using File = AnimatorFile::Content;
    struct Layer {
        int state = -1;
        float time = 0;  // in this pass of the clip
        int passes = 0;
        size_t nextEvent = 0;
        bool isFresh = false;  // entered since the last frame
        float blend = 0, blendLength = 0;
        Request request;
        StateInfo shown;
    };
    struct Parameter {
        double value = 0;
        bool isFresh = false;  // set since the last evaluation
    };
    struct Remembered {
        size_t property;
        ValueList value;
    };
    struct Call {  // a clip event, or a state that was entered
        const File::Event* event;
        StateId state;
    };

    void FindTargets();
    void Move(size_t index, float seconds, bool isFrame);
    void Enter(size_t index, int state, float normalizedTime, float blend);
    const File::Transition* FindTransition(size_t index, bool atEnd);
    void Follow(size_t index, const File::Transition& transition);
    void PassEvents(Layer& layer, const File::Clip* clip);
    const File::Clip* ClipOf(size_t index) const;
    void Write(size_t index);
    void WriteProperty(size_t property, const void* value);
    void NotifyChanged();
    void RunCalls();

    Animator& _animator;
    Asset<AnimatorFile> _file;
    const File* _content;
    std::vector<Layer> _layers;
    std::vector<Parameter> _parameters;
    std::vector<AnimatedProperty::Target> _targets;                                   // by property
    std::vector<std::array<std::byte, AnimatedProperty::LargestPlain>> _blendStarts;  // by property
    std::vector<Remembered> _pose;
    std::vector<Component*> _changed;
    std::vector<Call> _calls;
    bool _hasTargets = false, _missesTargets = false;
    bool _isStopped = false, _isEvaluating = false, _isCalling = false;
};
