#include "engine/core/World.h"

#include "engine/audio/AudioMixer.h"
#include "engine/core/Application.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/platform/Files.h"

static FrameStep*& FirstStep() {
    static FrameStep* first = nullptr;
    return first;
}
static EngineReset*& FirstReset() {
    static EngineReset* first = nullptr;
    return first;
}

FrameStep::FrameStep(Phase phase, Function step) : phase(phase), step(step), next(FirstStep()) { FirstStep() = this; }
EngineReset::EngineReset(Function reset) : reset(reset), next(FirstReset()) { FirstReset() = this; }

World& World::Get() {
    static auto* world = new World();
    return *world;
}

void World::RunSteps(Phase phase) {
    for (const FrameStep* step = FirstStep(); step; step = step->next)
        if (step->phase == phase) Guarded("engine step", nullptr, step->step);
}

void World::Frame(double seconds) {
    Time::_delta = float(std::min(seconds, 0.1)) * Time::_scale;
    Time::_realDelta = float(seconds);
    Time::_game += Time::_delta;
    Time::_utc = Time::ReadUtc();
    ++Time::_frame;

    RunSteps(Phase::Platform);
    RunSteps(Phase::Inbox);
    RunStarts();
    RunUpdates(-1);
    RunSteps(Phase::InputUpdate);
    RunSteps(Phase::Tweens);
    RunUpdates(0);
    RunSteps(Phase::Update);
    RunUpdates(1);
    RunSteps(Phase::ManagerUpdate);
    RunSteps(Phase::Routines);
    RunSteps(Phase::Animators);
    RunLateUpdates();
    RunStarts();
    RunSteps(Phase::Particles);
    RunDestruction();
    RunSteps(Phase::Rendering);
    RunSteps(Phase::EndOfFrame);
}

void World::RunStarts() {
    for (size_t i = 0; i < _toStart.size(); ++i) {  // `OnStart` may create more components
        Component* const component = _toStart[i];
        if (!component->IsAlive() || !component->_running || component->_started) continue;
        component->_started = true;
        const ClassInfo& type = *component->_class;
        const auto add = [component](std::vector<Component*>& list) {
            const auto bySerial = [](const Component* a, const Component* b) { return a->_serial < b->_serial; };
            list.insert(std::upper_bound(list.begin(), list.end(), component, bySerial), component);
        };
        if (type.hasUpdate) {
            auto slot = std::find_if(_updates.begin(), _updates.end(),
                                     [&](auto& entry) { return entry.first == type.updateOrder; });
            if (slot == _updates.end()) slot = _updates.insert(_updates.end(), {type.updateOrder, {}});
            add(slot->second);
        }
        if (type.hasLateUpdate) add(_lateUpdates);
        Guarded("OnStart", component, [&] { component->OnStart(); });
    }
    _toStart.clear();
}

static void RunEach(const std::vector<Component*>& list, const char* hook, void (Component::*call)()) {
    for (Component* const component : list)
        if (component->IsActiveAndEnabled()) Guarded(hook, component, [&] { (component->*call)(); });
}

void World::RunUpdates(int order) {
    for (const auto& [classOrder, components] : _updates)
        if (classOrder == order) RunEach(components, "Update", &Component::Update);
}

void World::RunLateUpdates() { RunEach(_lateUpdates, "LateUpdate", &Component::LateUpdate); }

// ---- creation ----

SceneObject* World::NewObject(std::string name, SceneObject* parent, bool isTemplate) {
    auto* const object = new SceneObject();
    ++_objectCount;
    object->_name = std::move(name);
    object->_isTemplate = isTemplate;
    if (isTemplate) {
        object->_parent = parent;
        if (parent) parent->_children.push_back(object);
    } else {
        Attach(object, parent);
        object->_activeInHierarchy = !parent || parent->_activeInHierarchy;
        if (parent && !parent->IsAlive()) {  // created under a destroyed parent, so it is destroyed too
            object->Expire();
            ++parent->_doomedChildren;
        }
    }
    return object;
}

void World::Attach(SceneObject* object, SceneObject* parent) {
    object->_parent = parent;
    (parent ? parent->_children : _roots).push_back(object);
    object->MarkMoved();
}

void World::Detach(SceneObject* object) {
    auto& siblings = object->_parent ? object->_parent->_children : _roots;
    siblings.erase(std::find(siblings.begin(), siblings.end(), object));
    object->_parent = nullptr;
}

Component* World::NewComponent(SceneObject* object, ClassInfo& type) {
    type.Build();
    Component* const component = type.create();
    ++_componentCount;
    component->_object = object;
    component->_class = &type;
    component->_serial = ++_serial;
    object->_components.push_back(component);
    if (!object->IsAlive()) component->Expire();
    return component;
}

// ---- hooks that follow the active flags ----

void World::SetActiveInHierarchy(SceneObject* object, bool active) {
    object->_activeInHierarchy = active;
    for (SceneObject* child : object->_children) SetActiveInHierarchy(child, active && child->_active);
}

void World::CollectComponents(SceneObject* object, std::vector<Component*>& out) const {
    out.insert(out.end(), object->_components.begin(), object->_components.end());
    for (SceneObject* child : object->_children) CollectComponents(child, out);
}

void World::Refresh(SceneObject* object) {
    if (object->_isTemplate) return;
    const bool active = object->_active && (!object->_parent || object->_parent->_activeInHierarchy);
    SetActiveInHierarchy(object, active);
    // Hooks may change the tree: the list is made first, and memory lasts to the end of the frame.
    static std::vector<Component*> components;  // one buffer, used like a stack by nested calls
    const size_t begin = components.size();
    CollectComponents(object, components);
    const size_t end = components.size();
    for (size_t i = begin; i < end; ++i) RefreshComponent(components[i]);
    components.resize(begin);
}

void World::RefreshComponent(Component* component) {
    if (!component->IsAlive() || component->_object->_isTemplate) return;
    const auto objectActive = [&] { return component->_object->_activeInHierarchy; };
    if (objectActive() && !component->_created) {
        component->_created = true;
        Guarded("OnCreate", component, [&] { component->OnCreate(); });
        if (!component->IsAlive()) return;
    }
    const bool running = objectActive() && component->_enabled;
    if (running && !component->_running) {
        component->_running = true;
        if (!component->_started) _toStart.push_back(component);
        Guarded("OnEnable", component, [&] { component->OnEnable(); });
    } else if (!running && component->_running) {
        component->_running = false;
        Guarded("OnDisable", component, [&] { component->OnDisable(); });
    }
    if (!objectActive() && component->_routines) component->_routines->KillWhereActiveIsNeeded();
}

// ---- destruction ----

void World::MarkDoomed(SceneObject* object) {
    object->Expire();
    for (Component* component : object->_components) {
        component->Expire();
        if (component->_routines) component->_routines->_frozen = true;
    }
    for (SceneObject* child : object->_children) MarkDoomed(child);
}

void World::Doom(SceneObject* object, bool now) {
    if (object->_isTemplate && !object->_parent)
        return EngineLog::Error("can't destroy the template " + object->_name + ": meant a copy of it?");
    if (object->IsAlive()) {
        if (object->_parent) ++object->_parent->_doomedChildren;
        MarkDoomed(object);
        _doomedObjects.push_back(object);
    }
    if (now) EndHooksBelow(object);
}

void World::Doom(Component* component, bool now) {
    if (component->IsAlive()) {
        component->Expire();
        if (component->_routines) component->_routines->_frozen = true;
        _doomedComponents.push_back(component);
    }
    if (now) EndComponent(component);
}

void World::DoomLater(Ref<SceneObject> object, Ref<Component> component, float delay) {
    _delayed.push_back({object, component, Time::Game() + delay});
}

void World::EndComponent(Component* component) {
    if (component->_ended) return;
    component->_ended = true;
    if (component->_running) {
        component->_running = false;
        Guarded("OnDisable", component, [&] { component->OnDisable(); });
    }
    if (component->_created) Guarded("OnDestroy", component, [&] { component->OnDestroy(); });
    if (component->_routines) component->_routines->KillAll();
}

void World::EndHooksBelow(SceneObject* object) {
    // Loops by index, since a hook may still add components.
    for (size_t i = 0; i < object->_components.size(); ++i) EndComponent(object->_components[i]);
    for (size_t i = 0; i < object->_children.size(); ++i) EndHooksBelow(object->_children[i]);
}

void World::RunDestruction() {
    for (size_t i = 0; i < _delayed.size(); ++i) {
        const Delayed entry = _delayed[i];
        if (Time::Game() < entry.time) continue;
        _delayed[i].time = -1;
        if (entry.object) Doom(entry.object.Get(), false);
        if (entry.component) Doom(entry.component.Get(), false);
    }
    std::erase_if(_delayed, [](const Delayed& entry) { return entry.time < 0; });

    std::vector<SceneObject*> objects;
    std::vector<Component*> components;
    do {  // hooks and kill callbacks may destroy more objects
        while (!_doomedObjects.empty() || !_doomedComponents.empty()) {
            for (Component* component : std::exchange(_doomedComponents, {})) {
                EndComponent(component);
                components.push_back(component);
            }
            for (SceneObject* object : std::exchange(_doomedObjects, {})) {
                EndHooksBelow(object);
                objects.push_back(object);
            }
        }
        RunSteps(Phase::Destruction);
    } while (!_doomedObjects.empty() || !_doomedComponents.empty());
    Application::ReleaseRetired();

    if (!objects.empty() || !components.empty()) {
        const auto dead = [](const Component* component) { return !component->IsAlive(); };
        std::erase_if(_toStart, dead);
        for (auto& [order, list] : _updates) std::erase_if(list, dead);
        std::erase_if(_lateUpdates, dead);
    }

    // A component of a destroyed object is freed with that object.
    std::erase_if(components, [](const Component* component) { return !component->_object->IsAlive(); });
    std::erase_if(objects, [](const SceneObject* object) { return object->_parent && !object->_parent->IsAlive(); });
    for (Component* component : components) {
        std::erase(component->_object->_components, component);
        Delete(component);
    }
    for (SceneObject* object : objects) {
        if (object->_parent) --object->_parent->_doomedChildren;
        Detach(object);
        Delete(object);
    }
}

void World::Delete(Component* component) {
    --_componentCount;
    delete component;
}

void World::Delete(SceneObject* object) {
    for (Component* component : object->_components) Delete(component);
    for (SceneObject* child : object->_children) Delete(child);
    --_objectCount;
    delete object;
}

void World::DeleteTemplate(SceneObject* object) { Delete(object); }

// ---- pause and end ----

void World::SetPaused(bool paused) {
    if (paused == _paused) return;
    _paused = paused;
    Time::_utc = Time::ReadUtc();  // hours may have passed since the last frame
    std::vector<Component*> all;
    for (SceneObject* root : _roots) CollectComponents(root, all);
    for (Component* component : all)
        if (component->IsAlive() && component->_created)
            Guarded("OnPause", component, [&] { component->OnPause(paused); });
    AudioMixer::SetPaused(paused);
    if (paused) Preferences::Save();  // the system may kill a paused game without notice
}

void World::Shutdown() {
    _isQuitting = true;
    std::vector<Component*> all;
    for (SceneObject* root : _roots) CollectComponents(root, all);
    for (Component* component : all)
        if (component->IsAlive() && component->_created) Guarded("OnQuit", component, [&] { component->OnQuit(); });
    do {
        const auto roots = _roots;
        for (SceneObject* root : roots)
            if (root->IsAlive()) Doom(root, false);
        RunDestruction();
    } while (!_roots.empty());
}

void World::Reset() {
    Shutdown();
    for (const EngineReset* part = FirstReset(); part; part = part->next) part->reset();
    RunDestruction();
    _delayed.clear();
    _updates.clear();
    _serial = 0;
    _paused = _isQuitting = false;
}
