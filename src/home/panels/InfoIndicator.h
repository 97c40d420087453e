#pragma once

#include "engine/core/SceneObject.h"

class Animator;
class Text;

/// The small badge with a number or a mark on a button.
class InfoIndicator final : public Component {
public:
    static constexpr int ColorRed = 0, ColorGreen = 1;
    static void Describe(Description<InfoIndicator>& d);

    Ref<SceneObject> ContainerRed, ContainerGreen;
    std::vector<Ref<Text>> InfoTexts;
    Ref<::Animator> Animator;

    /// `animate` lets it pulse.
    void Enable(bool enable, bool animate);
    void SetData(int color, const std::string& text);
};
