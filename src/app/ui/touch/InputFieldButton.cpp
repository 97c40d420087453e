#include "app/ui/touch/InputFieldButton.h"

#include "engine/input/InputField.h"

REGISTER_COMPONENT(InputFieldButton);

void InputFieldButton::Invoke(Vec2) { GetComponent<InputField>()->Activate(); }
