#include "app/ui/widgets/StateLayout.h"

#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"

REGISTER_COMPONENT(StateLayout);

void StateLayout::State::Describe(Description<State>& d) {
    d.Base<ScreenShapeLayout::Change>();
    FIELD(Name);
}

void StateLayout::Describe(Description<StateLayout>& d) { FIELD(States); }

void StateLayout::Show(const SceneObject& root, std::string_view state) {
    for (StateLayout* const layout : root.GetComponentsBelow<StateLayout>(Inactive::Include)) {
        const auto found = std::ranges::find(layout->States, state, &State::Name);
        if (found != layout->States.end()) layout->Apply(*found);
    }
}

void StateLayout::Apply(const State& state) {
    SceneObject& object = *Object();
    auto* const sprite = GetComponent<SpriteRenderer>();
    auto* const text = GetComponent<Text>();
    if (!_templatePlace)
        _templatePlace = {object.LocalPosition(), object.LocalScale(), sprite ? sprite->Size() : Vec2(),
                          text ? text->FontSize() : 0};
    object.SetLocalPosition(_templatePlace->position);
    object.SetLocalScale(_templatePlace->scale);
    if (sprite) sprite->SetSize(_templatePlace->size);
    if (text) text->SetFontSize(_templatePlace->fontSize);
    state.ApplyTo(object);
}
