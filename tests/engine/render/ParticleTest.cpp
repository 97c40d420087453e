/*
 * Builds particle systems from JSON fields, steps the engine through simulated time and compares
 * particle counts, bounds and stop events with worked-out values. Make configures a system before
 * activating it, so a system that plays on enable starts with its fields in place. The tests cover
 * the end of an effect, repeatable motion from a seed, simulation spaces and the amount emitted.
 * Where the bounds stand for particle positions, the size is set to 0.
 */
#include "engine/particles/ParticleSystem.h"
#include "engine/test/TestEngine.h"

namespace {

/// Creates a particle system from template JSON. It plays at once unless the fields say otherwise.
ParticleSystem* Make(const char* fields, SceneObject* parent = nullptr) {
    SceneObject* const object = CreateObject("Particles", parent);
    // Inactive while the fields are read; otherwise it could start playing with default values.
    object->SetActive(false);
    auto* const system = object->AddComponent<ParticleSystem>();
    EXPECT_TRUE(ReadRecord(fields, system, system->Class()));
    object->SetActive(true);
    return system;
}

// Five particles at once, the last of them gone after 0.4 seconds at most. Play() has to be
// called.
constexpr const char* Burst = R"({"Bursts": [{"Count": 5}], "Lifetime": [0.2, 0.4], "PlayOnEnable": false})";

}  // namespace

// Pools recycle an effect at that moment, so it must come once, and not before all of it is over.
TEST(Particles, RaiseOnStoppedOnceWhenTheLastIsGone) {
    TestEngine engine;
    ParticleSystem* const system = Make(Burst);
    // Emits at 0.5 and lives for 0.3, so it ends at 0.8. At 0.6 the parent's own particles are
    // gone and the child still plays; by 0.9 both are over and the event has come.
    ParticleSystem* const child =
        Make(R"({"Bursts": [{"Time": 0.5, "Count": 1}], "Lifetime": 0.3, "PlayOnEnable": false})", system->Object());
    int stopped = 0;
    const Subscription subscription = system->OnStopped.Subscribe([&] { ++stopped; });
    engine.StepSeconds(1);
    EXPECT_EQ(stopped, 0) << "never played";

    system->Play();
    EXPECT_TRUE(system->IsPlaying());
    engine.StepSeconds(0.3f);
    EXPECT_GT(system->ParticleCount(), 0);
    engine.StepSeconds(0.3f);
    EXPECT_FALSE(system->IsPlaying());
    EXPECT_TRUE(child->IsPlaying());
    EXPECT_EQ(stopped, 0) << "the child still plays";
    engine.StepSeconds(0.3f);
    EXPECT_EQ(stopped, 1);

    system->Play();
    engine.Step(3);
    // The event is raised in a later frame, so a caller is not interrupted by its own handlers.
    system->Stop(StopMode::StopAndClear);
    EXPECT_EQ(stopped, 1) << "never inside the call";
    engine.Step(2);
    EXPECT_EQ(stopped, 2);

    system->Play();
    engine.Step(3);
    system->Object()->SetActive(false);
    engine.StepSeconds(1);
    EXPECT_EQ(stopped, 2) << "deactivated";
}

// A handler may recycle, replay or destroy the system it comes from.
TEST(Particles, MayBePlayedAgainOrDestroyedWhenTheyStop) {
    TestEngine engine;
    ParticleSystem* const system = Make(Burst);
    int stopped = 0;
    // The first stop replays the system and the second destroys it, both from inside its own
    // event. Each run lasts at most 0.4 seconds, so two fit into the 2 seconds stepped.
    const Subscription subscription = system->OnStopped.Subscribe([&] {
        if (++stopped == 1)
            system->Play();
        else
            Destroy(system->Object());
    });
    system->Play();
    engine.StepSeconds(2);
    EXPECT_EQ(stopped, 2);
    EXPECT_TRUE(engine.Log().empty());
}

// Shadows fly along with what casts them, whatever else differs between the two.
TEST(Particles, WithEqualSeedsMoveAlike) {
    TestEngine engine;
    ParticleSystem* const one = Make(
        R"({"Seed": 12, "Rate": 40, "Speed": [1, 5], "Lifetime": [0.5, 2], "Gravity": [0, -3], "Shape": "Circle"})");
    // Its random colours and start frame must not shift the random values that decide motion, or
    // the two would drift apart.
    ParticleSystem* const shadow =
        Make(R"({"Seed": 12, "Rate": 40, "Speed": [1, 5], "Lifetime": [0.5, 2], "Gravity": [0, -3], "Shape": "Circle",
        "StartColor": "#000000", "StartColorMax": "#40404080", "StartFrame": [0, 1]})");
    ParticleSystem* const other = Make(
        R"({"Seed": 13, "Rate": 40, "Speed": [1, 5], "Lifetime": [0.5, 2], "Gravity": [0, -3], "Shape": "Circle"})");
    engine.StepSeconds(0.8f);
    EXPECT_GT(one->ParticleCount(), 10);
    // Compared without tolerance: equal seeds must give the very same positions.
    EXPECT_EQ(one->Bounds(), shadow->Bounds());
    EXPECT_NE(one->Bounds(), other->Bounds());
}

// Purely random directions would sometimes leave half of the circle empty.
TEST(Particles, BurstToAllSides) {
    TestEngine engine;
    ParticleSystem* const system = Make(
        R"({"Bursts": [{"Count": 12}], "Speed": 5, "Lifetime": 0.3, "Shape": "Circle", "ShapeRadius": 0, "ParticleSize": 0,
        "PlayOnEnable": false})");
    for (uint32_t seed = 1; seed <= 20; ++seed) {
        system->SetSeed(seed);
        system->Play();
        engine.StepSeconds(0.2f);
        const Rect bounds = system->Bounds();
        // At speed 5 a particle is about 1 unit out after 0.2 seconds. A reach of 0.8 on each side
        // therefore asks for a particle within about 37 degrees of each axis direction.
        for (const float reach : {-bounds.min.x, -bounds.min.y, bounds.max.x, bounds.max.y})
            EXPECT_GT(reach, 0.8f) << seed;
        // Particles live for 0.3 seconds and would otherwise still count in the bounds of the next
        // seed.
        system->Stop(StopMode::StopAndClear);
    }
}

TEST(Particles, FollowTheirSpace) {
    TestEngine engine;
    SceneObject* const boat = CreateObject("Boat");
    struct Case {
        SimulationSpace space;
        float x;
    };
    // The particle is born with everything at 0. Then the system moves to 10 and the boat to 3: a
    // local particle goes along to 10, one in the world stays at 0, and one in the boat's space
    // goes to 3.
    for (const auto& [space, x] :
         {Case{SimulationSpace::Local, 10}, Case{SimulationSpace::World, 0}, Case{SimulationSpace::Custom, 3}}) {
        ParticleSystem* const system = Make(R"({"Bursts": [{"Count": 1}], "Speed": 0, "ParticleSize": 0})");
        system->SetSimulationSpace(space, boat);
        engine.Step(2);
        system->Object()->SetLocalX(10);
        boat->SetLocalX(3);
        engine.Step();
        EXPECT_FLOAT_EQ(system->Bounds().Center().x, x) << EnumName(space);
        // Puts the boat back, so that the next case also starts from 0.
        boat->SetLocalX(0);
    }
}

// Emission by time, also over long frames; a looping one goes on until it is stopped.
TEST(Particles, AreEmittedAsOftenAsAsked) {
    struct Case {
        const char* fields;
        float seconds;
        int count;
    };
    // A lifetime of 100 lets nothing die, so the count is the total emitted. With a delay of 0.5,
    // 1.5 seconds at 30 make 45; at double speed, 2 seconds make 120. Bursts without a rate emit
    // nothing besides: 3 particles in 2 cycles make 6. Looping every 0.5, bursts at 0, 0.5, 1 and
    // 1.5 make 12.
    const Case cases[] = {
        {R"({"Lifetime": 100})", 2, 10},  // the default: 10 a second, for one second
        {R"({"Lifetime": 100, "Rate": 30, "Looping": true})", 2, 60},
        {R"({"Lifetime": 100, "Rate": 30, "StartDelay": 0.5, "Looping": true})", 2, 45},
        {R"({"Lifetime": 100, "Rate": 30, "Looping": true, "SimulationSpeed": 2})", 2, 120},
        {R"({"Lifetime": 100, "Rate": 30, "Emitting": false})", 2, 0},
        {R"({"Lifetime": 100, "Bursts": [{"Count": 3, "Cycles": 2, "Interval": 0.5}]})", 3, 6},
        {R"({"Lifetime": 100, "Bursts": [{"Count": 3}], "Duration": 0.5, "Looping": true})", 1.9f, 12},
        {R"({"Lifetime": 100, "Rate": 1000000, "Looping": true})", 1, 5000},  // a typo must not use up all memory
    };
    for (const auto& [fields, seconds, count] : cases) {
        SCOPED_TRACE(fields);
        TestEngine engine;
        const ParticleSystem* const system = Make(fields);
        // Frames of 0.1 seconds; the margin of 0.01 keeps rounding in the sum from adding one
        // more.
        for (float time = 0; time < seconds - 0.01f; time += 0.1f) engine.StepUneven(0.1f);
        EXPECT_NEAR(system->ParticleCount(), count, 1);
    }
}
