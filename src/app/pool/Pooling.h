#pragma once

#include <deque>
#include <string>
#include <unordered_map>

#include "app/scopes/ServiceScope.h"
#include "engine/assets/Template.h"

class Animator;
class PoolingManager;

/// Implemented by components whose objects are pooled. To keep a pooled object across frames, hold it as `Remembered`,
/// since it may be recycled and reused.
class IPoolable {
public:
    virtual ~IPoolable() = default;

    IPoolable* Source = nullptr;  // on a copy: the template it was cloned from
    uint32_t InstanceId = 0;      // a fresh number at every spawn and recycle
    bool IsInPool = false;
    ::PoolingManager* PoolingManager = nullptr;

    virtual SceneObject* PooledObject() const = 0;
    /// Called after the object has been activated.
    virtual void OnSpawn() {}
    /// Called before recycling changes anything. Undo here what code has changed; the pool itself undoes what the clips
    /// of the copy's animators have changed, and the scale of its object.
    virtual void OnRecycle() {}

private:
    friend class PoolingManager;
    Vec2 _originalScale{1, 1};
    std::vector<Ref<Animator>> _animators;
};

/// Keeps idle copies of templates below one container and hands them out, the one idle longest first. Grows on demand.
class PoolingManager {
public:
    explicit PoolingManager(SceneObject* container);
    virtual ~PoolingManager() = default;

    void InitializePool(IPoolable& source, int initialCount);
    template <class T>
    void InitializeItemPool(const std::string& itemName, int initialItemCount, int initialParticleCount) {
        InitializeItemPool(itemName, initialItemCount, initialParticleCount,
                           [](SceneObject& root) -> IPoolable* { return root.GetComponent<T>(); });
    }
    template <class T> void InitializeTemplatePool(const std::string& path, int initialCount) {
        InitializeTemplatePool(path, initialCount,
                               [](SceneObject& root) -> IPoolable* { return root.GetComponent<T>(); });
    }

    IPoolable* Spawn(IPoolable& source);
    void Recycle(IPoolable& copy);
    void DestroyPool(IPoolable& source);
    void DestroyItemPool(const std::string& itemName);

    /// Idle copies of a template; for tests.
    int IdleCount(const IPoolable& source) const;

protected:
    /// Unlinks the templates, which outlive the scope, so that the next spawn looks up a manager again.
    void ForgetTemplates();

private:
    using Finder = IPoolable* (*)(SceneObject& root);
    void InitializeItemPool(const std::string& itemName, int initialItemCount, int initialParticleCount, Finder find);
    void InitializeTemplatePool(const std::string& path, int initialCount, Finder find);
    struct Pool {
        Ref<SceneObject> source;  // the template's object, which may be unloaded before its copies
        std::deque<Ref<IPoolable>> idle;
    };
    Pool& FindOrAddPool(IPoolable& source);
    IPoolable* InstantiateObject(IPoolable& source);

    std::unordered_map<IPoolable*, Pool> _poolDictionary;
    std::vector<Template<SceneObject>> _templates;  // kept loaded with their pools
    Ref<SceneObject> _pooledObjectContainer;
};

/// Pool operations on the poolable itself, routed to its manager.
class PoolingExtensions {
public:
    static void InitializePool(IPoolable& source, PoolingManager& manager, int initialCount);
    static IPoolable* Spawn(IPoolable& source, SceneObject* parent = nullptr);
    /// With a parent, the copy gets local position and rotation zero. Returns null if the template is empty.
    template <class T> static T* Spawn(const Template<T>& source, SceneObject* parent = nullptr) {
        T* const prototype = source.Get();
        return prototype ? dynamic_cast<T*>(Spawn(*prototype, parent)) : nullptr;
    }
    static void Recycle(IPoolable& copy);
    static void DestroyPool(IPoolable& source);
};

class ApplicationPoolingService final : public PoolingManager, public ApplicationScoped<ApplicationPoolingService> {
public:
    ApplicationPoolingService();
    /// Fills the pools of cubes, special items and their effects.
    void Initialize();
};

class MainScenePoolingService final : public PoolingManager, public MainSceneScoped<MainScenePoolingService> {
public:
    MainScenePoolingService();
    void InitializeSocialPagePools();
    void InitializeLeaderboardPagePools();
    void Destroy() override;
};

class GamePlayPoolingService final : public PoolingManager, public GamePlayScoped<GamePlayPoolingService> {
public:
    GamePlayPoolingService();
    void Initialize() {}
    /// Fills the pools for the items of the current level.
    void InitializeItemPools();
    void InitializeEventPools();
    void InitializeMarathonEventTemplates();
    void InitializeLightningDuelTemplates();
    void InitializeReflexPartyTemplates();
    void Destroy() override;
};
