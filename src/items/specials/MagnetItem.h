#pragma once

#include "items/specials/SpecialItem.h"

class AudioSource;
class MagnetItemAnimationController;
class MagnetItemIdleEffect;
class MeshRenderer;

/// Shoots a ray at every cube of its colour, one after another; when all have arrived it takes the cubes at once, like
/// a match.
class MagnetItem : public SpecialItem {
public:
    class Trail;  // MagnetTrail.h

    static void Describe(Description<MagnetItem>& d);
    MagnetItem();
    ~MagnetItem() override;
    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    ::MatchType TargetMatchType() const { return _targetMatchType; }
    const std::vector<std::unique_ptr<Trail>>& Trails() const { return _trails; }

    /// Advances a triggered magnet by one frame. Returns true when it has finished.
    bool UpdateExplosion();
    /// Plays a gleam or a small hop if the magnet is idle.
    void PlayIdleSequence(MagnetItemIdleEffect& effect);
    void StopIdleSequence();
    void StopLoopAudio();

    bool CanFall() const override { return !WillBeRemoved(); }
    void PlayCreationAnimation() override;
    void DestroyItem() override;
    void OnRecycle() override;

protected:
    int Score() const override { return ItemScoreConstants::MagnetItem; }
    void Execute(const ExecuteBy& executeBy) override;
    void OnBeforeRemove() override;

    virtual void CreateTrails();
    virtual std::unique_ptr<Trail> MakeTrail(MeshRenderer& ray, Cell& cell);
    /// Called once all rays have arrived and their wait is over.
    virtual void TriggerMagnetEffect();
    /// Between the starts of two rays.
    virtual float LineDelayInterval() const { return 0.08f; }
    /// Points for the plane machine when it explodes.
    virtual void AddExplosionScore() const;

    Trail& AddTrail(Cell& cell);
    bool IsCubeToPull(const Cell& cell) const;

    std::vector<std::unique_ptr<Trail>> _trails;

private:
    void OnChangedCeilItem(bool isUnder);
    std::vector<Trail*> UpdateTrailList();
    bool TryToCreateMissingTrails();
    void StartTrails(const std::vector<Trail*>& trails) const;
    void SortTrails();
    void PlayAudio();

    Ref<MagnetItemAnimationController> _animationController;
    ::MatchType _targetMatchType = ::MatchType::None;
    Template<MeshRenderer> _magnetTrailTemplate;
    float _explodeWaitTime = 0;
    int _trailSelectionOrder = 0;  // late rays rank below earlier ones
    int _cacheLineReachedCount = 0;
    bool _beforeExplodeParticlePlayed = false, _activationSoundActive = false;
    Ref<AudioSource> _audioSource;
    Ref<MagnetItemIdleEffect> _idleEffect;
    std::vector<Subscription> _covers;
};
