#include "level/ui/bottom/EventButton.h"

REGISTER_COMPONENT(EventButton);

void EventButton::Describe(Description<EventButton>& d) {
    d.Base<ButtonBase>();
    FIELD(OnClick);
}

void EventButton::Invoke(Vec2) {
    for (const BoundCall& call : std::vector(OnClick)) call.Invoke();
}
