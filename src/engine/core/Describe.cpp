/*
 * Holds the class registry and the functions behind the ValueOps tables, which load, save, copy,
 * check and blend values through untyped pointers. LoadFields and SaveFields walk a class's field
 * table and hand the address of a field to that field's operations; lists and records do the same
 * for their parts, so nesting needs no code of its own. Loading reports a problem to the
 * LoadContext and goes on with the next value. References are not resolved while loading: their
 * addresses and paths are queued in the context, so the values must stay in place until the queue
 * has been worked off.
 */
#include "engine/core/Describe.h"

#include "engine/assets/Template.h"
#include "engine/core/CloneContext.h"
#include "engine/core/LoadContext.h"
#include "engine/core/SceneObject.h"
#include "engine/core/World.h"
#include "engine/render/Sorting.h"

// ---- classes ----

static ClassInfo* Registered = nullptr;

// Links the class in at the head of the list. This allocates nothing, and `Registered` is null
// before dynamic initialisation starts, so static objects in different source files can register
// in whatever order they are constructed.
void ClassInfo::Register() {
    next = Registered;
    Registered = this;
}
ClassInfo* ClassInfo::First() { return Registered; }
ClassInfo* ClassInfo::Find(std::string_view name) {
    // The index is built by the first call and then kept, so a class registered after that call is
    // not found here. If two classes share a name, `emplace` keeps the one met first, which is the
    // one registered last.
    static const auto* const byName = [] {
        auto* const map = new std::unordered_map<std::string_view, ClassInfo*>();
        for (ClassInfo* info = Registered; info; info = info->next) map->emplace(info->name, info);
        return map;
    }();
    const auto found = byName->find(name);
    return found == byName->end() ? nullptr : found->second;
}

const ClassInfo& ClassInfo::Build() const {
    if (!built) {
        auto& self = const_cast<ClassInfo&>(*this);
        // Set before `describe` runs, so that a nested call returns the table as far as it is
        // filled instead of describing the class a second time.
        self.built = true;
        self.describe(self);
    }
    return *this;
}
const FieldInfo* ClassInfo::FindField(std::string_view field) const {
    // The first match wins. With `Base` called first in `Describe`, a base class's field comes
    // before one of the same name in the derived class.
    for (const FieldInfo& info : Build().fields)
        if (info.name == field) return &info;
    return nullptr;
}
const MethodInfo* ClassInfo::FindMethod(std::string_view method) const {
    for (const MethodInfo& info : Build().methods)
        if (info.name == method) return &info;
    return nullptr;
}

void MethodInfo::Call(Component& component, int number, const std::string& text) const {
    // The stored member pointer belongs to the class that declared the method, so `offset` moves
    // from the whole object to that base. Number and text are both passed on; `invoke` uses the
    // one that the method's signature takes, or neither.
    Guarded(std::string(name).c_str(), &component,
            [&] { invoke(component.Class().WholeOf(&component) + offset, method, number, text); });
}

// ---- plain values ----

namespace {

template <class T> void LoadNumber(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    if (!json.IsNumber()) return context.Report("not a number");
    if constexpr (std::is_floating_point_v<T>) {
        *static_cast<T*>(value) = T(json.Number());
    } else {
        const int64_t number = json.Integer();
        if (json.GetKind() != Json::Kind::Integer) return context.Report("not a whole number");
        // Converting to T and back shows whether the number fits: 200 becomes -56 as int8_t and is
        // reported, as is -1 for a uint32_t, which comes back as 4294967295. For uint64_t a
        // negative number is taken as its bit pattern, which is how SaveNumber writes values above
        // the int64_t range.
        if (!std::is_same_v<T, uint64_t> && int64_t(T(number)) != number) return context.Report("out of range");
        *static_cast<T*>(value) = T(number);
    }
}
template <class T> void SaveNumber(const void* value, Json& json, const ValueOps&) {
    if constexpr (std::is_floating_point_v<T>)
        json = Json(double(*static_cast<const T*>(value)));
    else
        json = Json(int64_t(*static_cast<const T*>(value)));
}
// Works in double and converts at the end: from 2 to 6 at t = 0.25 gives 2 * 0.75 + 6 * 0.25 = 3.
template <class T> void BlendNumber(void* value, const void* from, const void* to, float t) {
    *static_cast<T*>(value) =
        T(double(*static_cast<const T*>(from)) * (1 - t) + double(*static_cast<const T*>(to)) * t);
}
template <class T> void BlendValue(void* value, const void* from, const void* to, float t) {
    *static_cast<T*>(value) = Lerp(*static_cast<const T*>(from), *static_cast<const T*>(to), t);
}
// Whole numbers get no `blend`, so they jump in clips. Without a `copy` they are cloned as plain
// bytes.
template <class T> constexpr ValueOps NumberOps() {
    return {.size = sizeof(T),
            .load = LoadNumber<T>,
            .save = SaveNumber<T>,
            .blend = std::is_floating_point_v<T> ? BlendNumber<T> : nullptr,
            .create = detail::Create<T>,
            .destroy = detail::Destroy<T>};
}

/// Vectors are lists of numbers; a single number fills a `Vec2`, so that a uniform scale can be written as 0.5.
template <class T> void LoadFloats(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    // T must consist of nothing but floats, since the count comes from its size and the value is
    // written as a float array: 2 for Vec2, 3 for Vec3, 4 for Rect.
    constexpr size_t count = sizeof(T) / sizeof(float);
    float* const floats = static_cast<float*>(value);
    if (count == 2 && json.IsNumber()) {
        floats[0] = floats[1] = float(json.Number());
        return;
    }
    // A list may be shorter than the type but needs at least two numbers. [1, 2] for a Vec3 sets
    // the first two parts and leaves the third as it was.
    if (!json.IsList() || json.Size() > count || json.Size() < std::min<size_t>(count, 2))
        return context.Report("not a list of " + std::to_string(count) + " numbers");
    for (size_t i = 0; i < json.Size(); ++i) {
        // Parts before the faulty one have already been written by now.
        if (!json[i].IsNumber()) return context.Report("not a list of numbers");
        floats[i] = float(json[i].Number());
    }
}
template <class T> void SaveFloats(const void* value, Json& json, const ValueOps&) {
    json = Json::List();
    for (size_t i = 0; i < sizeof(T) / sizeof(float); ++i) json.Add(double(static_cast<const float*>(value)[i]));
}
template <class T> constexpr ValueOps FloatsOps() {
    return {.size = sizeof(T),
            .load = LoadFloats<T>,
            .save = SaveFloats<T>,
            .create = detail::Create<T>,
            .destroy = detail::Destroy<T>};
}
template <class T> constexpr ValueOps BlendedOps() {
    ValueOps ops = FloatsOps<T>();
    ops.blend = BlendValue<T>;
    return ops;
}

void LoadColor(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    if (!json.IsText() || !ParseColor(json.Text(), *static_cast<Color*>(value)))
        context.Report("not a colour like \"#FF8040\" or \"#FF8040C0\"");
}
void SaveColor(const void* value, Json& json, const ValueOps&) {
    const Color& color = *static_cast<const Color*>(value);
    // Room for '#', eight digits and the closing zero, which the nine characters taken below leave
    // out.
    char text[10];
    // Clamping keeps a part within two hex digits, as a colour may hold values outside 0 to 1. A
    // part of 0.5 gives 127.5, which is rounded to 128 and written as 80.
    const auto byte = [](float part) { return unsigned(std::lround(std::clamp(part, 0.f, 1.f) * 255)); };
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    json = Json(std::string(text, 9));
}

void LoadBool(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    if (json.IsBool())
        *static_cast<bool*>(value) = json.Bool();
    else
        context.Report("not true or false");
}
void LoadText(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    if (json.IsText())
        *static_cast<std::string*>(value) = json.Text();
    else
        context.Report("not a text");
}

void LoadCall(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    if (!json.IsObject()) return context.Report("not a call like {\"object\": path, \"method\": name}");
    static constexpr KnownKey keys[] = {{"object", Json::Kind::Text}, {"method", Json::Kind::Text}, {"argument"}};
    // The result is not used: a wrong key or kind is reported, and the call is still read as far
    // as possible.
    for (const auto& [key, part] : json.Members()) context.IsKnown(key, part, keys);
    auto& call = *static_cast<BoundCall*>(value);
    call.method = json["method"].Text();
    if (json["argument"].IsText())
        call.text = json["argument"].Text();
    else
        call.number = int(json["argument"].Integer());
    // The queue keeps the address of the reference inside the call, so the call must not move
    // before the path is resolved. The method's name goes along with the entry.
    context.refs.push_back(
        {&call.object.Raw(), json["object"].Text(), &detail::ObjectRefOps, context.where, call.method});
}
void CopyCall(void* to, const void* from, CloneContext& context, const ValueOps&) {
    auto& target = *static_cast<BoundCall*>(to);
    auto& source = *static_cast<const BoundCall*>(from);
    // The assignment brings over method and argument, but also the source's target; CopyRef then
    // replaces that target by its copy if it lies in the cloned subtree.
    target = source;
    detail::CopyRef(&target.object.Raw(), &source.object.Raw(), context, detail::ObjectRefOps);
}

void LoadLayer(void* value, const Json& json, LoadContext& context, const ValueOps&) {
    const auto& names = SortingLayers::Names();
    // An unknown name leaves the layer as it was.
    if (!json.IsText() || std::find(names.begin(), names.end(), json.Text()) == names.end())
        return context.Report("unknown sorting layer " + json.Dump());
    static_cast<SortingLayerId*>(value)->id = SortingLayers::IdOf(json.Text());
}
const ValueOps SortingLayerOps{.size = sizeof(SortingLayerId),
                               .load = LoadLayer,
                               .save = detail::SaveNothing,
                               .create = detail::Create<SortingLayerId>,
                               .destroy = detail::Destroy<SortingLayerId>};

}  // namespace

const ValueOps& detail::Ops<SortingLayerId>::value = SortingLayerOps;

namespace detail {

const ValueOps BoolOps{
    .size = sizeof(bool),
    .load = LoadBool,
    .save = [](const void* value, Json& json, const ValueOps&) { json = Json(*static_cast<const bool*>(value)); },
    .create = Create<bool>,
    .destroy = Destroy<bool>};
const ValueOps Int8Ops = NumberOps<int8_t>(), UInt8Ops = NumberOps<uint8_t>(), Int16Ops = NumberOps<int16_t>(),
               UInt16Ops = NumberOps<uint16_t>(), Int32Ops = NumberOps<int32_t>(), UInt32Ops = NumberOps<uint32_t>(),
               Int64Ops = NumberOps<int64_t>(), UInt64Ops = NumberOps<uint64_t>(), FloatOps = NumberOps<float>(),
               DoubleOps = NumberOps<double>();
const ValueOps TextOps{
    .size = sizeof(std::string),
    .load = LoadText,
    .save = [](const void* value, Json& json,
               const ValueOps&) { json = Json(*static_cast<const std::string*>(value)); },
    .copy = [](void* to, const void* from, CloneContext&,
               const ValueOps&) { *static_cast<std::string*>(to) = *static_cast<const std::string*>(from); },
    .create = Create<std::string>,
    .destroy = Destroy<std::string>};
// Rect comes from FloatsOps and so has no `blend`: it jumps in clips, while the vectors are
// interpolated.
const ValueOps Vec2Ops = BlendedOps<Vec2>(), Vec3Ops = BlendedOps<Vec3>(), RectOps = FloatsOps<Rect>();
const ValueOps ColorOps{.size = sizeof(Color),
                        .load = LoadColor,
                        .save = SaveColor,
                        .blend = BlendValue<Color>,
                        .create = Create<Color>,
                        .destroy = Destroy<Color>};
const ValueOps BoundCallOps{
    .size = sizeof(BoundCall),
    .load = LoadCall,
    .save = SaveNothing,
    .copy = CopyCall,
    .unbound = [](const void* value, const ValueOps&) { return !*static_cast<const BoundCall*>(value); },
    .create = Create<BoundCall>,
    .destroy = Destroy<BoundCall>};
// The target of this type on an object is the object itself, so `find` needs no search.
const ValueOps ObjectRefOps{.size = sizeof(Ref<SceneObject>),
                            .load = LoadRef,
                            .save = SaveNothing,
                            .copy = CopyRef,
                            .unbound = RefUnbound,
                            .create = Create<Ref<SceneObject>>,
                            .destroy = Destroy<Ref<SceneObject>>,
                            .find = [](SceneObject& object) { return Ref<SceneObject>(&object).Raw(); }};

// ---- enums ----

void LoadEnum(void* value, const Json& json, LoadContext& context, const ValueOps& ops) {
    // Accepts names, not numbers. If nothing matches, the value keeps its content.
    if (json.IsText())
        for (auto& [name, number] : ops.names)
            if (name == json.Text()) {
                std::memcpy(value, &number, ops.size);  // little endian, as all our platforms
                return;
            }
    context.Report("unknown value " + json.Dump());
}
void SaveEnum(const void* value, Json& json, const ValueOps& ops) {
    int64_t number = 0;
    std::memcpy(&number, value, ops.size);
    // Copying a narrow enum into `number` fills the upper bytes with zeros, so -1 in one byte
    // reads as 255. Comparing just the enum's own bytes still finds the entry -1, and taking its
    // number lets EnumNameOf find the name.
    for (auto& [name, known] : ops.names)
        if (std::memcmp(&known, value, ops.size) == 0) number = known;  // keeps the sign
    json = Json(EnumNameOf(ops.names, number));
}

// ---- lists and records ----

static void CopyValue(void* to, const void* from, CloneContext& context, const ValueOps& ops) {
    // Plain bytes will do only for kinds that own nothing; text, lists and references bring a
    // `copy` of their own.
    if (ops.copy)
        ops.copy(to, from, context, ops);
    else
        std::memcpy(to, from, ops.size);
}
static std::byte* Items(const void* list, size_t* count, const ValueOps& ops) {
    return static_cast<std::byte*>(ops.items(list, count));
}

/// When a file sets a value twice, drops the pending references into its first content.
static void ForgetPending(const void* value, const ValueOps& ops, LoadContext& context) {
    const auto* const begin = static_cast<const std::byte*>(value);
    // Goes down through lists and records to the single values, because list elements lie in
    // storage of their own, outside the bytes of the value itself.
    if (ops.items) {
        size_t count = 0;
        const std::byte* const items = Items(value, &count, ops);
        for (size_t i = 0; i < count; ++i) ForgetPending(items + i * ops.element->size, *ops.element, context);
    } else if (ops.record) {
        for (const FieldInfo& field : ops.record().fields) ForgetPending(begin + field.offset, *field.ops, context);
    } else {
        // Tests a range and not one address, since the reference of a BoundCall lies somewhere
        // inside the call.
        const auto isHere = [&](const void* place) { return place >= begin && place < begin + ops.size; };
        std::erase_if(context.refs, [&](const LoadContext::PendingRef& ref) { return isHere(ref.target); });
        if (context.templates)
            std::erase_if(*context.templates, [&](const LoadContext::Lazy& lazy) { return isHere(lazy.value); });
    }
}

void LoadList(void* value, const Json& json, LoadContext& context, const ValueOps& ops) {
    if (!json.IsList()) return context.Report("not a list");
    // Must come before the resize, which can free or move the elements that queued entries point
    // to.
    ForgetPending(value, ops, context);
    size_t count = 0;
    // Elements that were there already are loaded over, not reset: a record among them keeps the
    // fields that the JSON doesn't name. Surplus elements are dropped.
    ops.resize(value, json.Size());
    std::byte* const items = Items(value, &count, ops);
    // Loading an element may change `where`, so the path is built anew from this copy:
    // "Goal.Items" gives "Goal.Items[0]", "Goal.Items[1]" and so on.
    const std::string where = context.where;
    for (size_t i = 0; i < count; ++i) {
        context.where = where + "[" + std::to_string(i) + "]";
        ops.element->load(items + i * ops.element->size, json[i], context, *ops.element);
    }
    context.where = where;
}
void SaveList(const void* value, Json& json, const ValueOps& ops) {
    size_t count = 0;
    const std::byte* const items = Items(value, &count, ops);
    json = Json::List();
    for (size_t i = 0; i < count; ++i) {
        Json item;
        // A kind that saves nothing still adds an item, so the places in the list stay the same.
        ops.element->save(items + i * ops.element->size, item, *ops.element);
        json.Add(std::move(item));
    }
}
void CopyList(void* to, const void* from, CloneContext& context, const ValueOps& ops) {
    size_t count = 0;
    const std::byte* const source = Items(from, &count, ops);
    ops.resize(to, count);
    // Fetched after the resize, which may have moved the storage.
    std::byte* const target = Items(to, &count, ops);
    for (size_t i = 0; i < count; ++i)
        CopyValue(target + i * ops.element->size, source + i * ops.element->size, context, *ops.element);
}
bool ListUnbound(const void* value, const ValueOps& ops) {
    size_t count = 0;
    const std::byte* const items = Items(value, &count, ops);
    // One unbound element is enough. An empty list counts as bound, and so does a list whose
    // element kind has no such test.
    for (size_t i = 0; ops.element->unbound && i < count; ++i)
        if (ops.element->unbound(items + i * ops.element->size, *ops.element)) return true;
    return false;
}

void LoadRecord(void* value, const Json& json, LoadContext& context, const ValueOps& ops) {
    LoadFields(value, ops.record(), json, context);
}
void SaveRecord(const void* value, Json& json, const ValueOps& ops) { SaveFields(value, ops.record(), json); }
void CopyRecord(void* to, const void* from, CloneContext& context, const ValueOps& ops) {
    // Copies described fields only; other members of the target stay as they are.
    for (const FieldInfo& field : ops.record().fields)
        CopyValue(static_cast<std::byte*>(to) + field.offset, static_cast<const std::byte*>(from) + field.offset,
                  context, *field.ops);
}
bool RecordUnbound(const void* value, const ValueOps& ops) {
    // An optional field is passed over with all it contains, even if it is a list or a record.
    for (const FieldInfo& field : ops.record().fields)
        if (!field.optional && field.ops->unbound &&
            field.ops->unbound(static_cast<const std::byte*>(value) + field.offset, *field.ops))
            return true;
    return false;
}

// ---- references and assets ----

void LoadRef(void* value, const Json& json, LoadContext& context, const ValueOps& ops) {
    // Null clears the reference at once. A path is only queued, because its target may not have
    // been created yet; `ops` goes along since its `find` picks the target of the right type on
    // the object.
    if (json.IsNull())
        *static_cast<RawRef*>(value) = {};
    else if (json.IsText())
        context.refs.push_back({static_cast<RawRef*>(value), json.Text(), &ops, context.where});
    else
        context.Report("not a path");
}
void CopyRef(void* to, const void* from, CloneContext& context, const ValueOps&) {
    *static_cast<RawRef*>(to) = CloneMap::Redirect(*static_cast<const RawRef*>(from), context.serial);
}
// A reference whose target has been destroyed counts as unbound, just like an empty one.
bool RefUnbound(const void* value, const ValueOps&) { return !static_cast<const RawRef*>(value)->IsAlive(); }

void LoadAsset(void* value, const Json& json, LoadContext& context, const ValueOps& ops) {
    if (json.IsNull()) {
        // Destroying and creating anew empties the handle without knowing its type here.
        ops.destroy(value);
        return ops.create(value);
    }
    if (!json.IsText()) return context.Report("not a path");
    // For a template `assign` just stores the path and returns true. Whether the template exists
    // is left to `resolve`, for which the value is queued below if the context collects templates.
    if (!ops.assign(value, json.Text())) context.Report("missing asset " + json.Text());
    if (ops.resolve && context.templates) context.templates->push_back({value, &ops, json.Text(), context.where});
}
void SaveNothing(const void*, Json&, const ValueOps&) {}

}  // namespace detail

// ---- fields ----

bool LoadContext::IsKnown(std::string_view key, const Json& value, std::span<const KnownKey> known) {
    // "comment" is refused without a report, so a file may carry notes that the caller skips like
    // an unknown key.
    if (key == "comment") return false;
    const auto found =
        std::find_if(known.begin(), known.end(), [key](const KnownKey& entry) { return entry.name == key; });
    if (found == known.end()) return Report("unknown key " + std::string(key)), false;
    // Whole numbers count as Number here, so an entry that asks for Number accepts both 3 and 3.5.
    const Json::Kind kind = value.IsInteger() ? Json::Kind::Number : value.GetKind();
    // An entry with the kind Null accepts a value of whatever kind.
    if (found->kind == Json::Kind::Null || found->kind == kind) return true;
    // Indexed by Json::Kind, so the texts must stay in the order of that enum.
    static constexpr const char* kinds[] = {"null",   "true or false", "a number", "a number",
                                            "a text", "a list",        "an object"};
    return Report(std::string(key) + " is not " + kinds[int(found->kind)]), false;
}

void LoadFields(void* object, const ClassInfo& info, const Json& json, LoadContext& context,
                std::span<const std::string_view> passOver) {
    if (!json.IsObject()) return context.Report("not an object with fields");
    const std::string where = context.where;
    // Goes by the keys in the JSON, so a field that is absent there keeps its value. Described
    // fields come first: `passOver` is consulted for other keys and silences the report for those
    // it names.
    for (const auto& [key, value] : json.Members()) {
        if (const FieldInfo* field = info.FindField(key)) {
            context.where = where + "." + key;
            field->ops->load(static_cast<std::byte*>(object) + field->offset, value, context, *field->ops);
        } else if (std::find(passOver.begin(), passOver.end(), key) == passOver.end()) {
            context.where = where;
            context.Report("unknown field " + key);
        }
    }
    context.where = where;
}

void SaveFields(const void* object, const ClassInfo& info, Json& json) {
    json = Json::Object();
    // Reads the table directly without building it, so `info` must have been built before, as
    // RecordInfo does.
    for (const FieldInfo& field : info.fields) {
        Json value;
        field.ops->save(static_cast<const std::byte*>(object) + field.offset, value, *field.ops);
        json.Set(field.name, std::move(value));
    }
}

std::string WriteRecord(const void* record, const ClassInfo& info) {
    Json json;
    SaveFields(record, info, json);
    return json.Dump();
}
bool ReadRecord(std::string_view text, void* record, const ClassInfo& info) {
    Json json;
    if (!Json::Parse(text, json) || !json.IsObject()) return false;
    // The context lives just for this call. A field that fails to load doesn't change the result,
    // which tells only whether the text was a JSON object.
    LoadContext context;
    LoadFields(record, info, json, context);
    return true;
}

std::string detail::FieldNameOf(std::string_view member) {
    // Removes a single leading underscore, then raises a lower-case first letter: "_count" and
    // "count" both give "Count".
    std::string name(member.substr(member.starts_with('_') ? 1 : 0));
    if (name[0] >= 'a' && name[0] <= 'z') name[0] += 'A' - 'a';
    return name;
}

std::string EnumNameOf(std::span<const EnumEntry> names, int64_t value) {
    // If several names share a number, the first one listed is returned; a number without a name
    // is given as digits.
    for (auto& [name, number] : names)
        if (number == value) return std::string(name);
    return std::to_string(value);
}

bool ParseColor(std::string_view text, Color& color) {
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return false;
    uint32_t value = 0;
    for (char c : text.substr(1)) {
        // Setting this bit turns 'A' to 'F' into lower case, so one range test covers both.
        const char lower = char(c | 0x20);
        const int digit = c >= '0' && c <= '9' ? c - '0' : lower >= 'a' && lower <= 'f' ? lower - 'a' + 10 : -1;
        if (digit < 0) return false;
        // Eight digits fill the 32 bits exactly, and the length test above lets no longer text
        // through.
        value = value << 4 | uint32_t(digit);
    }
    // Without alpha the colour is opaque: "#FF8040" becomes FF8040FF. The upper 24 bits are the
    // colour and the lowest byte is alpha, so C0 gives 192 / 255, about 0.75. `color` is written
    // after the last digit has been checked, so a bad text leaves it alone.
    if (text.size() == 7) value = value << 8 | 255;
    color = Color::Hex(value >> 8, float(value & 255) / 255);
    return true;
}
