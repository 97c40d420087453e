#include "app/flow/FlowTaskService.h"

#include "app/ReadLog.h"
#include "engine/test/TestEngine.h"

namespace {

constexpr auto Lane = FlowTaskLaneType::GamePlayInitialize;

class FlowTaskLanes : public testing::Test {
protected:
    /// A task that records what happens to it.
    struct Teller final : FlowTask {
        Teller(int order, FlowTaskLanes& test, const char* mark = "")
            : FlowTask(order), test(test), name(std::to_string(order) + mark) {}
        bool IsAvailablePreCheck() override { return isAvailable; }
        bool OnLaneStartedPreCheck() override { return isWanted; }
        void OnLaneStarted() override { test.said += "start" + name + " "; }
        void Kill() override { test.said += "kill" + name + " "; }
        Routine Run() override {
            test.said += "run" + name + " ";
            if (fails) throw std::runtime_error("broken");
            co_await Seconds(duration);
            test.said += "end" + name + " ";
        }
        FlowTaskLanes& test;
        const std::string name;
        bool isAvailable = true, isWanted = true, fails = false;
        float duration = 0.1f;
    };

    FlowTaskLanes() {
        ScopeManager::CreateScope(ServiceScopeEnum::ApplicationScope);
        ScopeManager::CreateScope(ServiceScopeEnum::GamePlayScope);
    }
    std::shared_ptr<Teller> Add(int order, FlowTaskFlags flags = {}, const char* mark = "") {
        auto task = std::make_shared<Teller>(order, *this, mark);
        task->Register(Lane, flags);
        return task;
    }
    FlowTaskService& Lanes() { return FlowTaskService::Instance(); }
    std::string Said() { return std::exchange(said, ""); }

    std::string said;
    TestEngine engine;  // destroyed first
};

}  // namespace

TEST_F(FlowTaskLanes, RunOneTaskAfterTheOther) {
    for (int order : {30, 4, 22}) Add(order);
    Add(22, {}, "b");  // replaces the other task, which never began
    Add(5)->isWanted = false;
    Add(6)->isAvailable = false;
    EXPECT_EQ(Said(), "");
    Lanes().Consume(Lane);
    EXPECT_EQ(Said(), "start30 start22b start6 start4 run4 ");
    EXPECT_TRUE(Lanes().Contains(Lane, 5, {.completed = true}));
    EXPECT_EQ(
        Lanes().EnumerateTasks(Lane, {.active = true, .upcoming = true, .completed = true, .running = true}).size(),
        5u);  // the running task is listed once
    engine.StepSeconds(0.5f);
    EXPECT_EQ(Said(), "end4 kill6 run22b end22b run30 end30 ");
    EXPECT_FALSE(Lanes().IsLaneActive(Lane));
    EXPECT_TRUE(Lanes().Lane(Lane).Completed());

    Add(4);
    Lanes().Consume(Lane);
    engine.StepSeconds(0.2f);
    EXPECT_EQ(Said(), "start4 run4 end4 ");  // it can be registered again after the lane has ended
}

TEST_F(FlowTaskLanes, TakeLateTasks) {
    Add(10)->duration = 1;
    Add(20);
    Lanes().Consume(Lane);
    Said();
    Lanes().Consume(Lane);
    EXPECT_EQ(ReadLog("while it is already active").size(), 1u);

    Add(10, {.checkAlreadyCompleted = true}, "b");
    Add(10, {.checkRunning = true}, "c");
    EXPECT_EQ(Said(), "");
    EXPECT_EQ(ReadLog("Warning | FlowTask: Tried to register already completed task: ").size(), 2u);
    Add(20, {}, "b");
    EXPECT_EQ(Said(), "start20b kill20 ");
    Add(15);
    Add(16, {.forceUpcoming = true});
    EXPECT_EQ(Said(), "start15 ");
    Lanes().GetConsumeLock(Lane).Increase();
    engine.StepSeconds(2);
    EXPECT_EQ(Said(), "end10 ");  // the running one goes on
    Lanes().GetConsumeLock(Lane).Decrease();
    engine.StepSeconds(1);
    EXPECT_EQ(Said(), "run15 end15 run20b end20b ");
    EXPECT_TRUE(Lanes().Contains(Lane, 16, {.upcoming = true}));
}

TEST_F(FlowTaskLanes, EndWithTheirScope) {
    Add(1)->duration = 9;
    for (int order : {2, 3}) Add(order);
    Lanes().Consume(Lane);
    Add(4, {.forceUpcoming = true});
    Lanes().GetConsumeLock(Lane).Increase();
    Said();
    ScopeManager::DestroyScope(ServiceScopeEnum::GamePlayScope);
    EXPECT_EQ(Said(), "kill2 kill3 kill1 ");
    EXPECT_FALSE(Lanes().IsLaneActive(Lane));

    ScopeManager::CreateScope(ServiceScopeEnum::GamePlayScope);
    Lanes().Consume(Lane);
    EXPECT_EQ(Said(), "start4 run4 ");
}

TEST_F(FlowTaskLanes, GoOnAfterATaskThatFails) {
    Add(1)->fails = true;
    Add(2);
    Lanes().Consume(Lane);
    engine.StepSeconds(0.2f);
    EXPECT_EQ(Said(), "start2 start1 run1 kill1 run2 end2 ");
    EXPECT_EQ(ReadLog("broken").size(), 1u);
}

TEST_F(FlowTaskLanes, StopWhenCleared) {
    Add(1);
    Add(2);
    Lanes().Consume(Lane);
    Lanes().Clear(Lane);
    EXPECT_FALSE(Lanes().Contains(Lane, 1, {.running = true}));
    Said();
    Add(3);
    Lanes().Consume(Lane);
    engine.StepSeconds(1);
    EXPECT_EQ(Said(), "start3 run3 end1 end3 ");
    EXPECT_TRUE(Lanes().Lane(Lane).Completed());
}

TEST_F(FlowTaskLanes, KeepHomeTasksThatNeverBegan) {
    // The home scene closes before its page was ever shown.
    for (int visit = 0; visit < 2; ++visit) {
        ScopeManager::CreateScope(ServiceScopeEnum::MainSceneScope);
        if (visit == 0) std::make_shared<Teller>(7, *this)->Register(FlowTaskLaneType::MainScene, {});
        Lanes().Consume(FlowTaskLaneType::MainScene);
        engine.Step(3);
        EXPECT_TRUE(Lanes().Contains(FlowTaskLaneType::MainScene, 7, {.active = true}));
        ScopeManager::DestroyScope(ServiceScopeEnum::MainSceneScope);
        EXPECT_FALSE(Lanes().IsLaneActive(FlowTaskLaneType::MainScene));
    }
    EXPECT_EQ(Said(), "");
}
