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
/// Loads a template named by a field. A missing one is logged once as an error.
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

/// Returns an empty handle if the template is missing or has no such component at its root.
template <class T> Template<T> LoadTemplate(std::string_view path) {
    Template<T> result(detail::LoadTemplateRoot(path));
    return result ? result : Template<T>();
}

/// Creates a copy in the scene with the template's local transform. Returns null if the template is empty.
template <class T> T* Instantiate(const Template<T>& source, SceneObject* parent = nullptr) {
    if (!source) return nullptr;
    SceneObject* copy = detail::InstantiateTemplate(*source.Root(), parent);
    if constexpr (std::is_same_v<T, SceneObject>)
        return copy;
    else
        return copy->template GetComponent<T>();
}
/// Copies the component's whole object, live or prototype, and returns the same component on the copy.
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
