#include "app/pool/Pooling.h"

#include "app/ReadLog.h"
#include "engine/test/TestEngine.h"

namespace {

class Marble final : public Component, public IPoolable {
public:
    static void Describe(Description<Marble>& d) { FIELD(Size); }
    int Size = 0;
    std::string Life;
    SceneObject* PooledObject() const override { return Object(); }
    void OnSpawn() override { Life += Object()->IsActiveInHierarchy() ? "spawned " : "spawned too early "; }
    void OnRecycle() override { Life += IsInPool ? "recycled too late " : "recycled "; }
};
REGISTER_COMPONENT(Marble);

class Pools : public testing::Test {
protected:
    Pools() {
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        source = CreateObject("Marble")->AddComponent<Marble>();
        source->Size = 3;
    }
    Marble* Spawn(SceneObject* parent = nullptr) {
        return dynamic_cast<Marble*>(PoolingExtensions::Spawn(*source, parent));
    }

    TestEngine engine;
    Marble* source;
};

}  // namespace

TEST_F(Pools, HandOutTheCopyThatWasIdleLongest) {
    ApplicationPoolingService& pool = ApplicationPoolingService::Instance();
    PoolingExtensions::InitializePool(*source, pool, 1);
    Marble *const first = Spawn(), *const second = Spawn();  // the pool grows by one
    EXPECT_EQ(first->Size, 3);
    EXPECT_EQ(second->Name(), "Marble(Pooled)");
    const uint32_t id = first->InstanceId;
    first->Object()->SetLocalScale(2);
    for (Marble* marble : {first, second}) PoolingExtensions::Recycle(*marble);
    EXPECT_FALSE(first->Object()->IsActiveInHierarchy());
    EXPECT_NE(first->InstanceId, id);
    EXPECT_EQ(pool.IdleCount(*source), 2);

    PoolingExtensions::Recycle(*first);
    EXPECT_EQ(ReadLog("Pooling"),
              std::vector<std::string>{
                  "Warning | Pooling: Can't recycle object with name Marble(Pooled). It is already in pool."});
    EXPECT_EQ(pool.IdleCount(*source), 2);

    SceneObject* const shelf = CreateObject("Shelf");
    shelf->SetPosition(Vec2(5, 5));
    EXPECT_EQ(Spawn(shelf), first);
    EXPECT_EQ(first->Object()->Position(), Vec3(5, 5, 0));
    EXPECT_EQ(first->Object()->Scale(), Vec2(1, 1));
    EXPECT_EQ(first->Life, "spawned recycled spawned ");
}

TEST_F(Pools, BelongToTheSceneThatIsOpen) {
    for (int visit = 0; visit < 2; ++visit) {
        ScopeManager::CreateScope(ServiceScopeEnum::GamePlayScope);
        Marble* const marble = Spawn();
        EXPECT_EQ(marble->PoolingManager, &GamePlayPoolingService::Instance());
        PoolingExtensions::InitializePool(*source, GamePlayPoolingService::Instance(), 5);  // exists already: refused
        EXPECT_EQ(source->PoolingManager, &GamePlayPoolingService::Instance());
        ScopeManager::DestroyScope(ServiceScopeEnum::GamePlayScope);
        EXPECT_EQ(source->PoolingManager, nullptr);
        engine.Step();
    }
    EXPECT_EQ(ReadLog("Pool of Marble already initialized!").size(), 2u);
    EXPECT_EQ(Spawn()->PoolingManager, &ApplicationPoolingService::Instance());
}

TEST_F(Pools, OutliveCopiesThatWereDestroyed) {
    Marble* const marble = Spawn();
    PoolingExtensions::Recycle(*marble);
    Destroy(marble->Object());
    engine.Step();
    EXPECT_TRUE(Spawn()->Object()->IsAlive());
}
