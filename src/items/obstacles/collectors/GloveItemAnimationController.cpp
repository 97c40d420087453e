#include "items/obstacles/collectors/GloveItemAnimationController.h"

#include "engine/assets/Template.h"
#include "engine/render/SpriteRenderer.h"

REGISTER_COMPONENT(GloveSubItemAnimationController);
REGISTER_COMPONENT(GloveItemAnimationController);

void GloveSubItemAnimationController::Describe(Description<GloveSubItemAnimationController>& d) {
    FIELDS(_frontStick, _backStick);
}

void GloveSubItemAnimationController::UpdateState(float degree, float lengthRatio, int order) {
    const float angle = std::max(degree, 25.f);
    _frontStick->Object()->SetLocalRotation(-angle);
    _backStick->Object()->SetLocalRotation(angle);
    Object()->SetLocalPosition(Vec2(2 * lengthRatio * float(order), 0));
}

void GloveSubItemAnimationController::UpdateSorting(Sorting sorting) {
    sorting.ApplyTo(*_backStick, 1);
    sorting.ApplyTo(*_frontStick, 2);
}

void GloveItemAnimationController::Describe(Description<GloveItemAnimationController>& d) {
    FIELDS(_gloveCrossList, _headCrossTransform);
}

void GloveItemAnimationController::OnCreate() {
    while (_gloveCrossList.size() < NumberOfCross)
        _gloveCrossList.push_back(Instantiate(_gloveCrossList.front().Get(), Object()));
}

void GloveItemAnimationController::UpdateGlovePosition(float extension) {
    const float ratio = extension / (NumberOfCross * 2 * StickWidth);
    if (std::abs(ratio) > 1) return;
    int order = 0;
    for (const auto& cross : _gloveCrossList)
        cross->UpdateState(std::asin(ratio) * 180 / Pi, -StickWidth * ratio, ++order);
}

void GloveItemAnimationController::UpdateSorting(Sorting sorting) {
    for (const auto& cross : _gloveCrossList) cross->UpdateSorting(sorting);
}
