#include "app/ui/touch/ButtonSize.h"

#include "engine/input/Input.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(ButtonSize);

void ButtonSize::Describe(Description<ButtonSize>& d) {
    FIELDS(Size, Plate);
    FIELD(Label).Optional();
}

void ButtonSize::OnFieldsChanged() {
    if (Plate) SetSize(Size);  // still null while the button's own template is loading
}

void ButtonSize::SetSize(Vec2 size) {
    Size = size;
    Plate->SetSize(size);
    // A press also shrinks the touch area, so enlarge it to keep a finger on the plate's edge inside.
    if (auto* const area = GetComponent<BoxCollider>()) area->SetSize(size * 1.06f);
    if (Label) Label->SetSize({size.x - 0.7f, size.y - 0.5f});
}
