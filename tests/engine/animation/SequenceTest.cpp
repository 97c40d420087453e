/*
 * Checks tween sequences by stepping a test engine and comparing the words their callbacks wrote
 * with the expected ones. Say() makes callbacks that append a word to `said`; After() empties that
 * text, steps the engine and returns what was added, so timing and order show in one string. Frame
 * counts rest on steps of 1/60 s, so 6 frames make 0.1 s. Handles often go out of scope early, as
 * a sequence plays on without them.
 */
#include "engine/test/TestEngine.h"

namespace {

class SequenceFinisher : public Component {
public:
    static void Describe(Description<SequenceFinisher>&) {}
    void OnDestroy() override { sequence.Kill(KillMode::Complete); }
    Sequence sequence;
};
REGISTER_COMPONENT(SequenceFinisher);

class Sequences : public testing::Test {
protected:
    // Declared before the engine and so destroyed after it: a callback that runs during the
    // engine's teardown would still find the string.
    std::string said;
    TestEngine engine;
    SceneObject* owner = CreateObject("Owner");
    SceneObject* box = CreateObject("Box");

    std::function<void()> Say(std::string word) {
        return [this, word = std::move(word)] { said += word + " "; };
    }
    float X() const { return box->LocalPosition().x; }
    std::string After(int frames) {
        said.clear();
        engine.Step(frames);
        return said;
    }
};

TEST_F(Sequences, PlaceTheirParts) {
    const auto part = [this](const char* name, float seconds) {
        return TweenValue(0, 1, seconds, [](int) {}, box).OnStart(Say(name));
    };
    Sequence s(owner);
    s.Append(part("a", 0.1f));
    s.Append(part("b", 0.2f).SetDelay(0.1f));  // at 0.2
    s.Join(part("with-b", 0.1f));
    s.Insert(0.3f, part("at-0.3", 0.3f));
    // The part inserted at 0.3 ends at 0.6, later than b at 0.4, and Append goes by the latest
    // end.
    s.Append(part("last", 0));  // at 0.6, behind all of them
    s.AppendInterval(0.2f);
    s.AppendCallback(Say("end"));
    s.InsertCallback(0.1f, Say("after-a"));
    // Prepend moves this start from -0.6 to -0.1, still before the sequence begins, so its OnStart
    // comes in the first frame, ahead of the one at 0.
    s.Insert(-0.6f, part("under-way", 0.7f));
    s.Prepend(part("first", 0.5f));  // all others come 0.5 later
    s.OnStart(Say("start")).OnComplete(Say("complete")).OnKill(Say("kill"));
    EXPECT_FLOAT_EQ(s.Duration(), 1.3f);
    EXPECT_EQ(said, "");
    EXPECT_EQ(After(1), "start under-way first ");
    EXPECT_EQ(After(28), "");
    // The counts go on from frame 29. Frame 30 is 0.5 s, where a begins after the shift; 36 is
    // after-a at 0.6, 42 is b at 0.7, 48 is 0.8, 66 is last at 1.1 and 78 is the end at 1.3.
    const std::pair<int, const char*> frames[] = {
        {1, "a "}, {6, "after-a "}, {6, "b with-b "}, {6, "at-0.3 "},
        {17, ""},  {1, "last "},    {11, ""},         {1, "end complete kill "}};
    for (const auto& [count, expected] : frames) EXPECT_EQ(After(count), expected);
}

TEST_F(Sequences, ChainedMovesJoin) {
    Sequence s(owner);
    s.Append(MoveXTo(box, 2, 0.1f).SetEase(Ease::Linear));
    s.AppendCallback([&] { box->SetLocalPosition(Vec2(10, 0)); });
    s.Append(MoveBy(box, {6, 0}, 0.1f).SetEase(Ease::Linear));
    // By now the first move has ended and the callback has put the box at 10. The second move must
    // read its start there and not at 2, so its half is 13 and its end 16.
    engine.Step(6);
    EXPECT_EQ(X(), 10);
    engine.StepUneven(0.05f);
    EXPECT_NEAR(X(), 13, 1e-4);
    engine.Step(3);
    EXPECT_EQ(X(), 16);

    // One long frame goes through all of them in turn.
    Sequence(owner)
        .Append(MoveXTo(box, 2, 0.02f))
        .Append(MoveBy(box, {6, 0}, 0.03f))
        .AppendCallback(Say("there"))
        .Append(ScaleTo(box, 2, 0.01f));
    engine.StepUneven(0.1f);
    EXPECT_EQ(X(), 8);
    EXPECT_EQ(said, "there ");
    EXPECT_EQ(box->LocalScale(), Vec2(2, 2));
}

TEST_F(Sequences, LoopsRepeatTheirCallbacks) {
    struct Case {
        Loop loop;
        float frame;
        const char* said;
        float x;
    };
    // A pass takes 0.2 s. The backward pass of Yoyo runs the callbacks in reverse but leaves out
    // "tween", as a tween's OnComplete isn't run on the way back. Restart puts the box back and
    // ends at 2, while Incremental adds 2 in each of three passes and ends at 6.
    const Case cases[] = {
        {Loop::Restart, 1 / 60.f, "0 tween 0.1 0.2 0 tween 0.1 0.2 0 tween 0.1 0.2 complete ", 2},
        {Loop::Restart, 0.1f, "0 tween 0.1 0.2 0 tween 0.1 0.2 0 tween 0.1 0.2 complete ", 2},
        {Loop::Yoyo, 1 / 60.f, "0 tween 0.1 0.2 0.2 0.1 0 0 tween 0.1 0.2 complete ", 2},
        {Loop::Yoyo, 0.1f, "0 tween 0.1 0.2 0.2 0.1 0 0 tween 0.1 0.2 complete ", 2},
        {Loop::Incremental, 1 / 60.f, "0 tween 0.1 0.2 0 tween 0.1 0.2 0 tween 0.1 0.2 complete ", 6},
    };
    for (const auto& [loop, frame, expected, x] : cases) {
        SCOPED_TRACE(testing::Message() << "loop " << int(loop) << ", frames of " << frame);
        box->SetLocalPosition(Vec2());
        Sequence inner(owner);  // nested ones repeat theirs too
        inner.Append(MoveBy(box, {1, 0}, 0.05f))
            .Append(MoveBy(box, {1, 0}, 0.05f).OnComplete(Say("tween")))
            .AppendCallback(Say("0.1"));
        Sequence s(owner);
        s.AppendCallback(Say("0")).Append(inner).AppendInterval(0.1f).AppendCallback(Say("0.2"));
        s.SetLoops(3, loop).OnComplete(Say("complete"));
        said.clear();
        // Three passes take 0.6 s: 36 steps of 1/60 or 6 of 0.1. The limit of 0.59 keeps rounding
        // in the sum from adding a step; the extra step below covers an end that falls just short.
        for (float time = 0; time < 0.59f; time += frame) engine.StepUneven(frame);
        engine.StepUneven(frame);
        EXPECT_EQ(said, expected);
        EXPECT_NEAR(X(), x, 1e-5);
    }
}

TEST_F(Sequences, EasingWarpsTheTimeOfAllParts) {
    const auto play = [this](Ease ease) {
        box->SetLocalPosition(Vec2());
        Sequence s(owner);
        s.Append(MoveXTo(box, 10, 1)).AppendCallback(Say("end")).InsertCallback(0.9f, Say("near")).SetEase(ease);
    };
    play(Ease::Unset);
    engine.Step(30);
    EXPECT_NEAR(X(), 7.5f, 1e-3);  // the move keeps its own easing
    engine.Step(30);
    play(Ease::InQuad);
    engine.Step(30);
    EXPECT_NEAR(X(), 2.5f, 1e-3);  // the move names none and runs evenly
    engine.Step(30);
    EXPECT_EQ(X(), 10);
    // The eased time crosses 0.9 and 1 more than once, yet each callback must run a single time.
    play(Ease::OutElastic);  // swings through the end several times
    EXPECT_EQ(After(60), "near end ");
    EXPECT_EQ(X(), 10);
}

TEST_F(Sequences, ADeadTargetOnlyDropsItsOwnTween) {
    SceneObject* const other = CreateObject("Other");
    Sequence s(owner);
    s.Append(MoveXTo(other, 5, 0.1f).OnComplete(Say("never")).OnKill(Say("dropped")));
    s.Join(MoveXTo(box, 5, 0.1f).OnComplete(Say("moved")).OnKill(Say("child")));
    s.AppendCallback(Say("next")).OnComplete(Say("complete")).OnKill(Say("kill"));
    engine.Step();
    Destroy(other);
    EXPECT_EQ(After(1), "dropped ");
    // Frame 6 is 0.1 s, so the dropped part hasn't changed the timing. A part that completed gets
    // its OnKill when the sequence ends, hence child after complete.
    EXPECT_EQ(After(4), "moved next complete child kill ");

    // A nested sequence that is destroyed before it starts still takes its time.
    SceneObject* const gone = CreateObject("Gone");
    Sequence outer(owner);
    outer.Append(Sequence(gone).AppendInterval(0.1f).OnKill(Say("inner"))).AppendCallback(Say("after")).SetDelay(0.05f);
    Destroy(gone);
    // The delay of 0.05 and the interval of 0.1 make 0.15 s, which is frame 9.
    EXPECT_EQ(After(8), "inner ");
    EXPECT_EQ(After(1), "after ");
}

TEST_F(Sequences, CompletingSkipsTimedCallbacks) {
    struct Case {
        KillMode mode;
        int frames;
        const char* said;
        float x;
    };
    // Completing runs the OnComplete of unfinished parts but not the appended callback "timed".
    // The second move still builds on the end of the first, so x is 3 + 4 = 7. Stay after one
    // frame leaves a sixth of 3, which is 0.5.
    const Case cases[] = {
        {KillMode::Complete, 1, "first second complete kill ", 7},
        {KillMode::Complete, 8, "second complete kill ", 7},  // the first one had arrived
        {KillMode::Stay, 1, "kill ", 0.5f},
    };
    for (const auto& [mode, frames, expected, x] : cases) {
        box->SetLocalPosition(Vec2());
        Sequence s(owner);
        s.Append(MoveXTo(box, 3, 0.1f).SetEase(Ease::Linear).OnComplete(Say("first")))
            .AppendInterval(0.1f)
            .AppendCallback(Say("timed"));
        s.Append(MoveBy(box, {4, 0}, 0.1f).OnComplete(Say("second"))).OnComplete(Say("complete")).OnKill(Say("kill"));
        engine.Step(frames);
        said.clear();
        s.Kill(mode);
        EXPECT_EQ(said, expected);
        EXPECT_NEAR(X(), x, 1e-5);
        EXPECT_EQ(After(30), "");
    }

    // While all of it is being destroyed, the owner may still complete it.
    float reached = 0;
    auto* const finisher = owner->AddComponent<SequenceFinisher>();
    // As a child of the owner, the box is destroyed with it, so the tween's target is dying too
    // when OnDestroy completes the sequence.
    box->SetParent(owner);
    finisher->sequence = Sequence(owner);
    finisher->sequence
        .Append(TweenValue(
                    0.f, 5.f, 1, [&](float value) { reached = value; }, box)
                    .OnComplete(Say("value")))
        .OnComplete(Say("complete"));
    engine.Step();
    Destroy(owner);
    EXPECT_EQ(After(1), "value complete ");
    EXPECT_EQ(reached, 5);
}

TEST_F(Sequences, CanBeKilledFromTheirOwnCallbacks) {
    // A callback of the sequence holds its handle; ending it must still free everything.
    Sequence s(owner);
    s.Append(MoveXTo(box, 1, 0.05f).OnComplete([s]() mutable { s.Kill(); }).OnKill(Say("child")));
    // This move is due in the same frame as the one whose callback kills the sequence, and must
    // not complete any more.
    s.Join(MoveXTo(box, 2, 0.05f).OnComplete(Say("never"))).OnComplete(Say("never")).OnKill(Say("kill"));
    EXPECT_EQ(After(10), "kill child ");

    Sequence destroyed(owner);
    // Destroying the owner doesn't cut the step short: the callback due at the same time still
    // runs, the one 0.1 s later doesn't.
    destroyed.AppendCallback([this] { Destroy(owner); })
        .AppendCallback(Say("same frame"))
        .AppendInterval(0.1f)
        .AppendCallback(Say("never"))
        .OnKill(Say("kill"));
    EXPECT_EQ(After(10), "same frame kill ");
}

TEST_F(Sequences, RefuseWhatCannotWork) {
    Sequence s(owner);
    Tween runs = MoveXTo(box, 1, 10);
    s.Append(RotateBy(box, 90, 0.1f).SetLoops(Forever).OnComplete(Say("once")));
    engine.Step();
    s.Append(MoveXTo(box, 2, 0.1f));
    Sequence other(owner);
    // A refused tween has to go on by itself, which IsPlaying() confirms at the end.
    other.Append(runs);
    other.Append(other);
    EXPECT_EQ(engine.Log(), (std::vector<std::string>{"error: an endless tween inside a sequence plays once",
                                                      "error: a sequence that runs takes nothing more in",
                                                      "error: a tween that runs can't be put into a sequence",
                                                      "error: a sequence can't hold itself"}));
    EXPECT_EQ(After(6), "once ");
    EXPECT_TRUE(runs.IsPlaying());
}

TEST_F(Sequences, JumpWithoutRunningCallbacks) {
    Sequence s(owner);
    s.Append(MoveXTo(box, 1, 0.5f).SetEase(Ease::Linear))
        .AppendCallback(Say("half"))
        .Append(MoveXTo(box, 2, 0.5f).SetEase(Ease::Linear))
        .AppendCallback(Say("end"));
    s.OnComplete(Say("complete"));
    // Half way through the second move, past "half". The jump back to 0.25 must undo that move and
    // leave "half" ahead, to run when time reaches 0.5, 15 frames later.
    s.GoTo(0.75f);
    EXPECT_NEAR(X(), 1.5f, 1e-5);
    s.GoTo(0.25f);  // back again
    EXPECT_NEAR(X(), 0.5f, 1e-5);
    EXPECT_EQ(said, "");
    EXPECT_EQ(After(15), "half ");
    s.GoTo(1);
    // After() clears the text once the jump is done, so both words come from the next frame and
    // not from GoTo().
    EXPECT_EQ(After(1), "end complete ");
}

}  // namespace
