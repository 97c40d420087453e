#pragma once

#include "app/ui/touch/ButtonBase.h"

/// Starts editing the `InputField` on the same object.
class InputFieldButton final : public ButtonBase {
public:
    static void Describe(Description<InputFieldButton>& d) { d.Base<ButtonBase>(); }

    void Invoke(Vec2 touchPosition) override;
};
