#pragma once

#include "app/util/LockHolds.h"
#include "items/ItemBase.h"

class Task;

/// Base of rockets, bombs, magnets, plane machines and their combos. Any hit except an adjacent match triggers them.
/// They are pooled.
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

    /// An item that will be removed joins no group and shows no hint.
    void SetWillBeRemoved(bool willBeRemoved) override;
    void UpdateHint(int hintSize) override;
    void UpdateSorting(bool forced) override;
    void SetTutorialHighlightSorting() override;
    void Remove() override;
    void DestroyItem() override;
    void OnRecycle() override;

    /// Called when the magnet combo that made it can't set it off.
    virtual void LeaveToPlayer() { MatchType = ::MatchType::Special; }
    void OnPopFromExceptionalItemList() override;

    // ---- how it appears ----
    virtual void PlayItemCreatedAnimation(float duration);
    virtual void PlayCreationAnimation() {}
    virtual void PlayCreatedFromMagnetAnimation() {}
    /// Draws the item above the board for `duration` seconds.
    void UpdateCreationSorting(float duration);
    void KillWaitAndStopSortingOverrideTask();
    /// Plays an effect from "ItemParticles/..." on the item. Returns null if there is no such effect.
    ParticleController* PlayParticle(const std::string& path);
    void PlayMergeParticle();
    void PlayBoosterCreateParticle();
    void PlayDirectorsFavorBoosterCreateParticle();
    ParticleController* PlayDirectorsFavorBoosterTrailParticle();
    void StopTrailParticle();
    /// Attaches the particle, which is then recycled with the item.
    void AddPooledChildParticle(ParticleController& particle);

    // ---- the cells a combo was merged from: each holds a fall lock that the combo releases ----
    virtual void SetComboCells(std::vector<Cell*> cells);
    const std::vector<Cell*>& ComboCells() const { return _comboCells; }
    void UnlockComboCells();
    /// Hands the cells over with their fall locks; the caller must release each lock once.
    std::vector<Cell*> TakeComboCells() { return std::exchange(_comboCells, {}); }

protected:
    using ItemBase::PlayParticle;  // effects from the item's resources
    static constexpr const char* PrelevelTrailPath = "ItemParticles/PrelevelBoosterCreationTrailParticle";

    /// The board's locks that its effect holds. They are released at the latest when it returns to its pool.
    LockHolds _effectLocks;

    int Score() const override {
        return GeneratedByAnotherItem ? 0 : ItemScoreConstants::DefaultItem + ComboExtraItemScore;
    }
    void IncreaseScore() override;
    bool IsExecutionConditionsMet(const ExecuteBy& executeBy) override;

    /// Attaches the pre-level booster trail to the item's first sprite until the item is recycled.
    void AddPrelevelTrail(float scale);
    /// Points for the plane machine, from where the item is.
    void AddPlaneMachineScore(int score, float particleDelay) const;
    /// Plays an effect from the item's resources as its child, to be recycled with it. Returns null if there is none.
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
