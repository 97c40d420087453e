#include "app/scopes/ServiceScope.h"

#include "app/AppHost.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "app/text/TypeName.h"
#include "engine/core/World.h"

static int NextScopeId = 0;
static std::array<std::unique_ptr<ServiceScope>, 7> Slots;

bool ScopeManager::IsApplicationQuit = false;

/// Runs one step of a teardown; what it throws is logged and reported, and the teardown goes on.
template <class F> static void Contained(LogTag tag, const std::string& name, F&& step) {
    try {
        step();
    } catch (const std::exception& e) {
        LogManager::LogError(tag, "Exception occured on " + name + " destroy! Exception: " + e.what());
        if (AppHost* const host = AppHost::Find()) host->ReportError(e.what());
    }
}

// ---- scope ----

BaseServiceScope::BaseServiceScope(const std::string& name)
    : _scopeObject(CreateObject(name)), _scopeId(NextScopeId++) {}

BaseServiceScope::~BaseServiceScope() = default;

void BaseServiceScope::Add(std::type_index type, std::shared_ptr<IService> service, void* pointer) {
    if (Get(type)) throw std::logic_error("service registered twice: " + TypeName(type));
    _services.push_back({type, std::move(service), pointer});
    ++ScopeManager::RegistryVersion;
}

void* BaseServiceScope::Get(std::type_index type) const {
    for (const Entry& entry : _services)
        if (entry.type == type) return entry.pointer;
    return nullptr;
}

void BaseServiceScope::Remove(std::type_index type) {
    const auto found =
        std::find_if(_services.begin(), _services.end(), [&](const Entry& entry) { return entry.type == type; });
    if (found == _services.end()) return;
    const std::shared_ptr<IService> service = found->service;
    _services.erase(found);
    ++ScopeManager::RegistryVersion;
    service->Destroy();
    Application::Retire(service);
}

SceneObject* BaseServiceScope::CreateSceneObject(std::string name) {
    return CreateObject(std::move(name), _scopeObject.Get());
}

std::shared_ptr<Task> BaseServiceScope::CreateTask(RoutineSource routine, bool autoStart,
                                                   std::function<void()> onCompleted, std::function<void()> onKill) {
    return Task::Create(std::move(routine), *this, autoStart, std::move(onCompleted), std::move(onKill));
}

std::shared_ptr<Task> Task::Create(RoutineSource routine, BaseServiceScope& scope, bool autoStart,
                                   std::function<void()> onCompleted, std::function<void()> onKill) {
    auto task = std::make_shared<Task>(
        scope.TaskRunner().PrepareRoutine(std::move(routine), {std::move(onCompleted), std::move(onKill)}));
    if (autoStart) task->Start();
    return task;
}

int BaseServiceScope::RegisterOnDestroy(std::function<void()> callback) {
    _onDestroy.emplace_back(++_lastRegistration, std::move(callback));
    return _lastRegistration;
}
void BaseServiceScope::DeregisterOnDestroy(int registration) {
    std::erase_if(_onDestroy, [&](const auto& entry) { return entry.first == registration; });
}
void BaseServiceScope::OnDestroy() {
    for (size_t i = 0; i < _onDestroy.size(); ++i) {  // a callback may register another
        const auto callback = _onDestroy[i].second;
        Contained(LogTag::Scope, _scopeObject ? _scopeObject->Name() : "scope", callback);
    }
}

void BaseServiceScope::DestroyScope() {
    _taskRunner.KillAll();
    for (size_t i = 0; i < _services.size(); ++i) {
        const std::shared_ptr<IService> service = _services[i].service;
        Contained(LogTag::Service, TypeName(_services[i].type), [&] { service->Destroy(); });
    }
    if (ScopeManager::IsApplicationQuit)
        DestroyNow(_scopeObject.Get());
    else
        ::Destroy(_scopeObject.Get());
}

// ---- manager ----

Event<ServiceScopeEnum>& ScopeManager::OnScopeCreated() {
    static auto* event = new Event<ServiceScopeEnum>();
    return *event;
}
Event<ServiceScopeEnum>& ScopeManager::OnScopeDestroyed() {
    static auto* event = new Event<ServiceScopeEnum>();
    return *event;
}

ServiceScope* ScopeManager::GetScope(ServiceScopeEnum kind) {
    const size_t index = size_t(kind);
    return index < Slots.size() ? Slots[index].get() : nullptr;
}

void ScopeManager::CreateScope(ServiceScopeEnum kind) {
    if (kind == ServiceScopeEnum::None) return;
    assert(!GetScope(kind) && "whoever creates a scope destroys its predecessor first");
    if (GetScope(kind)) DestroyScope(kind);
    LogManager::LogInfo(LogTag::Service, "--- " + EnumName(kind) + " created! ---");
    Slots[size_t(kind)] = std::make_unique<ServiceScope>(kind);
    ++RegistryVersion;
    OnScopeCreated().Raise(kind);
}

void ScopeManager::DestroyScope(ServiceScopeEnum kind) {
    if (ServiceScope* scope = GetScope(kind)) {
        OnScopeDestroyed().Raise(kind);  // listeners can still access the scope
        scope->OnDestroy();
        const std::shared_ptr<ServiceScope> gone = std::move(Slots[size_t(kind)]);
        ++RegistryVersion;
        gone->DestroyScope();
        Application::Retire(gone);  // keeps its services alive, since one of them may be the caller
    }
    LogManager::LogInfo(LogTag::Service, "--- " + EnumName(kind) + " destroyed! ---");
}

int ScopeManager::GetScopeId(ServiceScopeEnum kind) {
    if (kind == ServiceScopeEnum::None) return ScopeIdNone;
    const ServiceScope* const scope = GetScope(kind);
    return scope ? scope->ScopeId() : ScopeIdNotExist;
}

std::vector<ServiceScopeEnum> ScopeManager::GetActiveScopeEnums() {
    std::vector<ServiceScopeEnum> kinds;
    for (const auto& slot : Slots)
        if (slot) kinds.push_back(slot->ScopeEnum);
    return kinds;
}

void ScopeManager::OnQuit() {
    IsApplicationQuit = true;
    if (SceneManager* scenes = SceneManager::Find()) scenes->DestroyActiveScene();
    DestroyScope(ServiceScopeEnum::UserDataScope);
    DestroyScope(ServiceScopeEnum::GeneralDataScope);
    DestroyScope(ServiceScopeEnum::ApplicationScope);
}

// Resets the scopes for the next engine in a test run. Scene objects, including component services, are already gone.
static const EngineReset forgetScopes([] {
    for (auto slot = Slots.rbegin(); slot != Slots.rend(); ++slot) {
        const std::shared_ptr<ServiceScope> gone = std::move(*slot);
        ++ScopeManager::RegistryVersion;
    }
    ScopeManager::OnScopeCreated().Clear();
    ScopeManager::OnScopeDestroyed().Clear();
    ScopeManager::IsApplicationQuit = false;
    NextScopeId = 0;
});
