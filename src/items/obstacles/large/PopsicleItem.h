#pragma once

#include <span>

#include "items/giants/GiantItem.h"

class Animator;

/// One coloured bottle of a popsicle cart.
class PopsicleSubItem final : public Component {
public:
    static void Describe(Description<PopsicleSubItem>& d);

    void Initialize(int id, ::MatchType matchType, const ItemResourcesObject& resources);
    void Remove() { Object()->SetActive(false); }
    void PlayShakeAnimation(int randomFactor);

    ::MatchType MatchType() const { return _matchType; }
    /// The hit type of a match of its colour.
    ::ExecuteType ExecuteType() const { return ExecutionService::GetMatchExecuteType(_matchType); }

private:
    Ref<Animator> _animator;
    Ref<SpriteRenderer> _bottleSpriteRenderer;
    ::MatchType _matchType = ::MatchType::None;
    int _id = 0;
};

/// A cart of two by two cells with up to six bottles, each of which counts for the goal. A match takes a bottle of its
/// own colour; a special item or booster takes a random one.
class PopsicleItem final : public RectangularGiantItem {
public:
    static void Describe(Description<PopsicleItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    bool CanFall() const override { return false; }
    void PlayShakeAnimation();

    bool HasPopsicleWithExecuteType(ExecuteType executeType) const { return GetPopsicleByExecuteType(executeType); }
    /// Returns the first remaining bottle of that match's colour, or null.
    PopsicleSubItem* GetPopsicleByExecuteType(ExecuteType executeType) const;

protected:
    int Score() const override { return ItemScoreConstants::PopsicleItem; }
    std::unique_ptr<WrongMoveAnimation> GetWrongMoveAnimation() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    void Execute(const ExecuteBy& executeBy) override;
    void ExecuteByGloveItem(const ExecuteBy& executeBy) override;

private:
    enum Particle { BottleParticle, ExplodeParticle };

    void PlaceBottles(std::span<const ::MatchType> colors);
    void TakeBottle(const ExecuteBy& executeBy);

    Ref<Animator> _animator;
    std::vector<Ref<PopsicleSubItem>> _popsicleSubItems;  // the remaining ones
};
