#include "app/ui/touch/InteractableObject.h"

#include "engine/input/Input.h"

void InteractableObject::Describe(Description<InteractableObject>& d) {
    d.Base<Component>();
    FIELD(TargetMask).Optional();
    FIELDS(Enabled, IsCostly);
}

int InteractableObject::CompareTo(const InteractableObject& other) const {
    if (const int order = GetOrder(), otherOrder = other.GetOrder(); order != otherOrder)
        return order > otherOrder ? -1 : 1;
    if (const float z = Object()->Position().z, otherZ = other.Object()->Position().z; z != otherZ)
        return z < otherZ ? -1 : 1;
    return Id == other.Id ? 0 : Id > other.Id ? -1 : 1;
}

void InteractableObject::SetTouchLayer(std::string_view name) { Object()->SetTouchLayer(TouchLayers::IdOf(name)); }
