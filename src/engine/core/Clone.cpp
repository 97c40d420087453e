/*
 * Copies an object subtree in two passes over the source: the first builds objects and components
 * and stamps the sources with their copies, the second copies the described fields. The stamps
 * must be complete before the second pass, because a field may refer to something further on in
 * the tree. Instantiate and ClonePicture refresh the world after both passes are done.
 */
#include "engine/core/CloneContext.h"
#include "engine/core/World.h"
#include "engine/render/Sorting.h"

// The serial tells this copy's stamps from those an earlier copy left behind, so a stale `_clone`
// is not followed.
RawRef CloneMap::Redirect(RawRef ref, uint32_t serial) {
    if (!ref.IsAlive() || ref.entity->_cloneSerial != serial) return ref;
    Entity* const copy = ref.entity->_clone;
    // Source and copy have the same class, so the base or interface is at the same offset.
    ref.pointer =
        reinterpret_cast<char*>(copy) + (static_cast<char*>(ref.pointer) - reinterpret_cast<char*>(ref.entity));
    return {ref.pointer, copy, copy->_slot, copy->_generation};
}

SceneObject* CloneMap::CopyShape(const SceneObject& source, SceneObject* parent, Plan& plan) {
    World& world = World::Get();
    SceneObject* const copy = world.NewObject(source._name, parent, plan.asTemplate);
    // Set before the recursion below, which needs it to recognise the copy.
    if (!plan.root) plan.root = copy;
    copy->_activeInHierarchy = false;  // no hook may run before the whole tree is built
    copy->_active = source._active;
    copy->_position = source._position;
    copy->_scale = source._scale;
    copy->_rotation = source._rotation;
    copy->_touchLayer = source._touchLayer;
    const auto stamp = [serial = plan.serial](const Entity& from, Entity* to) {
        auto& entity = const_cast<Entity&>(from);
        entity._cloneSerial = serial;
        entity._clone = to;
    };
    stamp(source, copy);
    copy->_components.reserve(source._components.size());
    copy->_children.reserve(source._children.size());
    for (const Component* component : source._components) {
        // A component left out here gets no stamp, so CopyFields passes it over and references to
        // it stay on the source's component.
        if (!component->IsAlive() || (plan.filter && !plan.filter(*component))) continue;
        Component* const twin = world.NewComponent(copy, *component->_class);
        twin->_enabled = component->_enabled;
        stamp(*component, twin);
    }
    // If `parent` lies inside the source, this walk meets the copy's own root; without the check
    // it would go on copying the copy without end.
    for (const SceneObject* child : source._children)
        if (child->IsAlive() && child != plan.root) CopyShape(*child, copy, plan);
    return copy;
}

// Members that are not described keep what the twin got at its creation.
void CloneMap::CopyFields(const SceneObject& source, CloneContext& context) {
    for (const Component* component : source._components) {
        if (component->_cloneSerial != context.serial) continue;
        auto* const twin = static_cast<Component*>(component->_clone);
        const ClassInfo& info = *component->_class;
        const std::byte* const from = info.WholeOf(component);
        std::byte* const to = info.WholeOf(twin);
        for (const FieldInfo& field : info.fields) {
            if (field.ops->copy)
                field.ops->copy(to + field.offset, from + field.offset, context, *field.ops);
            else
                std::memcpy(to + field.offset, from + field.offset, field.ops->size);
        }
        twin->OnFieldsChanged();
    }
    for (const SceneObject* child : source._children)
        if (child->_cloneSerial == context.serial) CopyFields(*child, context);
}

SceneObject* CloneMap::Copy(const SceneObject& source, SceneObject* parent, bool asTemplate, Filter filter) {
    static uint32_t lastSerial = 0;
    CloneContext context{++lastSerial};
    Plan plan{asTemplate, filter, context.serial};
    SceneObject* const copy = CopyShape(source, parent, plan);
    CopyFields(source, context);
    return copy;
}

SceneObject* Instantiate(const SceneObject* object, SceneObject* parent) {
    if (!object) return nullptr;
    // Without a parent the copy is an ordinary object, not a template.
    SceneObject* const copy = CloneMap::Copy(*object, parent, parent && parent->IsTemplate());
    World::Get().Refresh(copy);
    return copy;
}

SceneObject* ClonePicture(const SceneObject* root, SceneObject* parent, bool active) {
    if (!root) return nullptr;
    // The filter drops components, not objects, so the tree keeps its shape.
    const auto drawn = [](const Component& component) { return dynamic_cast<const Sortable*>(&component) != nullptr; };
    SceneObject* const copy = CloneMap::Copy(*root, parent, false, drawn);
    copy->SetActive(active);
    World::Get().Refresh(copy);
    return copy;
}
