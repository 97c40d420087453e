/*
 * Turns the JSON of an animator file into lists that refer to each other by index, and answers the
 * small questions playback has about them: a track's value at a time, whether a condition holds,
 * which state has an id. Clips load first, then parameters, then layers, because states look up
 * clips and transitions look up parameters and states. A problem in the content is reported and
 * the affected part is dropped or given a default, while loading goes on. The reports become the
 * file's faults. Since lists are linked by index, removing or reordering entries afterwards would
 * break the links.
 */
#include "engine/animation/AnimatorFile.h"

#include "engine/core/LoadContext.h"
#include "engine/platform/Files.h"

using Content = AnimatorFile::Content;

AnimatorFile::AnimatorFile() : content(std::make_unique<Content>()) {}
// Defined here because deleting the content needs its complete type, which the public header only
// declares.
AnimatorFile::~AnimatorFile() = default;
const std::vector<std::string>& AnimatorFile::Faults() const { return content->faults; }

// ---- values ----

ValueList::ValueList(const ValueOps& ops, size_t count)
    : _ops(&ops), _count(count), _bytes(new std::byte[count * ops.size]) {
    // Constructs every slot up front, so the destructor can destroy the full count even when
    // loading a track stops halfway.
    for (size_t i = 0; i < count; ++i) ops.create((*this)[i]);
}
ValueList::~ValueList() {
    // A moved-from list has a count of 0, so it destroys nothing and doesn't touch its null bytes.
    for (size_t i = 0; i < _count; ++i) _ops->destroy((*this)[i]);
}

// Picks the last key at or before the time and blends towards the one after it. The track must
// have a key, which LoadTrack ensures. The buffer is written only when two keys are blended, so
// callers must use the returned pointer.
const void* Content::Track::Evaluate(float time, const AnimatedProperty& property, void* buffer) const {
    size_t next = 0;
    while (next < keys.size() && keys[next].time <= time) ++next;
    // Before the first key its value already applies.
    if (next == 0) return values[0];
    const Key& key = keys[next - 1];
    if (next == keys.size() || key.holds || !property.IsBlended()) return values[next - 1];
    // The divisor can't be 0: the next key is later than the time, and this key is not. With keys
    // at 0.2 and 0.6, time 0.3 gives 0.1 / 0.4 = 0.25.
    const float share = (time - key.time) / (keys[next].time - key.time);
    property.Ops().blend(buffer, values[next - 1], values[next], ::Evaluate(key.ease, share, key.easeAmount));
    return buffer;
}

// Booleans are compared as numbers too: a test for true is Equal with 1.
bool Content::Condition::Holds(double now) const {
    switch (test) {
        case Test::Equal: return now == value;
        case Test::NotEqual: return now != value;
        case Test::Less: return now < value;
        case Test::LessOrEqual: return now <= value;
        case Test::Greater: return now > value;
        case Test::GreaterOrEqual: return now >= value;
    }
    return false;
}

int Content::Layer::FindState(StateId id) const {
    for (size_t i = 0; i < states.size(); ++i)
        if (states[i].id == id) return int(i);
    return -1;
}

// ---- loading ----

namespace {

class AnimatorLoader {
public:
    AnimatorLoader(Content& content, const std::string& path) : _content(content), _path(path) {
        _context.where = path;
    }

    void Load(const Json& json) {
        CheckKeys(json, {{"clips", Kind::Object}, {"parameters", Kind::Object}, {"layers", Kind::List}});
        for (const auto& [name, clip] : json["clips"].Members()) LoadClip(name, clip);
        for (const auto& [name, value] : json["parameters"].Members()) LoadParameter(name, value);
        for (const Json& layer : json["layers"].Items()) LoadLayer(layer);
        // Also reached when the listed layers were all dropped for having no states. The empty
        // object has no "states", so the clips become the states; without clips the list of layers
        // stays empty.
        if (_content.layers.empty()) LoadLayer(Json::Object());
    }
    // Moves the reports out of the context, so it has to come after everything that can report.
    void Finish() { _content.faults = std::move(_context.problems); }
    LoadContext& Context() { return _context; }

private:
    using Kind = Json::Kind;

    // Sets the place named by the reports that follow, for example the path and then ": clip Run,
    // events". It stays until the next call, so it is set again after nested loading.
    template <class... Where> void At(const Where&... where) {
        _context.where = _path + ": ";
        ((_context.where += where), ...);
    }
    // Null counts as left out. This only reports; the caller goes on with whatever it can read.
    void CheckKeys(const Json& json, std::initializer_list<KnownKey> known) {
        if (!json.IsObject() && !json.IsNull()) _context.Report("not an object: " + json.Dump());
        for (const auto& [key, value] : json.Members()) _context.IsKnown(key, value, known);
    }

    void LoadClip(const std::string& name, const Json& json) {
        At("clip ", name);
        CheckKeys(json,
                  {{"length", Kind::Number}, {"loop", Kind::Bool}, {"tracks", Kind::Object}, {"events", Kind::List}});
        Content::Clip clip{.name = name, .loops = json["loop"].Bool()};
        float last = 0;
        for (const auto& [address, keys] : json["tracks"].Members()) {
            At("clip ", name, ", ", address);
            if (!LoadTrack(address, keys, clip)) continue;
            // Both calls of back() rely on LoadTrack, which returns true only after adding a track
            // with a key. Keys are in order of time, so the last one is the latest.
            last = std::max(last, clip.tracks.back().keys.back().time);
        }
        At("clip ", name, ", events");
        for (const Json& event : json["events"].Items()) {
            if (!event[0].IsNumber() || !event[1].IsText()) {
                _context.Report("not an event like [0.2, \"OnHit\", 1]: " + event.Dump());
                continue;
            }
            clip.events.push_back({float(event[0].Number()), event[1].Text(), int(event[2].Integer())});
            last = std::max(last, clip.events.back().time);
        }
        // Playback walks the events with one index and needs ascending times. The stable sort
        // keeps events of the same time in file order.
        std::stable_sort(clip.events.begin(), clip.events.end(),
                         [](const auto& a, const auto& b) { return a.time < b.time; });
        At("clip ", name);
        // With the last key at 0.8, a length of 1 holds the pose for 0.2 seconds more. A length of
        // 0.5 is reported below but kept.
        clip.length = json.Has("length") ? float(json["length"].Number()) : last;
        if (clip.length < last) _context.Report("keys or events after its end");
        _content.clips.push_back(std::move(clip));
    }

    // Tracks with the same address share one entry in the properties, also across clips, so
    // playback finds each target once for all of them. On false the caller leaves out the whole
    // track, not just the bad key.
    bool LoadTrack(const std::string& address, const Json& list, Content::Clip& clip) {
        size_t property = 0;
        while (property < _content.properties.size() && _content.properties[property].Address() != address) ++property;
        if (property == _content.properties.size()) {
            AnimatedProperty parsed;
            std::string reason;
            if (!parsed.Parse(address, reason)) return _context.Report(reason), false;
            _content.properties.push_back(std::move(parsed));
        }
        const ValueOps& ops = _content.properties[property].Ops();
        // The value list can't grow, so it gets a slot for each item now; slot and key share an
        // index.
        Content::Track track{property, {}, ValueList(ops, list.Size())};
        for (const Json& item : list.Items()) {
            if (!item[0].IsNumber() || item.Size() < 2)
                return _context.Report("not a key like [0.3, value, \"OutBack\"]: " + item.Dump()), false;
            Content::Key key{.time = float(item[0].Number()), .easeAmount = float(item[3].Number())};
            // "Hold" is tested first because it sets a flag and is not passed on as an easing. An
            // unknown easing is reported, but the key stays.
            if (item[2].Text() == "Hold")
                key.holds = true;
            else if (item.Size() > 2 && !ParseEnum(item[2].Text(), key.ease))
                _context.Report("unknown easing " + item[2].Dump());
            // Equal times are allowed and make a jump: Evaluate takes the later of the two keys.
            if (!track.keys.empty() && key.time < track.keys.back().time)
                return _context.Report("keys are not in order of time"), false;
            ops.load(track.values[track.keys.size()], item[1], _context, ops);
            track.keys.push_back(key);
        }
        if (track.keys.empty()) return _context.Report("no keys"), false;
        clip.tracks.push_back(std::move(track));
        return true;
    }

    // Values are stored as doubles, true as 1 and false as 0. A parameter with an unusable value
    // is reported but still added, so transitions that test it can be resolved.
    void LoadParameter(const std::string& name, const Json& value) {
        At("parameter ", name);
        const bool isTrigger = value.Text() == "trigger";
        if (!isTrigger && !value.IsBool() && !value.IsNumber())
            _context.Report("not true, false, a number or \"trigger\"");
        _content.parameters.push_back({name, name, isTrigger, value.IsBool() ? double(value.Bool()) : value.Number()});
    }

    void LoadLayer(const Json& json) {
        const std::string place = "layer " + std::to_string(_content.layers.size());
        At(place);
        CheckKeys(
            json,
            {{"name", Kind::Text}, {"default", Kind::Text}, {"states", Kind::Object}, {"transitions", Kind::List}});
        Content::Layer layer;
        for (const auto& [name, state] : json["states"].Members()) {
            At(place, ", state ", name);
            const bool isShort = state.IsText();
            if (!isShort) CheckKeys(state, {{"clip"}, {"speed", Kind::Number}});
            const Json& clip = isShort ? state : state["clip"];
            // A state may do without a clip; it gets -1, as does one whose clip is unknown. The
            // short form "Idle": "Run" means the same as an object with that clip and speed 1.
            layer.states.push_back({name, name, clip.IsNull() ? -1 : FindClip(clip.Text()),
                                    state.Has("speed") ? float(state["speed"].Number()) : 1});
        }
        if (!json.Has("states"))  // every clip becomes a state
            for (size_t i = 0; i < _content.clips.size(); ++i)
                layer.states.push_back({_content.clips[i].name, _content.clips[i].name, int(i)});
        At(place);
        // Playback enters the initial state without checking that it exists, so a layer without
        // states must not get into the list.
        if (layer.states.empty()) return _context.Report("no states");
        // An unknown default is reported and falls back to state 0.
        if (json.Has("default")) layer.initial = std::max(0, FindState(layer, json["default"].Text()));
        for (const Json& transition : json["transitions"].Items()) {
            At(place, ", transition ", transition.Dump());
            LoadTransition(transition, layer);
        }
        _content.layers.push_back(std::move(layer));
    }

    // Adds the transition only if both states and all conditions are resolved. Without one of its
    // conditions it would be followed too often.
    void LoadTransition(const Json& json, Content::Layer& layer) {
        CheckKeys(json, {{"from", Kind::Text},
                         {"to", Kind::Text},
                         {"atEnd", Kind::Bool},
                         {"blend", Kind::Number},
                         {"if", Kind::Object}});
        const std::string& from = json["from"].Text();
        Content::Transition transition{.atEnd = json["atEnd"].Bool(), .blend = float(json["blend"].Number())};
        transition.to = FindState(layer, json["to"].Text());
        // "*" keeps from at -1, meaning any state. An unknown name gives -1 as well, which is why
        // the last check compares the text again.
        if (from != "*") transition.from = FindState(layer, from);
        for (const auto& [name, value] : json["if"].Members()) {
            const auto parameter = std::find_if(_content.parameters.begin(), _content.parameters.end(),
                                                [&](const auto& known) { return known.name == name; });
            Content::Condition condition{.parameter = size_t(parameter - _content.parameters.begin())};
            if (parameter == _content.parameters.end())
                _context.Report("unknown parameter " + name);
            else if (!LoadTest(value, condition))
                _context.Report("not a test like true, 2 or \">0.5\": " + value.Dump());
            else {
                transition.hasTrigger |= parameter->isTrigger;
                transition.conditions.push_back(condition);
                continue;
            }
            return;
        }
        // A list without conditions counts as fulfilled, so such a transition would be followed in
        // every evaluation.
        if (!transition.atEnd && transition.conditions.empty())
            return _context.Report("neither \"atEnd\" nor \"if\" says when");
        if (transition.to >= 0 && (transition.from >= 0 || from == "*"))
            layer.transitions.push_back(std::move(transition));
    }

    // Reads true as Equal 1, 2 as Equal 2 and ">0.5" as Greater 0.5. A text without one of the
    // signs is refused, even if it is a number.
    static bool LoadTest(const Json& json, Content::Condition& condition) {
        if (!json.IsText()) {
            condition.value = json.IsBool() ? double(json.Bool()) : json.Number();
            return json.IsBool() || json.IsNumber();
        }
        using enum Content::Test;
        // The two-character signs must come first: "<=3" would otherwise match "<" and leave "=3",
        // which is no number.
        static constexpr std::pair<std::string_view, Content::Test> signs[] = {
            {"<=", LessOrEqual}, {">=", GreaterOrEqual}, {"!=", NotEqual}, {"<", Less}, {">", Greater}};
        for (const auto& [sign, test] : signs) {
            if (!json.Text().starts_with(sign)) continue;
            const Json number = Json::Parse(std::string_view(json.Text()).substr(sign.size()));
            condition.test = test;
            condition.value = number.Number();
            return number.IsNumber();
        }
        return false;
    }

    int FindClip(const std::string& name) {
        for (size_t i = 0; i < _content.clips.size(); ++i)
            if (_content.clips[i].name == name) return int(i);
        _context.Report("unknown clip " + name);
        return -1;
    }
    int FindState(const Content::Layer& layer, const std::string& name) {
        const int state = layer.FindState(name);
        if (state < 0) _context.Report("unknown state " + name);
        return state;
    }

    Content& _content;
    const std::string& _path;
    LoadContext _context;
};

// Returns null only if the text can't be read. Text that doesn't parse gives a file with a fault
// and no layers, so users of the asset get an object that plays nothing.
std::shared_ptr<AssetObject> LoadAnimatorFile(const std::string& path) {
    const auto text = Files::Read(Files::PackagedFolder() + "/" + path + ".json");
    if (!text) return nullptr;
    auto file = std::make_shared<AnimatorFile>();
    AnimatorLoader loader(*file->content, path);
    Json json;
    std::string error;
    if (Json::Parse(*text, json, &error) && json.IsObject())
        loader.Load(json);
    else
        loader.Context().Report(error.empty() ? "no animator file" : error);
    loader.Finish();
    for (const std::string& fault : file->content->faults) EngineLog::ErrorOnce(fault);
    return file;
}

// Exists for its constructor, which registers the loader during static initialization.
const struct Registration {
    Registration() { AssetStore::RegisterKind(typeid(AnimatorFile), LoadAnimatorFile); }
} registration;

}  // namespace

// ---- checking ----

std::vector<std::string> CheckAnimator(const AnimatorFile& file, const SceneObject& root) {
    const Content& content = *file.content;
    std::vector<std::string> problems;
    const auto report = [&](const std::string& what) { problems.push_back(file.Path() + ": " + what); };
    for (const AnimatedProperty& property : content.properties) {
        AnimatedProperty::Target target;
        std::string reason;
        if (!property.Find(root, target, reason)) report(property.Address() + ": " + reason);
    }
    for (const Content::Clip& clip : content.clips)
        for (const Content::Event& event : clip.events) {
            const MethodInfo* method = nullptr;
            // Events are looked up on the root alone, not on its children. The first component
            // that has the method decides whether its argument fits, since an event carries an
            // integer.
            for (const Component* component : root.Components())
                if (!method) method = component->Class().FindMethod(event.method);
            if (!method)
                report("clip " + clip.name + ": no method " + event.method + " on " + root.Name());
            else if (method->argument == MethodInfo::Argument::Text)
                report("clip " + clip.name + ": " + event.method + " takes a text");
        }
    return problems;
}
