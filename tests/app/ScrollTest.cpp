#include "app/OpenScene.h"
#include "app/ui/scroll/DefaultScrollContent.h"
#include "app/ui/scroll/PoolableScrollContent.h"
#include "app/ui/scroll/PoolableVerticalScrollableArea.h"
#include "engine/util/Collections.h"

namespace {

struct RowData final : PoolableScrollEntryData {
    explicit RowData(int number) : number(number) {}
    int number;
};

class RowView final : public PoolableScrollEntryView<RowData> {
public:
    static void Describe(Description<RowView>& d) { d.Base<PoolableScrollEntryViewBase>(); }
    void Initialize(const std::shared_ptr<RowData>& data) override { number = data->number; }
    void PlayDisappearAnimation(Direction, std::function<void()> onComplete) override {
        disappeared = std::move(onComplete);
    }
    int number = -1;
    std::function<void()> disappeared;
};
REGISTER_COMPONENT(RowView);

/// A list in a window 6 units high around the middle of the screen: it starts at y 3 and ends `length - 3`.
class ScrollLists : public OpenScene {
protected:
    ScrollLists() { engine.Step(); }

    template <class Area, class Content> Area* MakeList() {
        SceneObject* const object = CreateObject("List");
        object->SetActive(false);
        auto* const made = object->AddComponent<Area>();
        made->BoxCollider = object->AddComponent<BoxCollider>();
        made->BoxCollider->SetSize({8, 6});
        made->Content = CreateObject("Content", object)->AddComponent<Content>();
        object->SetActive(true);
        area = made;
        return made;
    }
    /// Creates a list with one tall child.
    VerticalScrollableArea* MakePlainList(float length, MovementType movement) {
        auto* const made = MakeList<VerticalScrollableArea, DefaultScrollContent>();
        made->MovementType = movement;
        auto* const child = CreateObject("Child", made->Content->Object())->AddComponent<LayoutRect>();
        child->SetSize({8, length});
        static_cast<DefaultScrollContent*>(made->Content.Get())->AddChild(child, true);
        engine.Step();
        return made;
    }
    float Y() const { return area->Content->Object()->LocalPosition().y; }

    VerticalScrollableArea* area = nullptr;
};

class PooledLists : public ScrollLists {
protected:
    PooledLists() {
        source = CreateObject("Row")->AddComponent<RowView>();
        source->RectTransform = source->Object()->AddComponent<LayoutRect>();
        source->RectTransform->SetSize({8, 1});
        source->Object()->SetPosition(Vec2(100, 0));
        content = static_cast<PoolableScrollContent*>(
            MakeList<PoolableVerticalScrollableArea, PoolableScrollContent>()->Content.Get());
    }
    void Fill(int count) {
        for (int i = 0; i < count; ++i) {
            rows.push_back(std::make_shared<RowData>(i));
            auto* const view = dynamic_cast<RowView*>(PoolingExtensions::Spawn(*source, content->Object()));
            view->Initialize(rows.back());
            content->AddChild(view, rows.back(), true);
        }
        area->ScrollContentToTop();
    }
    /// Returns the rows that have views, from the top.
    std::vector<int> Shown() const {
        std::vector<RowView*> views = content->Object()->GetComponentsBelow<RowView>();
        StableSortBy(views, [](RowView* view) { return -view->Object()->Position().y; });
        std::vector<int> numbers;
        for (RowView* view : views) numbers.push_back(view->number);
        return numbers;
    }
    RowView* ViewOf(int number) const {
        for (RowView* view : content->Object()->GetComponentsBelow<RowView>())
            if (view->number == number) return view;
        return nullptr;
    }

    RowView* source;
    PoolableScrollContent* content;
    std::vector<std::shared_ptr<RowData>> rows;
};

}  // namespace

TEST_F(ScrollLists, FollowTheFingerBeyondAThreshold) {
    MakePlainList(20, MovementType::Clamped);
    EXPECT_FLOAT_EQ(Y(), 3);
    Drag({{0, 0}, {0, 0.24f}});
    EXPECT_FLOAT_EQ(Y(), 3);
    engine.Touch({0, 0}, TouchPhase::Began);
    engine.Step();
    engine.Touch({0, 0.3f}, TouchPhase::Moved);
    engine.Step();
    EXPECT_NEAR(Y(), 3.3f, 0.001f);  // the whole way at once
    engine.Touch({0, 2.8f}, TouchPhase::Moved);
    engine.Step();
    engine.Touch({0, 2.8f}, TouchPhase::Cancelled);
    engine.StepSeconds(1);
    EXPECT_NEAR(Y(), 5.8f, 0.001f);  // no inertia
    for (int i = 0; i < 5; ++i) Drag({{0, -2}, {0, 2}, {0, 2}, {0, 2}});
    EXPECT_FLOAT_EQ(Y(), 17);
    area->SetOffsets(0, 2);
    area->ScrollContentToBottom();
    EXPECT_FLOAT_EQ(Y(), 19);
}

/// As the list of parties is on tablets.
TEST_F(ScrollLists, KeepUpWithTheFingerWhenTheyAreEnlarged) {
    std::vector<float> ways;  // on the screen: two units under the finger, then the throw
    for (const float scale : {1.0f, 1.5f}) {
        MakePlainList(400, MovementType::Clamped)->Object()->SetLocalScale(scale);
        const SceneObject& content = *area->Content->Object();
        const float start = content.Position().y;
        Drag({{0, 0}, {0, 1}, {0, 2}});
        engine.StepSeconds(4);
        ways.push_back(content.Position().y - start);
        DestroyNow(area->Object());
    }
    EXPECT_GT(ways[0], 10);
    EXPECT_NEAR(ways[1], ways[0], 0.01f);
}

TEST_F(ScrollLists, KeepMovingAfterAFlick) {
    MakePlainList(400, MovementType::Clamped);
    struct Case {
        float step, seconds;
    };
    // The mean of the last two steps times 0.6 is the speed, in units a frame; 6 seconds for each.
    for (const auto& [step, seconds] : {Case{0.3f, 0}, {1, 3.6f}, {2, 6}}) {
        SCOPED_TRACE(step);
        Drag({{0, 0}, {0, step}, {0, 2 * step}});
        // The frame of the release moves nothing, so the last two steps are those of the drag.
        const float released = Y();
        engine.StepSeconds(seconds * 0.5f);
        const float halfway = Y();
        engine.StepSeconds(seconds * 0.5f + 0.1f);
        const float ended = Y();
        engine.StepSeconds(0.5f);
        EXPECT_EQ(Y(), ended);
        if (seconds > 0)
            EXPECT_GT(halfway, released + 10 * step);
        else
            EXPECT_EQ(ended, released);
    }
}

TEST_F(ScrollLists, StayWhereAFingerRestedBeforeItsEnd) {
    MakePlainList(400, MovementType::Clamped);
    for (const float y : {0, 2, 4, 6}) {
        engine.Touch({0, y}, y == 0 ? TouchPhase::Began : TouchPhase::Moved);
        engine.Step();
    }
    engine.Step(30);
    const float rested = Y();
    EXPECT_GT(rested, 3 + 5);
    engine.Touch({0, 6}, TouchPhase::Ended);
    engine.StepSeconds(1);
    EXPECT_EQ(Y(), rested);
}

TEST_F(ScrollLists, ScrollByAFlickThatEndsWithinAFrame) {
    MakePlainList(400, MovementType::Elastic)->SetSortingLayer("Default");
    MakeButton({}, 0, 6);
    engine.Touch({}, TouchPhase::Began);
    engine.StepUneven(0.05f);
    engine.Touch({0, 1}, TouchPhase::Moved);
    engine.Touch({0, 2}, TouchPhase::Ended);
    engine.StepUneven(0.05f);
    EXPECT_EQ(Presses(), 0);
    EXPECT_GT(Y(), 3 + 1.9f);
}

/// Two millimetres on a phone.
TEST_F(ScrollLists, TakeAFingerThatRollsAsItLeavesForATap) {
    MakePlainList(400, MovementType::Elastic)->SetSortingLayer("Default");
    MakeButton({}, 0, 6);
    for (const Vec2 end : {Vec2(0, 0.3f), Vec2(0.1f, -0.4f)}) {
        engine.Touch({}, TouchPhase::Began);
        engine.Step(5);
        engine.Touch(end, TouchPhase::Ended);
        engine.Step();
        EXPECT_EQ(Presses(), 1);
        EXPECT_EQ(Y(), 3);
    }
}

TEST_F(ScrollLists, RunAsFarAtEveryFrameRate) {
    MakePlainList(400, MovementType::Elastic);
    const std::vector<float> uneven{0.02f, 0.05f, 0.015f, 0.03f, 0.1f, 0.02f};
    for (const std::vector<float>& frames : {{1 / 60.0f}, {1 / 30.0f}, {0.05f}, uneven}) {
        SCOPED_TRACE(frames.front());
        size_t frame = 0;
        const auto nextLength = [&] { return frames[frame % frames.size()]; };
        const auto step = [&] {
            engine.StepUneven(nextLength());
            ++frame;
        };
        // Returns how far the list runs after a finger of this speed has let go.
        const auto flick = [&](float speed) {
            Vec2 finger;
            engine.Touch(finger, TouchPhase::Began);
            step();
            step();  // the finger rests
            for (const double end = Time::Real() + 0.09; Time::Real() < end; step()) {
                finger.y += speed * nextLength();
                engine.Touch(finger, TouchPhase::Moved);
            }
            const float released = Y();
            engine.Touch(finger, TouchPhase::Ended);
            for (const double end = Time::Real() + 8; Time::Real() < end;) step();
            return Y() - released;
        };
        area->Content->Object()->SetLocalY(50);
        EXPECT_NEAR(flick(30), 4.5f, 0.5f);
        EXPECT_NEAR(flick(60), 18.4f, 1);

        area->Content->Object()->SetLocalY(30);
        float lowest = Y();
        const Subscription scrolled = area->OnScroll.Subscribe([&](float y) { lowest = std::min(lowest, y); });
        flick(-120);
        EXPECT_GT(lowest, 0);  // three units beyond its start
        EXPECT_NEAR(Y(), 3, 0.001f);
    }
}

TEST_F(ScrollLists, AreStoppedByAFingerThatPressesNothing) {
    const auto flick = [this](float way) { Drag({{0, 0}, {0, way}, {0, 2 * way}}); };
    struct Case {
        const char* name;
        MovementType movement;
        float start;
        std::function<void()> move;
        bool isPressed, isPressedAgain = true;  // by a second tap; the list may return further between them
    };
    for (const Case& test : {
             Case{"thrown", MovementType::Elastic, 50, [&] { flick(1), engine.StepSeconds(0.5f); }, false},
             {"nearly at rest", MovementType::Elastic, 50, [&] { flick(1), engine.StepSeconds(2.5f); }, true},
             {"thrown against its end", MovementType::Clamped, 390, [&] { flick(1), engine.StepSeconds(0.5f); }, true},
             {"thrown beyond its end", MovementType::Elastic, 390, [&] { flick(1), engine.StepSeconds(0.35f); }, false,
              false},
             {"back from there", MovementType::Elastic, 390, [&] { flick(1), engine.StepSeconds(1.2f); }, true},
             {"pulled beyond its end", MovementType::Elastic, 397, [&] { flick(1), engine.Step(6); }, false, false},
             {"clamped", MovementType::Elastic, 399, [&] { area->ClampContentAnimated(), engine.Step(6); }, true},
         }) {
        SCOPED_TRACE(test.name);
        MakePlainList(400, test.movement)->SetSortingLayer("Default");
        ActionButton* const row = MakeButton({}, 0, 800);
        row->Object()->SetParent(area->Content->Object());
        area->Content->Object()->SetLocalY(test.start);
        test.move();
        Presses();
        engine.Tap({});
        EXPECT_EQ(Presses(), test.isPressed ? 1 : 0);
        engine.Tap({});
        EXPECT_EQ(Presses(), test.isPressedAgain ? 1 : 0) << "second tap";
        engine.StepSeconds(1);
        engine.Tap({});
        EXPECT_EQ(Presses(), 1) << "at rest";

        // What lies over the list is pressed even while the list runs.
        area->Content->Object()->SetLocalY(test.start);
        ActionButton* const cross = MakeButton({3, 0}, 1);
        test.move();
        Presses();
        engine.Tap({3, 0});
        EXPECT_EQ(Presses(), 1);
        DestroyNow(cross->Object());
        DestroyNow(area->Object());
    }
}

/// As when the player claims one row after the other.
TEST_F(ScrollLists, TakeQuickTapsOnRowsThatMoveUpUnderTheFinger) {
    MakePlainList(400, MovementType::Elastic)->SetSortingLayer("Default");
    std::vector<ActionButton*> rows;
    for (int i = 0; i < 3; ++i) {
        rows.push_back(MakeButton({0, float(-i)}));
        rows.back()->Object()->SetParent(area->Content->Object());
        rows.back()->AssignAction([this, &rows, i] {
            ++presses;
            rows[size_t(i)]->Object()->SetActive(false);
            for (ActionButton* const row : rows) row->Object()->SetY(row->Object()->Position().y + 1);
        });
    }
    engine.Step();
    for (int i = 0; i < 3; ++i) {
        engine.Tap({});
        engine.StepSeconds(0.1f);
    }
    EXPECT_EQ(Presses(), 3);
}

TEST_F(ScrollLists, StretchAtTheirEnds) {
    MakePlainList(20, MovementType::Elastic);
    engine.Touch({0, 2}, TouchPhase::Began);
    engine.Step();
    float lowest = Y();
    for (int i = 1; i < 200; ++i) {
        engine.Touch({0, 2 - 0.3f * float(i)}, TouchPhase::Moved);
        engine.Step();
        lowest = std::min(lowest, Y());
    }
    EXPECT_GT(lowest, 3 - 5);
    EXPECT_LT(lowest, 3 - 4);
    engine.Touch({0, -58}, TouchPhase::Ended);
    engine.StepSeconds(1.1f);
    EXPECT_NEAR(Y(), 3, 0.001f);

    Drag({{0, 3}, {0, 2}, {0, 1}, {0, 0}});
    for (const TouchPhase phase : {TouchPhase::Began, TouchPhase::Ended}) {  // a tap while the list springs back
        engine.Touch({0, 0}, phase);
        engine.Step();
    }
    EXPECT_LT(Y(), 2.5f);
    engine.StepSeconds(1.6f);
    EXPECT_NEAR(Y(), 3, 0.001f);

    Drag({{0, 3}, {0, 2}, {0, 1}});  // thrown against the start
    engine.StepSeconds(7);
    EXPECT_NEAR(Y(), 3, 0.001f);
}

TEST_F(ScrollLists, KeepTheirDragAndTheirThrowWhenTheyAreClampedMeanwhile) {
    MakePlainList(400, MovementType::Elastic);
    area->Content->Object()->SetLocalY(50);
    engine.Touch({0, -3}, TouchPhase::Began);
    engine.Step();
    for (int i = 1; i <= 5; ++i) {
        engine.Touch({0, float(i) - 3}, TouchPhase::Moved);
        engine.Step();
        EXPECT_FLOAT_EQ(Y(), 50 + float(i));
        if (i != 3) area->ClampContentAnimated();
    }
    engine.Touch({0, 2}, TouchPhase::Ended);
    engine.StepSeconds(0.1f);
    const float thrown = Y();
    EXPECT_GT(thrown, 56);
    area->ClampContentAnimated();
    engine.StepSeconds(0.1f);
    EXPECT_GT(Y(), thrown + 1);

    area->Content->Object()->SetLocalY(410);  // the list has become shorter
    area->ClampContentAnimated();
    engine.StepSeconds(1.6f);
    EXPECT_FLOAT_EQ(Y(), 397);
}

TEST_F(PooledLists, HoldViewsOnlyForVisibleRows) {
    Fill(200);
    EXPECT_EQ(Shown(), (std::vector<int>{0, 1, 2, 3, 4, 5, 6}));
    size_t most = 0;
    for (int i = 0; i < 40; ++i) {
        Drag({{0, -2}, {0, -1}, {0, 2}});
        for (int frame = 0; frame < 20; ++frame) {
            engine.Step();
            most = std::max(most, Shown().size());
            ASSERT_GE(Shown().size(), 7u);
        }
    }
    EXPECT_LE(most, 8u);
    EXPECT_GT(Shown().front(), 50);
    area->ScrollContentToBottom();
    EXPECT_EQ(Shown(), (std::vector<int>{193, 194, 195, 196, 197, 198, 199}));
    EXPECT_TRUE(content->IsLastEntryVisible());
    area->ScrollContentToTop();
    EXPECT_EQ(Shown().front(), 0);
    EXPECT_LE(ApplicationPoolingService::Instance().IdleCount(*source), 9);
}

TEST_F(PooledLists, CloseTheGapOfADestroyedRow) {
    Fill(10);
    RowView* const leaving = ViewOf(2);
    rows[2]->DestroyData();
    engine.StepSeconds(0.1f);
    const float sliding = ViewOf(3)->Object()->LocalPosition().y;
    EXPECT_GT(sliding, -3.5f);
    EXPECT_LT(sliding, -2.5f);
    engine.StepSeconds(0.1f);
    EXPECT_FLOAT_EQ(ViewOf(3)->Object()->LocalPosition().y, -2.5f);
    EXPECT_FLOAT_EQ(content->GetSize(), 9);
    EXPECT_FALSE(leaving->IsInPool);
    leaving->disappeared();
    EXPECT_TRUE(leaving->IsInPool);

    DestroyNow(area->Object());  // the data live on
    for (const auto& row : rows) row->DestroyData();
    EXPECT_TRUE(engine.Log().empty());
}
