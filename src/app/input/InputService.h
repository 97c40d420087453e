#pragma once

#include <optional>

#include "app/input/InputController.h"
#include "app/scopes/ServiceScope.h"

/// A tap that has pressed something. The quick taps that follow at its place belong to it.
struct Press {
    Vec2 place;
    uint32_t meaning = 0;                  // see `InteractableObject::Meaning`
    std::optional<uint32_t> meaningBelow;  // if a backdrop was pressed: of what it covers there
    // In game time, which hardly moves on while a scene loads: taps that wait meanwhile are still quick.
    double time = 0;
    double lastTapTime = 0;
};

/// Keeps the application's one input controller, and what of the input outlives a scene.
class InputService final : public ApplicationScoped<InputService> {
public:
    InputService();
    Ref<::InputController> InputController;
    /// Empty once the player has tapped elsewhere.
    std::optional<Press> LastPress;
};
