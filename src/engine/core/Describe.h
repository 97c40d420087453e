#pragma once

#include <array>
#include <bit>
#include <cstddef>
#include <cstring>
#include <new>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/core/NamedEnum.h"
#include "engine/core/Ref.h"
#include "engine/util/Math.h"

class Json;
class SceneObject;
class Component;
class Curve;
class Gradient;
struct BoundCall;
template <class T> class Asset;
template <class T> class Template;

/// How classes tell the engine about their fields. One description serves loading, cloning, animation clips, bound
/// calls, checking and writing records as JSON:
///
///     void GoalView::Describe(Description<GoalView>& d) {          // public static member
///         d.Base<ViewBase>();
///         FIELDS(_count, _icon);              // "Count" and "Icon" in a template
///         FIELD(_banner).Optional();          // may stay unbound
///         d.Field("Mute", &GoalView::_muted); // a name other than the member's
///         METHOD(OnHit);                      // for clips, bound calls, messages
///     }
///     REGISTER_COMPONENT(GoalView);           // in the .cpp; REGISTER_DATA_ASSET for data assets
///
/// Field kinds: bool, numbers, text, enums named by NAMED_ENUM, vectors, colours, Curve, Gradient, Ref, Asset,
/// Template, BoundCall, structs with a Describe of their own, and std::vector of all these.

struct LoadContext;
struct CloneContext;
struct ClassInfo;

/// What can be done with one kind of value, chosen by its type at compile time.
struct ValueOps {
    uint32_t size = 0;
    void (*load)(void* value, const Json&, LoadContext&, const ValueOps&) = nullptr;
    void (*save)(const void* value, Json&, const ValueOps&) = nullptr;
    void (*copy)(void* to, const void* from, CloneContext&, const ValueOps&) = nullptr;  // null: copied as plain bytes
    bool (*unbound)(const void* value, const ValueOps&) = nullptr;                       // null: nothing to bind
    /// Interpolates between two loaded values of this type, for clips. If null, the value jumps.
    void (*blend)(void* value, const void* from, const void* to, float t) = nullptr;
    void (*create)(void* value) = nullptr;
    void (*destroy)(void* value) = nullptr;

    const ValueOps* element = nullptr;  // for lists
    void (*resize)(void* list, size_t count) = nullptr;
    void* (*items)(const void* list, size_t* count) = nullptr;

    RawRef (*find)(SceneObject&) = nullptr;                        // Ref: the target of that type on an object
    std::span<const EnumEntry> names = {};                         // enums
    const ClassInfo& (*record)() = nullptr;                        // described structs
    bool (*assign)(void* value, std::string_view path) = nullptr;  // Asset and Template; false when missing
    bool (*resolve)(const void* value) = nullptr;  // Template: loads it; false when missing or of another kind
};

struct FieldInfo {
    std::string name;
    uint32_t offset = 0;
    bool optional = false;
    const ValueOps* ops = nullptr;

    FieldInfo& Optional() {
        optional = true;
        return *this;
    }
};

struct MethodInfo {
    enum class Argument : uint8_t { None, Int, Text };
    std::string_view name;
    Argument argument = Argument::None;
    uint32_t offset = 0;                   // of the declaring base inside the object
    alignas(8) std::byte method[16] = {};  // the member function pointer
    void (*invoke)(void* self, const std::byte* method, int number, const std::string& text) = nullptr;

    /// Calls the method on a component of its class. Exceptions are caught and logged.
    void Call(Component& component, int number, const std::string& text) const;
};

/// A described class: built on first use, from then on an ordinary table.
struct ClassInfo {
    std::string_view name = {};
    ClassInfo* next = nullptr;         // links all registered classes
    Component* (*create)() = nullptr;  // components
    void* (*createAsset)() = nullptr;  // data assets: a new DataAsset
    void (*describe)(ClassInfo&) = nullptr;
    uint32_t componentOffset = 0;  // of the Component inside the object
    int updateOrder = 0;
    bool hasUpdate = false, hasLateUpdate = false;
    bool built = false;
    std::vector<FieldInfo> fields = {};  // base class first
    std::vector<MethodInfo> methods = {};

    const ClassInfo& Build() const;
    /// Returns the address of the complete object, from which field and method offsets count.
    std::byte* WholeOf(const Component* component) const {
        return reinterpret_cast<std::byte*>(const_cast<Component*>(component)) - componentOffset;
    }
    const FieldInfo* FindField(std::string_view field) const;
    const MethodInfo* FindMethod(std::string_view method) const;

    static ClassInfo* Find(std::string_view name);  // registered components and data assets
    static ClassInfo* First();
    void Register();
};

namespace detail {

extern const ValueOps BoolOps, Int8Ops, UInt8Ops, Int16Ops, UInt16Ops, Int32Ops, UInt32Ops, Int64Ops, UInt64Ops,
    FloatOps, DoubleOps, TextOps, Vec2Ops, Vec3Ops, ColorOps, RectOps, CurveOps, GradientOps, BoundCallOps,
    ObjectRefOps;

void LoadEnum(void*, const Json&, LoadContext&, const ValueOps&);
void SaveEnum(const void*, Json&, const ValueOps&);
void LoadList(void*, const Json&, LoadContext&, const ValueOps&);
void SaveList(const void*, Json&, const ValueOps&);
void CopyList(void*, const void*, CloneContext&, const ValueOps&);
bool ListUnbound(const void*, const ValueOps&);
void LoadRecord(void*, const Json&, LoadContext&, const ValueOps&);
void SaveRecord(const void*, Json&, const ValueOps&);
void CopyRecord(void*, const void*, CloneContext&, const ValueOps&);
bool RecordUnbound(const void*, const ValueOps&);
void LoadRef(void*, const Json&, LoadContext&, const ValueOps&);
void CopyRef(void*, const void*, CloneContext&, const ValueOps&);
bool RefUnbound(const void*, const ValueOps&);
void LoadAsset(void*, const Json&, LoadContext&, const ValueOps&);
void SaveNothing(const void*, Json&, const ValueOps&);
template <class T> RawRef FindOn(SceneObject&);  // defined in SceneObject.h

std::string FieldNameOf(std::string_view member);

template <class T> void Create(void* p) { new (p) T(); }
template <class T> void Destroy(void* p) { static_cast<T*>(p)->~T(); }

template <class T> struct Ops;  // if undefined, the type can't be a described field

template <const ValueOps& O> struct Fixed {
    static constexpr const ValueOps& value = O;
};
template <> struct Ops<bool> : Fixed<BoolOps> {};
template <> struct Ops<int8_t> : Fixed<Int8Ops> {};
template <> struct Ops<uint8_t> : Fixed<UInt8Ops> {};
template <> struct Ops<int16_t> : Fixed<Int16Ops> {};
template <> struct Ops<uint16_t> : Fixed<UInt16Ops> {};
template <> struct Ops<int32_t> : Fixed<Int32Ops> {};
template <> struct Ops<uint32_t> : Fixed<UInt32Ops> {};
template <> struct Ops<int64_t> : Fixed<Int64Ops> {};
template <> struct Ops<uint64_t> : Fixed<UInt64Ops> {};
template <> struct Ops<float> : Fixed<FloatOps> {};
template <> struct Ops<double> : Fixed<DoubleOps> {};
template <> struct Ops<std::string> : Fixed<TextOps> {};
template <> struct Ops<Vec2> : Fixed<Vec2Ops> {};
template <> struct Ops<Vec3> : Fixed<Vec3Ops> {};
template <> struct Ops<Color> : Fixed<ColorOps> {};
template <> struct Ops<Rect> : Fixed<RectOps> {};
template <> struct Ops<Curve> : Fixed<CurveOps> {};
template <> struct Ops<Gradient> : Fixed<GradientOps> {};
template <> struct Ops<BoundCall> : Fixed<BoundCallOps> {};
template <> struct Ops<Ref<SceneObject>> : Fixed<ObjectRefOps> {};

template <class T> struct Ops<Ref<T>> {
    static constexpr ValueOps value{.size = sizeof(Ref<T>),
                                    .load = LoadRef,
                                    .save = SaveNothing,
                                    .copy = CopyRef,
                                    .unbound = RefUnbound,
                                    .create = Create<Ref<T>>,
                                    .destroy = Destroy<Ref<T>>,
                                    .find = FindOn<T>};
};

template <class Handle> struct HandleOps {
    static constexpr ValueOps value{
        .size = sizeof(Handle),
        .load = LoadAsset,
        .save = SaveNothing,
        .copy = [](void* to, const void* from, CloneContext&,
                   const ValueOps&) { *static_cast<Handle*>(to) = *static_cast<const Handle*>(from); },
        .unbound = [](const void* value, const ValueOps&) { return !*static_cast<const Handle*>(value); },
        .create = Create<Handle>,
        .destroy = Destroy<Handle>,
        .assign =
            [](void* value, std::string_view path) {
                *static_cast<Handle*>(value) = Handle::FromPath(path);
                return bool(*static_cast<Handle*>(value));
            }};
};
template <class T> struct Ops<Asset<T>> : HandleOps<Asset<T>> {};
template <class T> struct Ops<Template<T>> {  // loaded when first used, so that templates may name each other
    static constexpr ValueOps value = [] {
        ValueOps ops = HandleOps<Template<T>>::value;
        ops.unbound = [](const void* value, const ValueOps&) {
            return static_cast<const Template<T>*>(value)->Path().empty();
        };
        ops.assign = [](void* value, std::string_view path) {
            *static_cast<Template<T>*>(value) = Template<T>::FromPath(path);
            return true;
        };
        ops.resolve = [](const void* value) { return bool(*static_cast<const Template<T>*>(value)); };
        return ops;
    }();
};

template <class T> struct Ops<std::vector<T>> {
    static constexpr ValueOps value{
        .size = sizeof(std::vector<T>),
        .load = LoadList,
        .save = SaveList,
        .copy = CopyList,
        .unbound = ListUnbound,
        .create = Create<std::vector<T>>,
        .destroy = Destroy<std::vector<T>>,
        .element = &Ops<T>::value,
        .resize = [](void* list, size_t count) { static_cast<std::vector<T>*>(list)->resize(count); },
        .items = [](const void* list, size_t* count) -> void* {
            auto& items = *static_cast<const std::vector<T>*>(list);
            *count = items.size();
            return const_cast<T*>(items.data());
        }};
};

template <class T>
    requires std::is_enum_v<T>
struct Ops<T> {
    static constexpr ValueOps value{.size = sizeof(T),
                                    .load = LoadEnum,
                                    .save = SaveEnum,
                                    .create = Create<T>,
                                    .destroy = Destroy<T>,
                                    .names = EnumEntries<T>};
};

template <class T> const ClassInfo& RecordInfo();

template <class T>
    requires requires { &T::Describe; }
struct Ops<T> {
    static constexpr ValueOps value{.size = sizeof(T),
                                    .load = LoadRecord,
                                    .save = SaveRecord,
                                    .copy = CopyRecord,
                                    .unbound = RecordUnbound,
                                    .create = Create<T>,
                                    .destroy = Destroy<T>,
                                    .record = RecordInfo<T>};
};

template <class C, class M> uint32_t OffsetOf(M C::* member) {
    static_assert(sizeof(member) == sizeof(ptrdiff_t));  // the Itanium ABI of every platform we build for
    return uint32_t(std::bit_cast<ptrdiff_t>(member));
}
template <class B, class T> uint32_t BaseOffset() {
    T* const derived = reinterpret_cast<T*>(uintptr_t(0x10000));
    return uint32_t(reinterpret_cast<uintptr_t>(static_cast<B*>(derived)) - 0x10000);
}

}  // namespace detail

template <class T> class Description {
public:
    using Class = T;

    explicit Description(ClassInfo& info, uint32_t offset = 0) : _info(info), _offset(offset) {}

    /// Call this first in a derived class's `Describe`.
    template <class B> void Base() {
        Description<B> base(_info, _offset + detail::BaseOffset<B, T>());
        B::Describe(base);
    }

    template <class C, class M> FieldInfo& Field(std::string_view name, M C::* member) {
        M T::* const own = member;
        _info.fields.push_back({std::string(name), _offset + detail::OffsetOf(own), false, &detail::Ops<M>::value});
        return _info.fields.back();
    }

    template <class C, class R, class... A> void Method(std::string_view name, R (C::*method)(A...)) {
        static_assert(sizeof...(A) <= 1, "described methods take nothing, an int or a text");
        using Pointer = R (T::*)(A...);
        const Pointer own = method;
        MethodInfo info{.name = name, .offset = _offset};
        static_assert(sizeof own <= sizeof info.method);
        std::memcpy(info.method, &own, sizeof own);
        info.invoke = [](void* self, const std::byte* stored, int number, const std::string& text) {
            Pointer call;
            std::memcpy(&call, stored, sizeof call);
            T* const target = static_cast<T*>(self);
            if constexpr (sizeof...(A) == 0)
                (target->*call)();
            else if constexpr ((std::is_convertible_v<int, A> && ...) &&
                               !(std::is_convertible_v<std::string, A> && ...))
                (target->*call)(number);
            else
                (target->*call)(text);
        };
        if constexpr (sizeof...(A) == 1)
            info.argument =
                (std::is_convertible_v<std::string, A> && ...) ? MethodInfo::Argument::Text : MethodInfo::Argument::Int;
        _info.methods.push_back(info);
    }

    /// When `Update` runs within a frame: -1 input, 0 everything, 1 the game manager.
    void UpdateOrder(int order) { _info.updateOrder = order; }

private:
    ClassInfo& _info;
    uint32_t _offset;
};

namespace detail {

template <class T> void DescribeInto(ClassInfo& info) {
    Description<T> description(info);
    T::Describe(description);
}
template <class T> const ClassInfo& RecordInfo() {
    static ClassInfo info{.describe = DescribeInto<T>};
    return info.Build();
}
template <class T> struct ComponentRegistration {
    explicit ComponentRegistration(std::string_view name) {
        info.name = name;
        info.create = []() -> Component* { return new T(); };
        info.describe = DescribeInto<T>;
        info.componentOffset = BaseOffset<Component, T>();
        info.hasUpdate = !requires { requires std::is_same_v<decltype(&T::Update), void (Component::*)()>; };
        info.hasLateUpdate = !requires { requires std::is_same_v<decltype(&T::LateUpdate), void (Component::*)()>; };
        info.Register();
    }
    static inline ClassInfo info;
};
template <class T> struct DataAssetRegistration {
    explicit DataAssetRegistration(std::string_view name) {
        info.name = name;
        info.createAsset = []() -> void* { return new T(); };
        info.describe = DescribeInto<T>;
        info.Register();
    }
    static inline ClassInfo info;
};

}  // namespace detail

#define REGISTER_COMPONENT(T) static const detail::ComponentRegistration<T> register##T##Class(#T)
#define REGISTER_DATA_ASSET(T) static const detail::DataAssetRegistration<T> register##T##Class(#T)

// ---- fields and methods under their own names ----

/// For use in `Describe`, whose parameter must be called `d`. The member `_closeButton` is the field "CloseButton".
#define FIELD(member) d.Field(detail::FieldNameOf(#member), &DETAIL_DESCRIBED::member)
#define FIELDS(...) DETAIL_EACH(FIELD, __VA_ARGS__) static_assert(true)
#define METHOD(method) d.Method(#method, &DETAIL_DESCRIBED::method)

#define DETAIL_DESCRIBED std::remove_reference_t<decltype(d)>::Class
// Expands to `row(argument);` for each of up to 80 arguments.
#define DETAIL_EACH(row, ...) DETAIL_EXPAND(DETAIL_EACH_STEP(row, __VA_ARGS__))
#define DETAIL_EACH_STEP(row, first, ...) \
    row(first);                           \
    __VA_OPT__(DETAIL_EACH_AGAIN DETAIL_PARENS(row, __VA_ARGS__))
#define DETAIL_EACH_AGAIN() DETAIL_EACH_STEP
#define DETAIL_PARENS ()
#define DETAIL_EXPAND(...) DETAIL_EXPAND3(DETAIL_EXPAND3(DETAIL_EXPAND3(DETAIL_EXPAND3(__VA_ARGS__))))
#define DETAIL_EXPAND3(...) DETAIL_EXPAND2(DETAIL_EXPAND2(DETAIL_EXPAND2(DETAIL_EXPAND2(__VA_ARGS__))))
#define DETAIL_EXPAND2(...) DETAIL_EXPAND1(DETAIL_EXPAND1(DETAIL_EXPAND1(DETAIL_EXPAND1(__VA_ARGS__))))
#define DETAIL_EXPAND1(...) __VA_ARGS__

// ---- records as JSON ----

std::string WriteRecord(const void* record, const ClassInfo& info);
bool ReadRecord(std::string_view json, void* record, const ClassInfo& info);

/// A described struct as JSON text: base class first, fields in order.
template <class T> std::string ToJsonText(const T& record) { return WriteRecord(&record, detail::RecordInfo<T>()); }
/// Returns false if the text is not a JSON object. Unknown fields are ignored; absent ones keep their value.
template <class T> bool FromJsonText(std::string_view json, T& record) {
    return ReadRecord(json, &record, detail::RecordInfo<T>());
}
