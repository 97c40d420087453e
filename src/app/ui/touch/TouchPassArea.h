#pragma once

#include "app/ui/Sorting.h"
#include "app/ui/touch/InteractableObject.h"

/// Lies above everything and forwards its touches to one object, even if that is covered. Other handlers on this area
/// run before the object's own.
class TouchPassArea final : public InteractableObject {
public:
    static void Describe(Description<TouchPassArea>& d);

    void SetTargetInteractable(InteractableObject* target) { _targetInteractable = target; }
    InteractableObject* TargetInteractable() const { return _targetInteractable.Get(); }

    int GetOrder() const override { return SortingLayerUtils::MaximumOrder; }
    void SetLayer() override { SetTouchLayer(InteractableAllLayerName); }
    void OnStart() override;

private:
    void PassOn(Event<Vec2>& own, Event<Vec2> InteractableObject::* same);
    Ref<InteractableObject> _targetInteractable;
    std::vector<Subscription> _forwarders;
};
