#pragma once

#include <stdexcept>
#include <string>
#include <typeindex>

#include "app/scopes/Task.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

/// How long a service lives. The values are stored and compared.
NAMED_ENUM(ServiceScopeEnum,
    None = 0,
    ApplicationScope = 1,
    MainSceneScope = 2,     // the home scene
    GamePlayScope = 3,      // one visit to a level, retries included
    LevelSessionScope = 4,  // one attempt at a level
    GeneralDataScope = 5,   // the device-wide database
    UserDataScope = 6,      // one player's database
);

/// What every registered service offers. Its memory lasts to the end of the frame in which its scope was destroyed: a
/// routine or callback of it may still be on the stack.
class IService {
public:
    virtual ~IService() = default;
    virtual void Destroy() = 0;
};

/// A registry of services with a root object for the scope's own scene objects and a runner for its tasks.
class BaseServiceScope {
public:
    explicit BaseServiceScope(const std::string& name);
    virtual ~BaseServiceScope();
    BaseServiceScope(const BaseServiceScope&) = delete;

    SceneObject* ScopeObject() const { return _scopeObject.Get(); }
    ::TaskRunner& TaskRunner() { return _taskRunner; }
    int ScopeId() const { return _scopeId; }

    /// One service per type; a second one is refused with an exception and the first stays.
    template <class T> T* RegisterService(std::shared_ptr<T> service) {
        Add(typeid(T), service, service.get());
        return service.get();
    }
    /// Registers a component; its scene object keeps ownership.
    template <class T> T* RegisterService(T* component) {
        Add(typeid(T), std::shared_ptr<IService>(std::shared_ptr<void>(), component), component);
        return component;
    }
    template <class T> T* GetService() const { return static_cast<T*>(Get(typeid(T))); }
    template <class T> void DeregisterService() { Remove(typeid(T)); }

    /// Creates it under the scope's root object, so that it is destroyed with the scope.
    SceneObject* CreateSceneObject(std::string name);
    std::shared_ptr<Task> CreateTask(RoutineSource routine, bool autoStart = true,
                                     std::function<void()> onCompleted = {}, std::function<void()> onKill = {});

    /// Callbacks run in registration order, before anything is torn down. Returns an id for unregistering.
    int RegisterOnDestroy(std::function<void()> callback);
    void DeregisterOnDestroy(int registration);
    void OnDestroy();

    virtual void DestroyScope();

private:
    struct Entry {
        std::type_index type;
        std::shared_ptr<IService> service;
        void* pointer;
    };
    void Add(std::type_index type, std::shared_ptr<IService> service, void* pointer);
    void* Get(std::type_index type) const;
    void Remove(std::type_index type);

    Ref<SceneObject> _scopeObject;
    ::TaskRunner _taskRunner;
    int _scopeId;
    int _lastRegistration = 0;
    std::vector<std::pair<int, std::function<void()>>> _onDestroy;
    std::vector<Entry> _services;  // in the order of registration
};

class ServiceScope final : public BaseServiceScope {
public:
    explicit ServiceScope(ServiceScopeEnum kind) : BaseServiceScope(EnumName(kind)), ScopeEnum(kind) {}
    const ServiceScopeEnum ScopeEnum;
};

/// Holds the live scopes, one slot for each kind.
class ScopeManager {
public:
    static constexpr int ScopeIdNotExist = -1, ScopeIdNone = -2;

    static void CreateScope(ServiceScopeEnum kind);
    /// In order: raises the event, runs the destroy callbacks, empties the slot, kills the tasks, destroys the services
    /// and then the objects.
    static void DestroyScope(ServiceScopeEnum kind);
    static bool IsScopeActive(ServiceScopeEnum kind) { return GetScope(kind) != nullptr; }
    static bool IsLevelSessionExists() { return IsScopeActive(ServiceScopeEnum::LevelSessionScope); }
    static int GetScopeId(ServiceScopeEnum kind);
    /// In the order of their values.
    static std::vector<ServiceScopeEnum> GetActiveScopeEnums();

    static ServiceScope* GetScope(ServiceScopeEnum kind);
    static ServiceScope* ApplicationScope() { return GetScope(ServiceScopeEnum::ApplicationScope); }
    static ServiceScope* MainSceneScope() { return GetScope(ServiceScopeEnum::MainSceneScope); }
    static ServiceScope* GamePlayScope() { return GetScope(ServiceScopeEnum::GamePlayScope); }
    static ServiceScope* LevelSessionScope() { return GetScope(ServiceScopeEnum::LevelSessionScope); }
    static ServiceScope* GeneralDataScope() { return GetScope(ServiceScopeEnum::GeneralDataScope); }
    static ServiceScope* UserDataScope() { return GetScope(ServiceScopeEnum::UserDataScope); }

    static Event<ServiceScopeEnum>& OnScopeCreated();
    static Event<ServiceScopeEnum>& OnScopeDestroyed();

    /// Set once the application has begun to quit; services skip work then.
    static bool IsApplicationQuit;
    static void OnQuit();

    /// Changes whenever any registry changes, which invalidates the pointers cached by `Instance`.
    static inline uint32_t RegistryVersion = 1;
};

/// Thrown by `Instance` when the scope, or a component service, does not exist. Ends the hook or callback it happened
/// in.
class NoSuchService : public std::logic_error {
public:
    using std::logic_error::logic_error;
};

/// Base of a service with a fixed scope:
///
///     class LevelMoveService final : public LevelSessionScoped<LevelMoveService> { ... };
///     LevelMoveService::Instance().TriggerMove();
///     if (auto* moves = LevelMoveService::Find()) moves->...;      // where the scope may be gone
///
/// A plain service is created and registered on first use. A component registers itself in its `OnCreate` with
/// `RegisterSelf` and is only looked up.
template <class T, ServiceScopeEnum Kind> class Scoped : public IService {
public:
    static T& Instance() {
        if (T* found = Find()) return *found;
        ServiceScope* const scope = ScopeManager::GetScope(Kind);
        if constexpr (!std::is_base_of_v<Component, T> && !std::is_abstract_v<T>) {
            if (scope) return *scope->RegisterService(std::make_shared<T>());
        }
        throw NoSuchService(std::string(scope ? "service not registered in " : "no service without ") + EnumName(Kind));
    }

    /// Returns null if the scope or the service doesn't exist; never creates one.
    static T* Find() {
        if (_foundAt != ScopeManager::RegistryVersion) {
            const ServiceScope* const scope = ScopeManager::GetScope(Kind);
            _found = scope ? scope->GetService<T>() : nullptr;
            _foundAt = ScopeManager::RegistryVersion;
        }
        return _found;
    }

    static ServiceScope* Scope() { return ScopeManager::GetScope(Kind); }

    void Destroy() override {}

protected:
    /// For components, and for subclasses that stand in for `T`.
    void RegisterSelf() { Scope()->RegisterService(static_cast<T*>(this)); }

private:
    static inline T* _found = nullptr;
    static inline uint32_t _foundAt = 0;
};

template <class T> using ApplicationScoped = Scoped<T, ServiceScopeEnum::ApplicationScope>;
template <class T> using MainSceneScoped = Scoped<T, ServiceScopeEnum::MainSceneScope>;
template <class T> using GamePlayScoped = Scoped<T, ServiceScopeEnum::GamePlayScope>;
template <class T> using LevelSessionScoped = Scoped<T, ServiceScopeEnum::LevelSessionScope>;
template <class T> using GeneralDataScoped = Scoped<T, ServiceScopeEnum::GeneralDataScope>;
template <class T> using UserDataScoped = Scoped<T, ServiceScopeEnum::UserDataScope>;
