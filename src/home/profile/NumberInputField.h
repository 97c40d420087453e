#pragma once

#include "app/ui/touch/ButtonBase.h"

/// A button that opens the number pad and shows what was entered.
class NumberInputField final : public ButtonBase {
public:
    static void Describe(Description<NumberInputField>& d);

    std::string Value = "0";
    Ref<Text> TextField;

    void Invoke(Vec2 touchPosition) override;
    void Update() override;

private:
    bool _hasKeyboard = false;
};
