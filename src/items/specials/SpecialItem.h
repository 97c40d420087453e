#pragma once

#include "items/ItemBase.h"

class Task;

/// Rocket, bomb, magnet, plane machine, and what two of them make together. Any hit but that of a match sets one off.
/// They come from pools and go back there.
class SpecialItem : public ItemBase {
public:
    static void Describe(Description<SpecialItem>& d);

    void Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) override;

    bool IsInCreation = false;  // drawn above the board meanwhile
    bool IsHinted = false;      // its combo glow plays
    ::PopulateType PopulateType = ::PopulateType::Match;
    /// Made by a magnet combo or at the end of a level: no score, no points for the plane machine.
    bool GeneratedByAnotherItem = false;
    int ComboPlaneMachineScore = 0;
    int ComboExtraItemScore = 0;

    /// A doomed one joins no group and no hint.
    void SetWillBeRemoved(bool willBeRemoved) override;
    void UpdateHint(int hintSize) override;
    void UpdateSorting(bool forced) override;
    void SetTutorialHighlightSorting() override;
    void Remove() override;
    void DestroyItem() override;
    void OnRecycle() override;

    // ---- how it appears ----
    virtual void PlayItemCreatedAnimation(float duration);
    virtual void PlayCreationAnimation() {}
    virtual void PlayCreatedFromMagnetAnimation() {}
    /// For so many seconds it is drawn above the board.
    void UpdateCreationSorting(float duration);
    void KillWaitAndStopSortingOverrideTask();
    /// Plays an effect "ItemParticles/..." on the item. None when there is none.
    ParticleController* PlayParticle(const std::string& path);
    void PlayMergeParticle();
    void PlayBoosterCreateParticle();
    void PlayDirectorsFavorBoosterCreateParticle();
    ParticleController* PlayDirectorsFavorBoosterTrailParticle();
    void StopTrailParticle();
    /// Hangs it on the item, with which it goes back to its pool.
    void AddPooledChildParticle(ParticleController& particle);

    // ---- the cells a combo was merged from: each holds a fall lock that the combo releases ----
    virtual void SetComboCells(std::vector<Cell*> cells);
    const std::vector<Cell*>& ComboCells() const { return _comboCells; }
    void UnlockComboCells();
    /// Hands them over, locks and all: whoever takes them releases each fall lock once.
    std::vector<Cell*> TakeComboCells() { return std::exchange(_comboCells, {}); }

protected:
    using ItemBase::PlayParticle;  // those of its kind
    static constexpr const char* PrelevelTrailPath = "ItemParticles/PrelevelBoosterCreationTrailParticle";

    int Score() const override {
        return GeneratedByAnotherItem ? 0 : ItemScoreConstants::DefaultItem + ComboExtraItemScore;
    }
    void IncreaseScore() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;

    /// The trail of a booster that is placed before the level, hung on the item's first picture until it is recycled.
    void AddPrelevelTrail(float scale);
    /// Points for the plane machine, from where the item is.
    void AddPlaneMachineScore(int score, float particleDelay) const;
    /// An effect of the kind's resources, played on the item itself and recycled with it. None when there is none.
    ParticleController* PlayChildParticle(int index);
    void RecyclePooledChildParticles();

private:
    void OnWaitAndStopSortingOverrideEnd();
    bool HasHintParticle() const;
    void StopHintParticle();
    void MoveHintParticleToLayer(int layerId);

    std::vector<Cell*> _comboCells;
    Ref<ParticleController> _hintParticle, _baseTrailParticle;
    std::vector<Ref<ParticleController>> _pooledChildParticles;
    Ref<SceneObject> _prelevelTrail;
    std::shared_ptr<Task> _waitAndStopSortingOverrideTask;
};
