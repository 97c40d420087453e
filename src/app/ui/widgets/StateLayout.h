#pragma once

#include "app/ui/widgets/ScreenShapeLayout.h"

/// Gives its object another place or size in some states of a dialog, so that the template holds them all:
///
///     { "type": "StateLayout", "States": [ { "Name": "Failed", "Offset": [0.3, 0], "FontSize": 4.35 } ] }
///
/// The changes are those of `ScreenShapeLayout`. They always count from the template's own place, never from the last
/// state.
class StateLayout final : public Component {
public:
    struct State : ScreenShapeLayout::Change {
        static void Describe(Description<State>& d);
        std::string Name;
    };
    static void Describe(Description<StateLayout>& d);

    std::vector<State> States;

    /// Places `root` and the objects below it. Those that don't list the state stay as they are.
    static void Show(const SceneObject& root, std::string_view state);

private:
    struct Place {
        Vec3 position;
        Vec2 scale, size;
        float fontSize;
    };
    void Apply(const State& state);

    std::optional<Place> _templatePlace;
};
