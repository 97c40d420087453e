#pragma once

#include <cstdint>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// The frame, in order. Input is -1, the game manager +1 of `Description::UpdateOrder`.
enum class Phase : uint8_t {
    Platform,  // events of the system; clocks and touches; OnPause, OnQuit
    Inbox,     // posted work, in order of arrival
    Start,
    InputUpdate,
    Tweens,
    Update,
    ManagerUpdate,
    Routines,
    Animators,
    LateUpdate,
    Particles,    // after the second start pass: nothing is drawn before it has started
    Destruction,  // hooks of destroyed objects have run; their memory is still valid
    Rendering,
    EndOfFrame,
};

/// Engine-internal; game code has no use for it.
///
/// A subsystem adds its work to the frame with one line in its .cpp:
///     static const FrameStep stepTweens(Phase::Tweens, [] { TweenSystem::Get().Step(); });
/// and resets its state between two engines (tests start many) with
///     static const EngineReset resetTweens([] { TweenSystem::Get() = {}; });
struct FrameStep {
    using Function = void (*)();
    FrameStep(Phase phase, Function step);
    Phase phase;
    Function step;
    FrameStep* next;
};
struct EngineReset {
    using Function = void (*)();
    explicit EngineReset(Function reset);
    Function reset;
    EngineReset* next;
};

class World {
public:
    static World& Get();

    /// Runs one frame that lasts `seconds` of real time.
    void Frame(double seconds);
    void SetPaused(bool paused);
    /// Raises OnQuit, then destroys everything. The engine counts as quitting until `Reset` has finished.
    void Shutdown();
    bool IsQuitting() const { return _isQuitting; }
    /// Destroys what is left and clears every part of the engine.
    void Reset();

    /// In creation order, including those destroyed in this frame.
    const std::vector<SceneObject*>& Roots() const { return _roots; }
    int ObjectCount() const { return _objectCount; }
    int ComponentCount() const { return _componentCount; }

    // ---- for SceneObject, Component and templates ----
    SceneObject* NewObject(std::string name, SceneObject* parent, bool isTemplate);
    Component* NewComponent(SceneObject* object, ClassInfo& type);
    /// Brings the hooks of a subtree up to date with its active flags: OnCreate, OnEnable, OnDisable.
    void Refresh(SceneObject* object);
    void RefreshComponent(Component* component);
    void Doom(SceneObject* object, bool now);
    void Doom(Component* component, bool now);
    void DoomLater(Ref<SceneObject> object, Ref<Component> component, float delay);
    void Detach(SceneObject* object);
    void Attach(SceneObject* object, SceneObject* parent);
    void DeleteTemplate(SceneObject* object);

private:
    World() = default;
    void RunSteps(Phase phase);
    void RunStarts();
    void RunUpdates(int order);
    void RunLateUpdates();
    void RunDestruction();
    void SetActiveInHierarchy(SceneObject* object, bool active);
    void CollectComponents(SceneObject* object, std::vector<Component*>& out) const;
    void EndComponent(Component* component);
    void EndHooksBelow(SceneObject* object);
    void Delete(SceneObject* object);
    void Delete(Component* component);
    void MarkDoomed(SceneObject* object);

    struct Delayed {
        Ref<SceneObject> object;
        Ref<Component> component;
        double time;
    };
    std::vector<SceneObject*> _roots;
    std::vector<Component*> _toStart;
    std::vector<std::pair<int, std::vector<Component*>>> _updates;  // by order
    std::vector<Component*> _lateUpdates;
    std::vector<SceneObject*> _doomedObjects;
    std::vector<Component*> _doomedComponents;
    std::vector<Delayed> _delayed;
    uint32_t _serial = 0;
    int _objectCount = 0, _componentCount = 0;
    bool _paused = false, _isQuitting = false;
};

/// Counts the running routines; tests use it to find leaks.
int ActiveRoutineCount();

void ReportException(const char* hook, const Component* component);

/// Runs a hook or handler: an exception that leaves it is logged with its origin and ends that one call only.
template <class F> void Guarded(const char* hook, const Component* component, F&& call) {
    try {
        call();
    } catch (...) {
        ReportException(hook, component);
    }
}

/// Like the above for a callback, whose type name shows where it was written.
template <class... Args>
void Guarded(const std::function<void(Args...)>& function, std::type_identity_t<Args>... args) {
    try {
        function(args...);
    } catch (...) {
        detail::ReportHandlerException(function.target_type());
    }
}
