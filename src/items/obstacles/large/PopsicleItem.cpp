#include "items/obstacles/large/PopsicleItem.h"

#include "app/random/RandomService.h"
#include "app/resources/ItemResourcesObject.h"
#include "board/goals/LevelGoalService.h"
#include "device/AudioService.h"
#include "engine/animation/Animator.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/util/Random.h"
#include "items/effects/WrongMoveAnimation.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(PopsicleSubItem);
REGISTER_COMPONENT(PopsicleItem);

void PopsicleSubItem::Describe(Description<PopsicleSubItem>& d) { FIELDS(_animator, _bottleSpriteRenderer); }

void PopsicleSubItem::Initialize(int id, ::MatchType matchType, const ItemResourcesObject& resources) {
    _id = id;
    _matchType = matchType;
    _bottleSpriteRenderer->SetSprite(resources.GetSprite(int(matchType) - 1));
}

void PopsicleSubItem::PlayShakeAnimation(int randomFactor) {
    static constexpr StateId Shakes[] = {"Shake1", "Shake2", "Shake3", "Shake4", "Shake5", "Shake6"};
    _animator->PlayAt(Shakes[(randomFactor + _id) % 6], 0);
}

void PopsicleItem::Describe(Description<PopsicleItem>& d) {
    d.Base<RectangularGiantItem>();
    FIELDS(_animator, _popsicleSubItems);
}

void PopsicleItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    RectangularGiantItem::Initialize(itemData, resources, {2, 2});
    SetLayerCount(std::min(itemData.layercount(), int(_popsicleSubItems.size())));
    std::vector<::MatchType> colors;
    for (int i = 0; i < LayerCount(); ++i)
        colors.push_back(::MatchType(i < itemData.colorarray_size() ? itemData.colorarray(i) : itemData.color()));
    PlaceBottles(colors);
}

void PopsicleItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    using enum ::MatchType;
    ItemBase::InitializeForTutorial(resources);
    PlaceBottles(std::array{Green, Red, Purple, Yellow, Blue});
}

static std::span<const Vec2> BottlePositions(size_t count) {
    static constexpr Vec2 Three[] = {{0, 0.007f}, {-0.358f, 0.171f}, {0.358f, 0.171f}};
    static constexpr Vec2 Four[] = {{0.302f, 0.007f}, {-0.314f, 0.007f}, {0.603f, 0.171f}, {-0.6138f, 0.171f}};
    static constexpr Vec2 Five[] = {
        {0.345f, 0.007f}, {-0.358f, 0.007f}, {0.603f, 0.171f}, {-0.6138f, 0.171f}, {0, 0.335f}};
    static constexpr Vec2 Six[] = {{0.385f, 0.009f},   {-0.4f, 0.009f},  {0.603f, 0.171f},
                                   {-0.6138f, 0.171f}, {0.299f, 0.326f}, {-0.306f, 0.326f}};
    switch (count) {
        case 3: return Three;
        case 4: return Four;
        case 5: return Five;
        default: return Six;
    }
}

void PopsicleItem::PlaceBottles(std::span<const ::MatchType> colors) {
    for (size_t i = 0; i < colors.size(); ++i) {
        _popsicleSubItems[i]->Initialize(int(i), colors[i], *_resources);
        _popsicleSubItems[i]->Object()->SetLocalPosition(BottlePositions(colors.size())[i]);
    }
    for (size_t i = colors.size(); i < _popsicleSubItems.size(); ++i) _popsicleSubItems[i]->Remove();
    _popsicleSubItems.resize(colors.size());
}

// ---- hits ----

PopsicleSubItem* PopsicleItem::GetPopsicleByExecuteType(ExecuteType executeType) const {
    for (const Ref<PopsicleSubItem>& bottle : _popsicleSubItems)
        if (bottle->ExecuteType() == executeType) return bottle.Get();
    return nullptr;
}

bool PopsicleItem::IsExecutionConditionsMet(const ExecuteBy& executeBy) {
    if (!ItemBase::IsExecutionConditionsMet(executeBy)) return false;
    return executeBy.ExecuteClass == ExecuteClass::Booster ||
           (executeBy.ExecuteClass == ExecuteClass::Match && HasPopsicleWithExecuteType(executeBy.ExecuteType));
}

void PopsicleItem::Execute(const ExecuteBy& executeBy) {
    TakeBottle(executeBy);
    if (LayerCount() > 0) PlayShakeAnimation();
}

void PopsicleItem::ExecuteByGloveItem(const ExecuteBy& executeBy) {
    while (LayerCount() > 0) TakeBottle(executeBy);
}

void PopsicleItem::TakeBottle(const ExecuteBy& executeBy) {
    LevelGoalService::Instance().DecreaseGoal(GoalType);
    SetLayerCount(LayerCount() - 1);
    PopsicleSubItem* bottle = GetPopsicleByExecuteType(executeBy.ExecuteType);
    if (!bottle)
        bottle = _popsicleSubItems[size_t(RandomService::Instance().Random(0, int(_popsicleSubItems.size())))].Get();
    std::erase(_popsicleSubItems, Ref<PopsicleSubItem>(bottle));
    bottle->Remove();
    AudioService::Instance().Play(AudioTag::Item_Popsicle_Item);
    PlayParticleAt(BottleParticle, bottle->Object()->Position(), bottle->MatchType());
    if (LayerCount() > 0) return IncreaseScore();
    PlayParticleAt(ExplodeParticle, RelativeContainer()->Position());
    AudioService::Instance().Play(AudioTag::Item_Popsicle_Explode);
    ItemBase::Execute(executeBy);
}

// ---- looks ----

void PopsicleItem::PlayShakeAnimation() {
    _animator->PlayAt("Shake", 0);
    const int randomFactor = Random::Integer(0, 6);
    for (const Ref<PopsicleSubItem>& bottle : _popsicleSubItems) bottle->PlayShakeAnimation(randomFactor);
}

std::unique_ptr<WrongMoveAnimation> PopsicleItem::GetWrongMoveAnimation() {
    return std::make_unique<OwnWrongMoveAnimation>(*this, [this] {
        AudioService::Instance().Play(AudioTag::UI_WrongMove);
        PlayShakeAnimation();
    });
}
