/*
 * Plays the part of a player and an input method: text, compositions and keys go into InputSystem,
 * the engine steps, and the handlers of Scene write what the field reports into one string.
 * "~Ann.Ann" therefore means a change to "Ann" and then the end of editing with "Ann". Type,
 * Compose and Press empty that string before they feed their input, so their results hold the
 * events of one step. Input fed directly to InputSystem waits for the next step and is reported
 * together with what follows it.
 */
#include "engine/input/InputField.h"

#include "engine/input/InputSystem.h"
#include "engine/platform/Files.h"
#include "engine/render/Camera.h"
#include "engine/test/TestEngine.h"
#include "engine/util/Json.h"

// Receives OnEndEdit through the binding in the template, which names the object and the method.
// It appends, so a second call would show as "AnnAnn".
class InputListener : public Component {
public:
    static void Describe(Description<InputListener>& d) { METHOD(Hear); }
    void Hear(const std::string& text) { heard += text; }
    std::string heard;
};
REGISTER_COMPONENT(InputListener);

namespace {

constexpr const char* Template = R"({ "name": "Name", "components": [
    { "type": "InputField", "Text": "Label", "Placeholder": "Hint", "CharacterLimit": 8,
      "OnEndEdit": { "object": "Ear", "method": "Hear" } } ],
  "children": [ { "name": "Ear", "components": [ { "type": "InputListener" } ] },
                { "name": "Label", "components": [ { "type": "Text", "Size": [4, 1] } ] },
                { "name": "Hint", "components": [ { "type": "Text", "Text": "Your name" } ] } ] })";

// A camera and one field made from the template. The template is written to the persistent folder,
// and both folders are then pointed there so that loading by name finds it.
struct Scene {
    Scene() {
        const std::string folder = Files::PersistentFolder();
        Files::Write(folder + "/Prefabs/Name.json", Template);
        Files::SetFolders(folder, folder);
        CreateObject("Camera")->AddComponent<Camera>();
        field = Add();
    }
    InputField* Add() {
        InputField* const made = Instantiate(LoadTemplate<InputField>("Name"));
        // The handlers capture this, so a Scene must stay where it was built. All fields share one
        // string, which makes the order of events across two fields visible.
        subscriptions.push_back(made->OnChanged.Subscribe([this](const std::string& text) { events += "~" + text; }));
        subscriptions.push_back(made->OnEndEdit.Subscribe([this](const std::string& text) { events += "." + text; }));
        return made;
    }
    std::string Type(const std::string& text) {
        events.clear();
        InputSystem::FeedText(text);
        engine.Step();
        return events;
    }
    std::string Compose(const std::string& text) {
        events.clear();
        InputSystem::FeedComposition(text);
        engine.Step();
        return events;
    }
    // The label's text, which can differ from the field's own: it includes what is being composed
    // and may be only a part of a long text.
    std::string Shown() const { return field->Object()->Find("Label")->GetComponent<Text>()->GetText(); }
    std::string Press(InputSystem::Key key) {
        events.clear();
        InputSystem::FeedKey(key);
        engine.Step();
        return events;
    }

    // Declared first, so the engine exists before the constructor creates objects and is destroyed
    // after the subscriptions.
    TestEngine engine;
    InputField* field = nullptr;
    std::vector<Subscription> subscriptions;
    std::string events;  // ~ changed, . ended
};

using Key = InputSystem::Key;

}  // namespace

TEST(InputField, RaisesEventsOnlyForTypedText) {
    Scene scene;
    InputField& field = *scene.field;
    EXPECT_EQ(scene.Type("lost"), "");  // not focused
    field.SetText("Ann");
    field.Activate();
    EXPECT_EQ(scene.Type("a"), "~Anna");
    EXPECT_EQ(scene.Press(Key::Backspace), "~Ann");
    EXPECT_EQ(scene.Press(Key::Return), ".Ann");
    EXPECT_EQ(field.Object()->Find("Ear")->GetComponent<InputListener>()->heard, "Ann");  // bound in the template
    EXPECT_FALSE(field.IsFocused());
    EXPECT_EQ(Keyboard::GetStatus(), Keyboard::Status::Done);

    // The text is "Ann" when this editing begins, and that is what Escape must bring back.
    field.Activate();
    EXPECT_EQ(scene.Type("ika"), "~Annika");
    EXPECT_EQ(scene.Press(Key::Escape), "~Ann.Ann");  // the old text is back
    EXPECT_EQ(Keyboard::GetStatus(), Keyboard::Status::Cancelled);
}

TEST(InputField, TheLimitNeverSplitsACharacter) {
    Scene scene;
    scene.field->Activate();
    EXPECT_EQ(scene.Type("1234567👍"), "~1234567");  // eight units; the thumb needs two
    // Seven units are taken, so the thumb does not fit. The "8" would, but nothing behind a
    // character that was refused is typed.
    EXPECT_EQ(scene.Type("👍8"), "");
    EXPECT_EQ(scene.Press(Key::Backspace), "~123456");
    // Six units and two for the thumb fill the field. The bytes behind it begin a UTF-8 sequence
    // that never ends, and they leave no trace.
    EXPECT_EQ(scene.Type("👍\xF0\x9F"), "~123456👍");
    EXPECT_EQ(scene.Press(Key::Backspace), "~123456");
}

TEST(InputField, APastedAccentJoinsItsLetter) {
    Scene scene;
    scene.field->Activate();
    EXPECT_EQ(scene.Type("Jose\u0301"), "~José");
    // "José" takes four units once its accent is joined. Four of the five new letters fill the
    // field to eight, although each arrives as two characters.
    EXPECT_EQ(scene.Type("e\u0301e\u0301e\u0301e\u0301e\u0301"), "~Josééééé");  // the limit counts what is left
}

TEST(InputField, BackspaceRemovesAWholeEmojiButOneSignOfAWord) {
    Scene scene;
    // Zero means no limit.
    scene.field->SetCharacterLimit(0);
    // Typed text and what one Backspace leaves of it. The four flag signs, for example, form two
    // flags, and only the last pair goes, while the Hindi word loses just its last vowel sign.
    const std::pair<const char*, const char*> cases[] = {
        {"a❤️", "a"},
        {"👋👋🏽", "👋"},
        {"👨‍👩‍👧", ""},
        {"🇰🇷🇫🇷", "🇰🇷"},
        {"11️⃣", "1"},
        {"a🏴󠁧󠁢󠁥󠁮󠁧󠁿", "a"},
        {"©1", "©"},
        {"😀é", "😀"},
        {"\uE600\uE601\u200D", "\uE600"},  // texts draw these as emoji
        {"हिन्दी", "हिन्द"},
        {"क्‍ष", "क्‍"},
        {"ขี้", "ขี"},
        {"x̱́", "x̱"},
        {"하", ""},
    };
    for (const auto& [typed, left] : cases) {
        SCOPED_TRACE(typed);
        scene.field->SetText("");
        scene.field->Activate();
        scene.Type(typed);
        scene.Press(Key::Backspace);
        EXPECT_EQ(scene.field->GetText(), left);
    }
    // Backspace may deal with the broken bytes at the end but must not take the emoji in front of
    // them.
    scene.field->SetText("👍\xF0\x9F");  // not typed, but stored so
    scene.Press(Key::Backspace);
    EXPECT_TRUE(scene.field->GetText().starts_with("👍"));
}

TEST(InputField, ShowsWhatIsComposedButCountsOnlyWhatIsTyped) {
    Scene scene;
    const SceneObject& hint = *scene.field->Object()->Find("Hint");
    scene.field->Activate();
    scene.Compose("ㅎ");
    // Each composition replaces the one before and raises no event, yet it hides the hint.
    EXPECT_EQ(scene.Compose("한"), "");
    EXPECT_EQ(scene.Shown(), "한");
    EXPECT_FALSE(hint.IsActive());
    EXPECT_EQ(scene.Compose(""), "");
    EXPECT_EQ(scene.Shown(), "");
    EXPECT_TRUE(hint.IsActive());

    scene.Type("가");
    // Nine characters are composed behind one typed character, so the limit of eight leaves room
    // to show seven.
    scene.Compose("かんじかんじかんじ");
    EXPECT_EQ(scene.Press(Key::Backspace), "");    // the input method changes its text itself
    EXPECT_EQ(scene.Shown(), "가かんじかんじか");  // up to the limit
    EXPECT_EQ(scene.field->GetText(), "가");
    EXPECT_EQ(scene.Type("漢字"), "~가漢字");
    scene.Compose("");
    EXPECT_EQ(scene.Shown(), "가漢字");
}

// The last syllable of a Korean text is still being composed when the player taps on.
TEST(InputField, TypesWhatIsComposedOnceWhenTheEditingEnds) {
    Scene scene;
    // Ways to end the editing and the events each must raise. All but Escape type the composed
    // syllable first; Escape returns to the empty text from before, hence a change and an end
    // without any letters.
    const std::pair<std::function<void()>, const char*> ends[] = {
        {[] { InputSystem::FeedKey(Key::Return); }, "~a하.a하"}, {[&] { scene.engine.Tap({1, 3}); }, "~a하.a하"},
        {[&] { scene.field->Deactivate(); }, "~a하.a하"},        {InputSystem::CancelAll, "~a하.a하"},
        {[] { InputSystem::FeedKey(Key::Escape); }, "~."},
    };
    for (const auto& [end, events] : ends) {
        scene.field->SetText("");
        scene.field->Activate();
        scene.Type("a");
        scene.Compose("하");
        end();
        // The field has already dealt with the syllable by now. Taking it from the input method as
        // well would give "a하하", or "하" after Escape.
        InputSystem::FeedComposition("");
        InputSystem::FeedText("하");  // the input method finishes too
        scene.engine.Step(2);
        // Compose was the last call to empty the string, so it covers the ending and both steps
        // after it.
        EXPECT_EQ(scene.events, events);
        // Nothing of the old composition may show up when the field is used again.
        scene.field->Activate();
        scene.engine.Step();
        EXPECT_EQ(scene.Shown(), scene.field->GetText());
        scene.field->Deactivate();
    }
}

TEST(InputField, ComposedTextStaysInFrontOfTheKeyThatFinishedIt) {
    Scene scene;
    scene.field->Activate();
    scene.Type("안");
    scene.Compose("녕");
    // The space arrives before the syllable that it finished. The field must put the composed text
    // in front of it and then not type the same syllable again.
    InputSystem::FeedText(" ");
    InputSystem::FeedComposition("");
    InputSystem::FeedText("녕");
    EXPECT_EQ(scene.Type("하"), "~안녕 하");
    // The same syllable typed later counts as new; only the one that finished the composition is
    // left out.
    EXPECT_EQ(scene.Type("녕"), "~안녕 하녕");
}

TEST(InputField, ALongCompositionIsTypedInPartsThatStayInOrder) {
    Scene scene;
    scene.field->SetCharacterLimit(0);
    scene.field->Activate();
    // The next composition follows at once if the player types on without a pause.
    scene.Compose("明日の天気はいいでしょうか");
    // The composition arrives in two pieces, which together must be taken as one. The one that
    // follows is shown behind them.
    InputSystem::FeedText("明日の天気はいいでし");
    InputSystem::FeedText("ょうか");
    scene.Compose("わ");
    EXPECT_EQ(scene.Shown(), "明日の天気はいいでしょうかわ");
    EXPECT_EQ(scene.Type("わ"), "~明日の天気はいいでしょうかわ");

    // Some input methods type the beginning of a composition while its rest goes on.
    scene.field->SetText("");
    scene.Compose("我們是");
    // The composition shrinks to its rest before the beginning is typed, so "我" must end up in
    // front of what is still composed.
    InputSystem::FeedComposition("們是");
    EXPECT_EQ(scene.Type("我"), "~我");
    InputSystem::FeedComposition("");
    EXPECT_EQ(scene.Type("們是"), "~我們是");
}

TEST(InputField, AHandlerMayCleanTheText) {
    Scene scene;
    InputField& field = *scene.field;
    // Changes the text from inside the event that reports it. SetText raises no event of its own
    // here, otherwise "~ab" would follow "~a#b".
    const Subscription cleaning = field.OnChanged.Subscribe([&](const std::string& text) {
        std::string clean = text;
        std::erase(clean, '#');
        field.SetText(clean);
    });
    field.Activate();
    EXPECT_EQ(scene.Type("a#b"), "~a#b");
    // The new letter follows "ab", so the field kept the cleaned text.
    EXPECT_EQ(scene.Type("c"), "~abc");
}

TEST(InputField, LosesFocusToAnotherFieldATouchElsewhereOrDestruction) {
    Scene scene;
    InputField* const other = scene.Add();
    scene.field->Activate();
    scene.Type("a");
    other->Activate();
    // Type empties the string after Activate, yet ".a" is there: the end of the first field's
    // editing is reported in the next step, ahead of the other field's change.
    EXPECT_EQ(scene.Type("b"), ".a~b");
    EXPECT_TRUE(other->IsFocused());

    scene.events.clear();
    scene.engine.Tap({1, 0.2f});  // on its text
    EXPECT_TRUE(other->IsFocused());
    scene.engine.Tap({1, 3});
    EXPECT_EQ(scene.events, ".b");
    EXPECT_FALSE(Keyboard::IsVisible());

    other->Activate();
    // The keyboard must go at once, without another step.
    other->Object()->SetActive(false);
    EXPECT_FALSE(Keyboard::IsVisible());
}

TEST(InputField, HidesTheHintAndShowsTheEndOfALongText) {
    Scene scene;
    scene.field->SetCharacterLimit(0);
    SceneObject& object = *scene.field->Object();
    Text& label = *object.Find("Label")->GetComponent<Text>();
    EXPECT_TRUE(object.Find("Hint")->IsActive());
    scene.field->Activate();
    // In an empty field the caret stands left of the hint.
    EXPECT_LT(object.Find("Label/Caret")->Position().x, object.Find("Hint")->GetComponent<Text>()->Bounds().min.x);
    // Far wider than the label's four units. While it is edited the end must be seen, and
    // afterwards the beginning. The tag has to appear as plain letters, because players may type
    // one.
    scene.Type("<size=99>W" + std::string(40, 'i') + "mmmmmmmmmmmmmmmmmmmmmmmmmmmend");
    EXPECT_FALSE(object.Find("Hint")->IsActive());
    EXPECT_TRUE(label.GetText().ends_with("mend"));
    EXPECT_LE(label.PreferredWidth(), 4);
    scene.field->Deactivate();
    EXPECT_TRUE(label.GetText().starts_with("<size=99>W"));
    EXPECT_LE(label.PreferredWidth(), 4);
}
