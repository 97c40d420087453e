#include "app/ui/touch/TouchPassArea.h"

REGISTER_COMPONENT(TouchPassArea);

void TouchPassArea::Describe(Description<TouchPassArea>& d) { d.Base<InteractableObject>(); }

void TouchPassArea::OnStart() {
    PassOn(OnTouchStarted, &InteractableObject::OnTouchStarted);
    PassOn(OnTouchEnded, &InteractableObject::OnTouchEnded);
    PassOn(OnTouchCancelled, &InteractableObject::OnTouchCancelled);
}

void TouchPassArea::PassOn(Event<Vec2>& own, Event<Vec2> InteractableObject::* same) {
    // Not `Listen`: the touch must also be passed on if an earlier handler has destroyed this area.
    _forwarders.push_back(own.Subscribe([this, same](Vec2 position) {
        if (InteractableObject* const target = _targetInteractable.Get()) (target->*same).Raise(position);
    }));
}
