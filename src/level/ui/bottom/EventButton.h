#pragma once

#include "app/ui/touch/ButtonBase.h"
#include "engine/assets/Template.h"

/// A button whose actions are bound in its template.
class EventButton final : public ButtonBase {
public:
    static void Describe(Description<EventButton>& d);

    std::vector<BoundCall> OnClick;

    void Invoke(Vec2 touchPosition) override;
};
