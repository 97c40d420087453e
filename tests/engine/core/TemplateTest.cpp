/*
 * Checks how JSON files become templates, how templates are copied into the scene, and how faulty
 * files are reported. Tests write their files below a packaged folder, load them with
 * `LoadTemplate` and look at the copies made by `Instantiate`. The loaded object is a prototype
 * outside the scene: changes to it show up in later copies, while changes to a copy leave it
 * alone. `Lamp` and `Door` provide the kinds of fields to read, from plain numbers to references,
 * nested records and calls.
 */
#include "engine/animation/Animator.h"
#include "engine/assets/TemplateLoader.h"
#include "engine/platform/Files.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/test/TestEngine.h"

namespace {

// Files give these values by name, so "Cross" is read as the value 5.
NAMED_ENUM(Mood, Calm, Cross = 5);

struct Line {
    std::string text;
    float seconds = 1;
    static void Describe(Description<Line>& d) {
        // The key is spelled out and used as it is, while `FIELD(power)` of a `Lamp` is read from
        // "Power".
        d.Field("text", &Line::text);
        d.Field("seconds", &Line::seconds);
    }
};

// Not a component itself. It lets `Door` refer to a component by what it can do.
class ILamp {
public:
    virtual ~ILamp() = default;
    virtual int Light() = 0;
};

}  // namespace

namespace {

class Lamp : public Component, public ILamp {
public:
    static void Describe(Description<Lamp>& d) {
        FIELD(power);
        // Makes the method known by name, so that a `BoundCall` in a file can refer to it.
        METHOD(OnHit);
    }
    int Light() override { return power; }
    void OnHit(int by) { power -= by; }
    void OnCreate() override { ++created; }
    int power = 1;
    // Shared by all lamps and never reset by the engine, so a test sets it to 0 before it counts.
    static inline int created = 0;
};
REGISTER_COMPONENT(Lamp);

/// Lamps that hang side by side.
struct Row {
    std::vector<Ref<Lamp>> lamps;
    static void Describe(Description<Row>& d) { FIELD(lamps).Optional(); }
};

class Door : public Component {
public:
    static void Describe(Description<Door>& d) {
        FIELD(lamp);
        FIELD(lamps).Optional();
        FIELD(rows).Optional();
        FIELDS(mood, lines, tint);
        FIELD(next).Optional();
        FIELD(call).Optional();
    }
    // Looked up by interface: the path in the file must lead to an object with a component that
    // implements `ILamp`.
    Ref<ILamp> lamp;
    std::vector<Ref<Lamp>> lamps;
    std::vector<Row> rows;
    Mood mood = Mood::Calm;
    std::vector<Line> lines;
    Color tint;
    Template<Door> next;
    BoundCall call;
};
REGISTER_COMPONENT(Door);

class Chain : public DataAsset {
public:
    static void Describe(Description<Chain>& d) { FIELD(next); }
    // An asset can name another of its own class, so files can form a circle.
    Asset<Chain> next;
};
REGISTER_DATA_ASSET(Chain);

class Templates : public testing::Test {
protected:
    // Runs after `engine` and `folder` are set up, in that order, so the folders are set on a
    // running engine.
    Templates() { Files::SetFolders(folder, Files::PersistentFolder()); }
    void Write(const std::string& path, const std::string& json) { Files::Write(folder + "/" + path + ".json", json); }

    TestEngine engine;
    const std::string folder = Files::PersistentFolder() + "/packaged";
};

// Paths start at the object that holds the component: "Arm/Lamp" is a grandchild and "." the door
// itself. The last two digits of the tint are its alpha, hexadecimal 80 or 128 of 255.
constexpr const char* DoorFile = R"({ "name": "Door", "layer": "Dialog", "components": [
    { "type": "Door", "Lamp": "Arm/Lamp", "Lamps": ["Arm/Lamp", "."], "Mood": "Cross", "Lines": [{"text": "Hello", "seconds": 2}], "Tint": "#FF000080",
      "Next": "Door", "Call": {"object": "Arm/Lamp", "method": "OnHit", "argument": 3} },
    { "type": "Lamp", "Power": 9 } ],
  "children": [ { "name": "Arm", "position": [1, 2], "children": [
    { "name": "Lamp", "scale": 0.5, "components": [ { "type": "Lamp", "Power": 4 }, { "type": "SpriteRenderer", "Sprite": null, "Order": 3 } ] } ] } ] })";

TEST_F(Templates, AreLoadedBoundAndCopied) {
    Write("Prefabs/Door", DoorFile);
    Lamp::created = 0;
    const auto door = LoadTemplate<Door>("Prefabs/Door");
    ASSERT_TRUE(door);
    EXPECT_EQ(Lamp::created, 0) << "a prototype's hooks never run";
    // Written into the prototype, so the copy made below has two lines where the file has one.
    door->lines.push_back({"Bye", 1});  // its fields can be written

    Door* const copy = Instantiate(door);
    // One lamp sits on the door itself and one at "Arm/Lamp"; the prototype's own two do not
    // count.
    EXPECT_EQ(Lamp::created, 2);
    EXPECT_EQ(copy->lamp->Light(), 4);
    ASSERT_EQ(copy->lamps.size(), 2u);
    // From the lamp up over "Arm" to the copy: the reference leads into the copy and not back to
    // the prototype.
    EXPECT_EQ(copy->lamps[0]->Object()->Parent()->Parent(), copy->Object());
    EXPECT_EQ(copy->lamps[1]->power, 9);
    EXPECT_EQ(copy->mood, Mood::Cross);
    EXPECT_EQ(copy->lines.size(), 2u);
    EXPECT_NEAR(copy->tint.a, 0.5, 0.01);
    // Calls `OnHit(3)` on the copy's lamp, which goes from 4 to 1 while the prototype's stays at
    // 4.
    copy->call.Invoke();
    EXPECT_EQ(copy->lamp->Light(), 1);
    EXPECT_EQ(door->lamp->Light(), 4);
    EXPECT_EQ(copy->lamps[0]->GetComponent<SpriteRenderer>()->LayerId(), SortingLayers::IdOf("Dialog"))
        << "from the nearest layer above";
    EXPECT_TRUE(copy->next) << "templates may name themselves";
    // The component must be on the root object. This template has a `SpriteRenderer` only further
    // down, so the result is empty.
    EXPECT_FALSE(LoadTemplate<SpriteRenderer>("Prefabs/Door"));
    EXPECT_FALSE(LoadTemplate<Door>("Prefabs/Missing"));
}

TEST_F(Templates, AreReusedWithChanges) {
    Write("Prefabs/Door", DoorFile);
    // Each key in "set" names an object path, a component and a field. Without a path it means the
    // root of the reused template, and `Object` stands for the object itself.
    Write("Prefabs/House",
          R"({ "name": "House", "children": [ { "name": "Front", "template": "Door", "position": [5, 0],
        "set": { "Arm/Lamp:Lamp.Power": 20, "Arm:Object.active": false, "Door.Mood": "Calm" },
        "children": [ { "name": "Mat" } ] } ] })");
    SceneObject* const house = Instantiate(LoadTemplate<SceneObject>("House"));
    Door* const front = house->Find("Front")->GetComponent<Door>();
    EXPECT_EQ(front->lamp->Light(), 20);
    EXPECT_EQ(front->mood, Mood::Calm);
    EXPECT_FALSE(house->Find("Front/Arm")->IsActive());
    EXPECT_TRUE(house->Find("Front/Mat"));
    // The changes belong to the house alone; the door template keeps its power of 4.
    EXPECT_EQ(LoadTemplate<Door>("Door")->lamp->Light(), 4);

    Write("Materials/Red", R"({ "shader": "Sprite" })");
    Write("Prefabs/Red",
          R"({ "name": "Red", "components": [ { "type": "SpriteRenderer", "Material": "Materials/Red" } ] })");
    // Null in "set" is a change of its own: it clears the material that "Red" gives.
    Write("Prefabs/Plain", R"({ "name": "Plain", "template": "Red", "set": { "SpriteRenderer.Material": null } })");
    EXPECT_TRUE(LoadTemplate<SpriteRenderer>("Red")->SharedMaterial());
    EXPECT_FALSE(LoadTemplate<SpriteRenderer>("Plain")->SharedMaterial());
}

TEST_F(Templates, MayHaveSeveralComponentsOfOneClass) {
    Write("Prefabs/Two",
          R"({ "name": "Two", "components": [ { "type": "Lamp", "Power": 1 }, { "type": "Lamp", "Power": 2 } ] })");
    // Components are matched with those of the reused template by type and in order. The first
    // lamp gives no power and keeps 1, the second changes 2 to 5, and the third has no counterpart
    // and is added with 6.
    Write(
        "Prefabs/Three",
        R"({ "name": "Three", "template": "Two", "components": [ { "type": "Lamp" }, { "type": "Lamp", "Power": 5 }, { "type": "Lamp", "Power": 6 } ] })");
    std::string powers;
    for (const char* name : {"Two", "Three"})
        for (const Lamp* lamp : Instantiate(LoadTemplate<SceneObject>(name))->GetComponentsBelow<Lamp>())
            powers += std::to_string(lamp->power);
    // "12" comes from the first template and "156" from the second.
    EXPECT_EQ(powers, "12156");
}

TEST_F(Templates, AreNoPartOfTheScene) {
    Write("Prefabs/Door", DoorFile);
    const auto door = LoadTemplate<Door>("Door");
    // This call and the `SetParent` below are both refused with a log entry each, and the template
    // can still be copied afterwards.
    Destroy(door->Object());  // destroying a template by mistake
    door->Object()->SetParent(CreateObject("Scene"));
    engine.Step();
    EXPECT_EQ(engine.Log().size(), 2u);
    EXPECT_TRUE(Instantiate(door));
}

TEST_F(Templates, EveryErrorIsReportedWithItsLocation) {
    Write("Prefabs/Bad", R"({ "name": "Bad", "sise": 1, "components": [ { "type": "Zebra" },
        { "type": "Door", "Mood": "Happy", "Lamp": "Arm", "Lines": [{"text": 5}], "Colour": 1, "Next": "Nowhere" } ],
        "children": [ { "name": "Arm" }, { "name": "Arm" } ] })");
    Write(
        "Prefabs/Kinds",
        R"({ "name": "Kinds", "active": "yes", "touchLayer": "Nothing", "components": { "type": "Lamp" }, "children": [ 5, {
        "name": "Door", "template": "Bad", "set": { "Door.Lamps": ["Arm"], "Door.Rows": [ {}, { "Lamps": ["Arm"] } ] }, "remove": [ "Arm" ],
        "components": [ { "type": "Door", "Lamps": ["."], "Rows": [] } ] } ] })");
    // "Egg" and "Hen" reuse each other, so loading has to notice the circle instead of following
    // it forever. "Egg" also has two children that both take the name "Hen".
    Write("Prefabs/Egg", R"({ "name": "Egg", "children": [ { "template": "Hen" }, { "template": "Hen" } ] })");
    Write(
        "Prefabs/Hen",
        R"({ "name": "Hen", "components": [ { "type": "Door", "Call": { "object": ".", "method": "OnHti", "argment": 1 } } ], "children": [ { "template": "Egg" } ] })");
    // The same kind of circle between two data assets, each named by the other.
    Write("ScriptableObjects/One", R"({ "type": "Chain", "Next": "ScriptableObjects/Other" })");
    Write("ScriptableObjects/Other", R"({ "type": "Chain", "Next": "ScriptableObjects/One" })");
    Write("Materials/Odd", R"({ "shader": "Sprit" })");
    Write("Animations/Odd", R"({ "clips": { "A": { "length": "long" } } })");
    // Ends in the middle of a key, so the text cannot be parsed at all and the error gives a line
    // instead of a field.
    Write("Prefabs/Cut", R"({ "name": "Cut", "children": [ { "na)");
    std::string all;
    for (const std::string& problem : CheckAssets()) all += problem + "\n";
    // Each text must occur somewhere in the collected problems. Their order does not matter, and
    // further problems do not fail the test.
    for (const char* expected : {"unknown key sise",
                                 "Zebra: unknown component",
                                 "Door.Mood: unknown value \"Happy\"",
                                 "nothing of that type at Arm",
                                 "Lines[0].text: not a text",
                                 "unknown field Colour",
                                 "two children are called Arm",
                                 "Door.Next: missing template Nowhere",
                                 "Prefabs/Cut: line 1",
                                 "Kinds: : active is not true or false",
                                 "unknown touch layer Nothing",
                                 "components is not a list",
                                 "a child is not an object: 5",
                                 "Materials/Odd: unknown shader \"Sprit\"",
                                 "Animations/Odd: clip A: length is not a number",
                                 "Prefabs/Egg: reuses itself",
                                 "two children are called Hen",
                                 "Door.Call: no method OnHti at .",
                                 "Door.Call: unknown key argment",
                                 "ScriptableObjects/Other: refers to itself"})
        EXPECT_NE(all.find(expected), all.npos) << expected << " not in\n" << all;

    Door* const door = Instantiate(LoadTemplate<Door>("Prefabs/Bad"));  // works without the faulty parts
    // "Arm" exists but has no component that is an `ILamp`, so the reference stays empty.
    EXPECT_FALSE(door->lamp);
    // Remembered so that the second copy can be shown to add no line.
    const size_t lines = engine.Log().size();
    EXPECT_GT(lines, 4u);
    Instantiate(LoadTemplate<Door>("Prefabs/Bad"));
    EXPECT_EQ(engine.Log().size(), lines) << "told once";

    // Asks three times for the template that does not exist; only one more line may come of it.
    for (int i = 0; i < 3; ++i) EXPECT_FALSE(door->next);
    EXPECT_EQ(engine.Log().size(), lines + 1) << "one that a field names and that is missing, too";
}

TEST(Describe, RecordsBecomeJsonAndBack) {
    const Line line{"Say \"hi\"", 2.5f};
    EXPECT_EQ(ToJsonText(line), R"({"text":"Say \"hi\"","seconds":2.5})");
    Line read;
    // An unknown key does not make the read fail, and a field that the text leaves out keeps its
    // value, here the default of 1 second.
    EXPECT_TRUE(FromJsonText(R"({"text":"x","other":1})", read));
    EXPECT_EQ(read.text, "x");
    EXPECT_EQ(read.seconds, 1);
    EXPECT_FALSE(FromJsonText("{", read));
}

}  // namespace
