#pragma once

#include "engine/animation/Tween.h"
#include "items/giants/GiantItem.h"
#include "items/obstacles/OwnedSound.h"
#include "items/obstacles/collectors/CollectorCounter.h"
#include "items/obstacles/collectors/ICollectorItem.h"

class GloveItemAnimationController;
class ParticleSystem;
class ParticleTrailController;

/// Covers two cells and collects matched cubes of its colour. When it is full, it punches across the board to the edge,
/// breaks what it meets, and counts for its goal. Nothing else can harm it.
class GloveItem final : public RectangularGiantItem, public ICollectorItem {
public:
    static void Describe(Description<GloveItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;
    void InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) override;
    void ChangeSorting(::Sorting sorting) override;
    bool CanFall() const override { return false; }
    bool CanBeUsedHammerBooster() const override { return false; }
    bool CanBeUsedWreckingBallBooster() const override { return false; }

    ::MatchType CollectedMatchType() const override { return _color; }
    int Order() const override { return _order; }
    Vec3 CollectTargetPosition() const override { return _collectTarget->Position(); }
    bool IsAvailable() const override { return _counter.Room() > 0; }
    void StartCollectingItem() override;
    void OnItemCollectCompleted() override;

protected:
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;
    bool IsExecutionConditionsMetForGloveItem(const ExecuteBy&) override { return false; }
    void OnBeforeRemove() override;

private:
    static constexpr float DurationBetweenCells = 0.05f, BackDurationBetweenCells = 0.07f;
    /// Indices into the item's sprite renderers.
    enum Renderer { Mouth, Glove, Holder, Clamps, Tens, Units };
    struct Pose;

    const Pose& GetPose() const;
    void SetUp(::MatchType color, int order, ::Direction direction, int capacity);
    void ChangeColorAndDirection();
    void PlayCollectSequence(bool single);
    Routine Launch();
    void PlayExplodeParticle() const;

    Sequence CreateGloveSequence();
    Sequence CreateStrike(int steps);
    void AppendWindUp(Sequence& strike);
    Sequence CreateRetraction(int steps);
    void PlayBounce(float delay);
    /// The cell of the glove itself, as opposed to its holder.
    GridPoint FrontCell() const;
    int CountCellsAhead() const;
    void UpdateArm();

    Ref<ParticleTrailController> _trailController;
    std::vector<Ref<Sortable>> _trailRenderers;
    Ref<SceneObject> _collectTarget, _gloveTransform, _holderTransform, _gloveSpriteTransform,
        _gloveSpriteParentTransform;
    Ref<GloveItemAnimationController> _gloveItemAnimationController;
    Ref<BitmapNumberDisplay> _numberDisplay;
    Ref<SceneObject> _numberDisplayParentTransform;
    Ref<ParticleSystem> _hitParticle;
    Ref<Animator> _holderAnimator, _gloveAnimator;

    ::MatchType _color = ::MatchType::None;
    ::Direction _direction = ::Direction::Up;
    int _order = 0, _gloveId = -1;
    CollectorCounter _counter;
    Sequence _collectSequence;
    OwnedSound _movementSound;
    bool _isGloveAnimationStarted = false, _playedExplosionSound = false;
};
