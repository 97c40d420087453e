/*
 * Gives scripts one way to switch an item and find its sprites, whether it is one object, several
 * objects or single renderers. The general GetRenderers collects from whatever GetParts returns,
 * so an item of several objects only has to replace GetParts. The sprite item has no parts and
 * therefore answers GetRenderers itself.
 */
#include "episodes/framework/SetItem.h"

REGISTER_COMPONENT(SetItem);
REGISTER_COMPONENT(DistributedGameObjectSetItem);
REGISTER_COMPONENT(DistributedSpriteSetItem);

void SetItem::Describe(Description<SetItem>& d) {
    FIELD(Animator).Optional();
    FIELD(AppearancePoint).Optional();
    FIELD(ActionButtonPoint).Optional();
}

std::vector<SpriteRenderer*> SetItem::GetRenderers(Inactive inactive) const {
    std::vector<SpriteRenderer*> renderers;
    for (const SceneObject* const part : GetParts())
        std::ranges::copy(part->GetComponentsBelow<SpriteRenderer>(inactive), std::back_inserter(renderers));
    return renderers;
}

// Falls back from the button point to the appearance point, and from there to the item's own
// object.
Vec3 SetItem::GetButtonPosition() const {
    return (ActionButtonPoint ? ActionButtonPoint.Get() : GetEffectParent())->Position();
}

void DistributedGameObjectSetItem::Describe(Description<DistributedGameObjectSetItem>& d) {
    d.Base<SetItem>();
    FIELD(GameObjects);
}

void DistributedGameObjectSetItem::SetActive(bool active) {
    for (const Ref<SceneObject>& object : GameObjects) object->SetActive(active);
}

std::vector<SceneObject*> DistributedGameObjectSetItem::GetParts() const {
    std::vector<SceneObject*> parts;
    for (const Ref<SceneObject>& object : GameObjects) parts.push_back(object.Get());
    return parts;
}

void DistributedSpriteSetItem::Describe(Description<DistributedSpriteSetItem>& d) {
    d.Base<SetItem>();
    FIELD(SpriteRenderers);
}

void DistributedSpriteSetItem::SetActive(bool active) {
    for (const Ref<SpriteRenderer>& renderer : SpriteRenderers) renderer->SetEnabled(active);
}

// The filter is ignored: switched-off renderers are returned too.
std::vector<SpriteRenderer*> DistributedSpriteSetItem::GetRenderers(Inactive) const {
    std::vector<SpriteRenderer*> renderers;
    for (const Ref<SpriteRenderer>& renderer : SpriteRenderers) renderers.push_back(renderer.Get());
    return renderers;
}
