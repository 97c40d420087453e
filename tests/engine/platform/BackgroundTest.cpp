/*
 * Checks how work crosses threads and frames: Post and PostMessage queue for the next frame, while
 * RunInBackground runs a job on another thread and reports back on the main one. Queued work takes
 * effect when a test steps the engine, so checks made before a step expect no change. Listener
 * gathers what it hears in one string, which shows both delivery and order.
 */
#include <atomic>
#include <thread>

#include "engine/test/TestEngine.h"

namespace {

class Listener : public Component {
public:
    static void Describe(Description<Listener>& d) {
        d.Base<Component>();
        METHOD(OnToken);
        METHOD(OnReady);
    }
    void OnToken(const std::string& token) { heard += token + " "; }
    void OnReady() { heard += "ready "; }
    std::string heard;
};
REGISTER_COMPONENT(Listener);

}  // namespace

TEST(Post, WorkRunsInTheNextFrameInOrder) {
    TestEngine engine;
    std::string order;
    std::thread([&] {
        Post([&] {
            order += "a";
            // Queued while a frame's work is running, so it waits for the following frame: the
            // first step gives "abc", the second adds "d".
            Post([&] { order += "d"; });
        });
    }).join();
    Post([&] {
        order += "b";
        throw std::runtime_error("one failure stops nothing else");
    });
    Post([&] { order += "c"; });
    EXPECT_EQ(order, "");
    engine.Step();
    EXPECT_EQ(order, "abc");
    engine.Step();
    EXPECT_EQ(order, "abcd");
    // The thrown error becomes one log entry, which names the test because the lambda's type is
    // nested in the class that TEST generates.
    ASSERT_EQ(engine.Log().size(), 1u);
    EXPECT_NE(engine.Log()[0].find("Post_WorkRunsInTheNextFrameInOrder_Test"), std::string::npos) << engine.Log()[0];
}

TEST(Post, MessagesReachNamedObjects) {
    TestEngine engine;
    auto* const listener = CreateObject("Listener", CreateObject("Parent"))->AddComponent<Listener>();
    std::thread([] { PostMessage("Listener", "OnToken", "abc"); }).join();
    PostMessage("Listener", "OnReady");
    PostMessage("Nobody", "OnReady");
    engine.Step();
    EXPECT_EQ(listener->heard, "abc ready ");
    EXPECT_EQ(engine.Log().size(), 1u);
}

TEST(RunInBackground, ReportsSuccessOnTheMainThread) {
    TestEngine engine;
    const auto main = std::this_thread::get_id();
    std::atomic<int> jobs = 0;
    int good = 0, failed = 0;
    for (int i = 0; i < 20; ++i)
        RunInBackground(
            [&, i] {
                EXPECT_NE(std::this_thread::get_id(), main);
                ++jobs;
                // Throws for 0, 5, 10 and 15, hence 4 failures and 16 successes.
                if (i % 5 == 0) throw std::runtime_error("no");
            },
            [&](bool isGood) {
                EXPECT_EQ(std::this_thread::get_id(), main);
                ++(isGood ? good : failed);
            });
    EXPECT_EQ(good + failed, 0);
    for (int i = 0; good + failed < 20 && i < 1000; ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        engine.Step();
    }
    EXPECT_EQ(jobs, 20);
    EXPECT_EQ(good, 16);
    EXPECT_EQ(failed, 4);
}

TEST(RunInBackground, QuittingFinishesQueuedJobs) {
    std::atomic<int> written = 0;
    {
        // The inner scope ends the engine while jobs still wait, and ending it must also run the
        // jobs that those jobs start. The counter is declared outside because it is read
        // afterwards.
        TestEngine engine;
        for (int i = 0; i < 10; ++i)
            RunInBackground([&] {
                std::this_thread::sleep_for(std::chrono::milliseconds(2));
                RunInBackground([&] { ++written; });
            });
    }
    EXPECT_EQ(written, 10);
}
