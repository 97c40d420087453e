#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/SceneObject.h"

/// A prototype made from a file under "Prefabs/": a live tree whose hooks never run, never drawn or hit.
struct TemplateRoot {
    TemplateRoot() = default;
    TemplateRoot(const TemplateRoot&) = delete;
    ~TemplateRoot();
    SceneObject* object = nullptr;
    std::string path;
};

namespace detail {
std::shared_ptr<TemplateRoot> LoadTemplateRoot(std::string_view path);  // with or without "Prefabs/" in front
/// For one that a field names: a missing one is an error, written once.
std::shared_ptr<TemplateRoot> LoadNamedTemplate(std::string_view path);
SceneObject* InstantiateTemplate(const TemplateRoot& root, SceneObject* parent);
}  // namespace detail

/// Shared handle to a template with a typed component at its root. Its fields can be read and written: copies made from
/// then on take the new values. Named in a described field, it is loaded when first read.
template <class T> class Template {
public:
    Template() = default;
    Template(std::nullptr_t) {}
    explicit Template(std::shared_ptr<TemplateRoot> root) : _root(std::move(root)) {}

    T* Get() const {
        Resolve();
        if (!_root) return nullptr;
        if constexpr (std::is_same_v<T, SceneObject>)
            return _root->object;
        else
            return _root->object->template GetComponent<T>();
    }
    T* operator->() const {
        if (T* target = Get()) return target;
        throw EmptyReference();
    }
    explicit operator bool() const { return Get() != nullptr; }
    bool operator==(const Template& other) const { return Path() == other.Path(); }

    const TemplateRoot* Root() const {
        Resolve();
        return _root.get();
    }
    const std::string& Path() const { return _root ? _root->path : _path; }
    /// The same template seen as another component of its root.
    template <class U> Template<U> As() const {
        Resolve();
        return Template<U>(_root);
    }

    /// Remembers the path; loading waits for the first use.
    static Template FromPath(std::string_view path) {
        Template result;
        result._path = path;
        return result;
    }

private:
    void Resolve() const {
        if (!_root && !_path.empty()) _root = detail::LoadNamedTemplate(_path);
    }
    mutable std::shared_ptr<TemplateRoot> _root;
    std::string _path;
};

/// None if missing or without such a component at its root.
template <class T> Template<T> LoadTemplate(std::string_view path) {
    Template<T> result(detail::LoadTemplateRoot(path));
    return result ? result : Template<T>();
}

/// A copy in the scene. It keeps the template's local transform; null when the template is none.
template <class T> T* Instantiate(const Template<T>& source, SceneObject* parent = nullptr) {
    if (!source) return nullptr;
    SceneObject* copy = detail::InstantiateTemplate(*source.Root(), parent);
    if constexpr (std::is_same_v<T, SceneObject>)
        return copy;
    else
        return copy->template GetComponent<T>();
}
/// A copy of the component's whole object, live or prototype; answers the same component on it.
template <class T>
    requires std::derived_from<T, Component>
T* Instantiate(const T* component, SceneObject* parent = nullptr) {
    return component ? Instantiate(component->Object(), parent)->template GetComponent<T>() : nullptr;
}

/// A method of a component on an object, with an argument, bound in a template:
/// { "object": "Body/Field", "method": "OnChanged", "argument": 3 }.
struct BoundCall {
    Ref<SceneObject> object;
    std::string method;
    int number = 0;
    std::string text;

    void Invoke() const { Invoke(number, text); }
    void Invoke(int withNumber, const std::string& withText) const;
    explicit operator bool() const { return object && !method.empty(); }
};
