#include "app/scopes/ServiceScope.h"

#include "app/ReadLog.h"
#include "engine/test/TestEngine.h"

namespace {

std::string said;

template <int Number> class Speaker final : public LevelSessionScoped<Speaker<Number>> {
public:
    void Destroy() override {
        said += "service" + std::to_string(Number) + " ";
        if (Number == 2) throw std::runtime_error("stuck");
    }
};

class Part final : public Component, public LevelSessionScoped<Part> {
public:
    static void Describe(Description<Part>&) {}
    void OnCreate() override { RegisterSelf(); }
    void Destroy() override { said += "part "; }
    void OnDestroy() override { said += "object "; }
};
REGISTER_COMPONENT(Part);

class ServiceScopes : public testing::Test {
protected:
    ServiceScopes() { said.clear(); }
    static constexpr ServiceScopeEnum Kind = ServiceScopeEnum::LevelSessionScope;
    TestEngine engine;
};

}  // namespace

TEST_F(ServiceScopes, NeverReuseIds) {
    EXPECT_EQ(ScopeManager::GetScopeId(ServiceScopeEnum::None), -2);
    EXPECT_EQ(ScopeManager::GetScopeId(Kind), -1);
    ScopeManager::CreateScope(ServiceScopeEnum::None);
    EXPECT_TRUE(ScopeManager::GetActiveScopeEnums().empty());
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    for (int id = 1; id <= 2; ++id) {
        ScopeManager::CreateScope(Kind);
        EXPECT_EQ(ScopeManager::GetScopeId(Kind), id);
        ScopeManager::DestroyScope(Kind);
    }
    EXPECT_EQ(ScopeManager::GetScopeId(ServiceScopeEnum::ApplicationScope), 0);
}

TEST_F(ServiceScopes, EndInOrderWhateverFails) {
    ScopeManager::CreateScope(Kind);
    ServiceScope& scope = *ScopeManager::LevelSessionScope();
    Speaker<1>::Instance();
    Speaker<2>::Instance();
    scope.CreateSceneObject("Part")->AddComponent<Part>();
    EXPECT_EQ(Speaker<3>::Find(), nullptr);  // `Find` doesn't create it
    Speaker<3>::Instance();
    EXPECT_THROW(scope.RegisterService(std::make_shared<Speaker<1>>()), std::logic_error);
    for (const char* name : {"task1 ", "task2 "})
        scope.CreateTask([]() -> Routine { co_await Seconds(9); }, true, {}, [name] { said += name; });
    const auto listening = ScopeManager::OnScopeDestroyed().Subscribe([](ServiceScopeEnum) {
        said += Speaker<1>::Find() ? "event " : "late ";
        throw std::runtime_error("listener");
    });
    scope.RegisterOnDestroy([] {
        said += ScopeManager::IsLevelSessionExists() ? "callback " : "late ";
        throw std::runtime_error("callback");
    });
    scope.RegisterOnDestroy([] { said += "callback2 "; });

    ScopeManager::DestroyScope(Kind);
    EXPECT_EQ(said, "event callback callback2 task1 task2 service1 service2 part service3 ");
    EXPECT_FALSE(ScopeManager::IsLevelSessionExists());
    EXPECT_EQ(Speaker<1>::Find(), nullptr);
    EXPECT_THROW(Speaker<1>::Instance(), NoSuchService);
    engine.Step();
    EXPECT_TRUE(said.ends_with("object "));
    const auto errors = ReadLog("Error |");
    ASSERT_EQ(errors.size(), 2u);
    EXPECT_EQ(errors[0], "Error | Scope: Exception occured on LevelSessionScope destroy! Exception: callback");
    EXPECT_TRUE(errors[1].ends_with("Speaker<2> destroy! Exception: stuck")) << errors[1];

    said.clear();
    ScopeManager::DestroyScope(Kind);  // nothing there
    EXPECT_EQ(said, "");
    EXPECT_EQ(ReadLog("LevelSessionScope destroyed!").size(), 2u);
}

TEST_F(ServiceScopes, DestroyTheirObjectsAtOnceWhileQuitting) {
    ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
    ScopeManager::CreateScope(Kind);
    ScopeManager::LevelSessionScope()->CreateSceneObject("Part")->AddComponent<Part>();
    ScopeManager::IsApplicationQuit = true;
    ScopeManager::DestroyScope(Kind);
    EXPECT_EQ(said, "part object ");
}
