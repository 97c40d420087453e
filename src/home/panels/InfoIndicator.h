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

    struct EnableOptions {
        bool animate;  // lets the badge pulse
    };
    void Enable(bool enable, EnableOptions options = {});
    void SetData(int color, const std::string& text);
};
