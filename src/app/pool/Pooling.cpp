#include "app/pool/Pooling.h"

#include "app/log/LogManager.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "app/util/InstanceIdUtil.h"
#include "engine/animation/Animator.h"

// ---- one manager ----

PoolingManager::PoolingManager(SceneObject* container) : _pooledObjectContainer(container) {
    container->SetPosition(Vec3(100, 100, 0));  // far from everything visible
}

PoolingManager::Pool& PoolingManager::FindOrAddPool(IPoolable& source) {
    Pool& pool = _poolDictionary[&source];
    // A newly loaded template may have the address of one that was unloaded.
    if (!pool.source) pool = {source.PooledObject(), {}};
    return pool;
}

IPoolable* PoolingManager::InstantiateObject(IPoolable& source) {
    SceneObject* const object = Instantiate(source.PooledObject(), _pooledObjectContainer.Get());
    object->SetName(source.PooledObject()->Name() + "(Pooled)");
    object->SetActive(false);
    auto* const copy = object->GetComponent<IPoolable>();
    copy->Source = &source;
    copy->PoolingManager = this;
    copy->_originalScale = object->LocalScale();
    for (Animator* const animator : object->GetComponentsBelow<Animator>(Inactive::Include)) {
        animator->RememberPose();
        copy->_animators.emplace_back(animator);
    }
    return copy;
}

void PoolingManager::InitializePool(IPoolable& source, int initialCount) {
    if (const auto found = _poolDictionary.find(&source); found != _poolDictionary.end() && found->second.source) {
        LogManager::LogError(LogTag::Pooling, "Pool of " + source.PooledObject()->Name() + " already initialized!");
        return;
    }
    Pool& pool = FindOrAddPool(source);
    for (int i = 0; i < initialCount; ++i) pool.idle.emplace_back(InstantiateObject(source));
}

void PoolingManager::InitializeItemPool(const std::string& itemName, int initialItemCount, int initialParticleCount,
                                        Finder find) {
    const Asset<ItemResourcesObject>& resources = ResourcesService::Instance().LoadItemType(itemName);
    IPoolable* const item = resources && resources->ItemTemplate ? find(*resources->ItemTemplate.Get()) : nullptr;
    if (!item) return LogManager::LogWarning(LogTag::Pooling, "Nothing to pool for " + itemName);
    PoolingExtensions::InitializePool(*item, *this, initialItemCount);
    if (initialParticleCount < 1) return;
    for (const Template<ParticleController>& particle : resources->Particles)
        if (ParticleController* source = particle.Get())
            PoolingExtensions::InitializePool(*source, *this, initialParticleCount);
}

void PoolingManager::InitializeTemplatePool(const std::string& path, int initialCount, Finder find) {
    Template<SceneObject> source = ResourcesService::Instance().GetTemplate<SceneObject>(path);
    IPoolable* const poolable = source ? find(*source.Get()) : nullptr;
    if (!poolable) return LogManager::LogWarning(LogTag::Pooling, "Nothing to pool at " + path);
    _templates.push_back(std::move(source));
    PoolingExtensions::InitializePool(*poolable, *this, initialCount);
}

IPoolable* PoolingManager::Spawn(IPoolable& source) {
    Pool& pool = FindOrAddPool(source);
    IPoolable* copy = nullptr;
    while (!copy && !pool.idle.empty()) {
        copy = pool.idle.front().Get();
        pool.idle.pop_front();
    }
    if (!copy) copy = InstantiateObject(source);
    copy->PooledObject()->SetActive(true);
    copy->InstanceId = InstanceIdUtil::NextInstanceId();
    copy->IsInPool = false;
    copy->OnSpawn();
    return copy;
}

void PoolingManager::Recycle(IPoolable& copy) {
    SceneObject* const object = copy.PooledObject();
    if (copy.IsInPool) {
        LogManager::LogWarning(LogTag::Pooling,
                               "Can't recycle object with name " + object->Name() + ". It is already in pool.");
        return;
    }
    copy.OnRecycle();
    copy.InstanceId = InstanceIdUtil::NextInstanceId();
    copy.IsInPool = true;
    object->SetParent(_pooledObjectContainer.Get(), Keep::Nothing);
    object->SetActive(false);
    object->SetLocalScale(copy._originalScale);
    for (const Ref<Animator>& animator : copy._animators)
        if (animator) animator->Reset();
    _poolDictionary[copy.Source].idle.emplace_back(&copy);
}

void PoolingManager::DestroyPool(IPoolable& source) {
    const auto found = _poolDictionary.find(&source);
    if (found == _poolDictionary.end()) {
        LogManager::LogError(LogTag::Pooling, "Pool of " + source.PooledObject()->Name() +
                                                  " couldn't be destroyed because it was not initialized!");
        return;
    }
    for (const Ref<IPoolable>& copy : found->second.idle)
        if (copy) Destroy(copy->PooledObject());
    _poolDictionary.erase(found);
}

void PoolingManager::DestroyItemPool(const std::string& itemName) {
    const Asset<ItemResourcesObject>& resources = ResourcesService::Instance().LoadItemType(itemName);
    if (!resources) return;
    const auto destroy = [](IPoolable* source) {
        if (source && source->PoolingManager) PoolingExtensions::DestroyPool(*source);
    };
    if (resources->ItemTemplate) destroy(resources->ItemTemplate->GetComponent<IPoolable>());
    for (const Template<ParticleController>& particle : resources->Particles) destroy(particle.Get());
}

int PoolingManager::IdleCount(const IPoolable& source) const {
    const auto found = _poolDictionary.find(const_cast<IPoolable*>(&source));
    return found == _poolDictionary.end() ? 0 : int(found->second.idle.size());
}

void PoolingManager::ForgetTemplates() {
    for (const auto& [source, pool] : _poolDictionary)
        if (pool.source && source->PoolingManager == this) source->PoolingManager = nullptr;
}

// ---- choosing the manager ----

static PoolingManager& ActiveScopeManager() {
    if (GamePlayPoolingService::Scope()) return GamePlayPoolingService::Instance();
    if (MainScenePoolingService::Scope()) return MainScenePoolingService::Instance();
    return ApplicationPoolingService::Instance();
}

/// For templates that no manager has claimed.
static PoolingManager& ManagerFor(IPoolable& source) {
    const auto* const component = dynamic_cast<Component*>(&source);
    if (component && component->Class().name == "CubeItem") return ApplicationPoolingService::Instance();
    return ActiveScopeManager();
}

void PoolingExtensions::InitializePool(IPoolable& source, PoolingManager& manager, int initialCount) {
    source.PoolingManager = &manager;
    manager.InitializePool(source, initialCount);
}

IPoolable* PoolingExtensions::Spawn(IPoolable& source, SceneObject* parent) {
    IPoolable* const copy = (source.PoolingManager ? *source.PoolingManager : ManagerFor(source)).Spawn(source);
    if (parent) {
        copy->PooledObject()->SetParent(parent, Keep::Nothing);
        copy->PooledObject()->SetLocalRotation(0);
    }
    return copy;
}

void PoolingExtensions::Recycle(IPoolable& copy) {
    if (copy.PoolingManager)
        copy.PoolingManager->Recycle(copy);
    else
        Destroy(copy.PooledObject());  // made without a pool, for a tutorial
}

void PoolingExtensions::DestroyPool(IPoolable& source) {
    if (source.PoolingManager) source.PoolingManager->DestroyPool(source);
}

// ---- the services; what they hold is listed in game/PoolLists.cpp ----

template <class Service> static SceneObject* MakeContainer() {
    return Service::Scope()->CreateSceneObject("PooledObjectContainer");
}

ApplicationPoolingService::ApplicationPoolingService() : PoolingManager(MakeContainer<ApplicationPoolingService>()) {}

MainScenePoolingService::MainScenePoolingService() : PoolingManager(MakeContainer<MainScenePoolingService>()) {}

void MainScenePoolingService::Destroy() {
    if (!ScopeManager::IsApplicationQuit) ForgetTemplates();
}

GamePlayPoolingService::GamePlayPoolingService() : PoolingManager(MakeContainer<GamePlayPoolingService>()) {}

void GamePlayPoolingService::Destroy() {
    if (!ScopeManager::IsApplicationQuit) ForgetTemplates();
}
