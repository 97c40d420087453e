#pragma once

#include <optional>

#include "app/input/InputController.h"
#include "app/scopes/ServiceScope.h"

class InteractableObject;

/// A tap that has pressed something. The quick taps that follow at its place belong to it.
struct Press {
    Vec2 place;
    uint32_t meaning = 0;                  // see `InteractableObject::Meaning`
    std::optional<uint32_t> meaningBelow;  // if a backdrop was pressed: of what it covers there
    uint32_t objectId = 0;                 // of what was pressed, or has taken its place
    bool ignoresRepetition = false;        // see `InputService::IgnoreRepetition`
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
    /// Call it while a press is answered that a second one would undo, as on a switch. Quick taps on the same object,
    /// or on the one that has taken its place, do nothing then. Its neighbours answer at once.
    void IgnoreRepetition(const InteractableObject* successor = nullptr);
    /// Logs a tap that a button ignores, for players who report a dead one. Quick taps on one button share a line.
    void LogIgnoredTap(const InteractableObject& button, const std::string& reason);

private:
    uint32_t _ignoredObjectId = 0;
    double _ignoredTime = -1;
};
