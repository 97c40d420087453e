#pragma once

#include "app/input/InputController.h"
#include "app/scopes/ServiceScope.h"

/// Keeps the application's one input controller.
class InputService final : public ApplicationScoped<InputService> {
public:
    InputService();
    Ref<::InputController> InputController;
};
