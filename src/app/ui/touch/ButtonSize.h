#pragma once

#include "engine/core/SceneObject.h"

class SpriteRenderer;
class Text;

/// Gives a button's plate, touch area and label one size, so that templates name it once.
class ButtonSize final : public Component {
public:
    static void Describe(Description<ButtonSize>& d);

    Vec2 Size{3.15f, 1.5f};
    Ref<SpriteRenderer> Plate;
    Ref<Text> Label;

    void SetSize(Vec2 size);
    void OnFieldsChanged() override;
};
