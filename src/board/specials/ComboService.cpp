#include "board/specials/ComboService.h"

#include "app/util/LockHolds.h"
#include "board/StateService.h"
#include "board/goals/GoalType.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/match/MatchGroup.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "items/combos/DoubleMagnetComboItem.h"
#include "items/specials/SpecialItem.h"
#include "protocol/level/ItemData.pb.h"

static constexpr float SoundTime = 0.2f;
static constexpr float MergeDuration = 0.3f;
static constexpr float MergeOvershoot = 3.03f;

void ComboService::LaunchCombo(std::shared_ptr<ComboMatchGroup> matchGroup, Cell& clickedCell) {
    _animationSequence.Kill();
    StateService& state = StateService::Instance();
    const auto locks = std::make_shared<LockHolds>(state.LogicLock, state.InputLock, state.FallLock);

    _animationSequence = Sequence(Scope()->ScopeObject());
    _animationSequence.InsertCallback(
        SoundTime, [] { AudioService::Instance().Play(AudioTag::Gameplay_Combo_Merge, AudioPlayMode::Frame); });
    for (ItemBase* const item : matchGroup->MatchItems) {
        item->SetWillBeRemoved(true);
        if (Cell* const cell = item->PhysicalCell(); cell && cell != &clickedCell)
            cell->TryExecuteFloorItem(ExecuteBy(ExecuteType::Touch, ExecuteClass::User));
        item->UpdateSorting(false);
        _animationSequence.Insert(0, MoveTo(item->Object(), clickedCell.FixedPosition.XY(), MergeDuration)
                                         .SetEase(Ease::InBack, MergeOvershoot));
    }
    _animationSequence.OnComplete([this, locks, &clickedCell, matchGroup] {
        OnCollectAnimationEnded(*matchGroup, clickedCell);
        locks->Release();
        _animationSequence = {};
    });
}

void ComboService::OnCollectAnimationEnded(ComboMatchGroup& matchGroup, Cell& clickedCell) {
    const int comboType = matchGroup.ComboItemType;
    const auto magnetColors = matchGroup.GetDoubleMagnetComboColorTypes(clickedCell);  // before anything is removed

    // Items that a magnet multiplies are counted when their copies go off.
    const auto count = [](int goalType, int items) {
        for (int i = 0; i < items; ++i) LevelGoalService::Instance().TryDecreaseGoal(goalType);
    };
    count(GoalType::RocketGoal, comboType == ItemType::MagnetRocketComboItem ? 0 : matchGroup.RocketCount);
    count(GoalType::BombGoal, comboType == ItemType::MagnetBombComboItem ? 0 : matchGroup.BombCount);
    count(GoalType::PlaneGoal, matchGroup.PlaneMachineCount);
    count(GoalType::MagnetGoal, matchGroup.MagnetCount);

    std::vector<Cell*> comboCells;
    for (ItemBase* const item : matchGroup.MatchItems) {
        if (Cell* const cell = item->LogicalCell()) {
            cell->FallLockCounter.Increase();
            comboCells.push_back(cell);
        }
        item->Remove();
    }

    Data::Level::ItemData record;
    record.set_itemtype(comboType);
    if (comboType == ItemType::MagnetRocketComboItem || comboType == ItemType::MagnetBombComboItem ||
        comboType == ItemType::PlaneMachineMagnetComboItem)
        record.set_color(matchGroup.ComboColorType);
    auto* const combo = dynamic_cast<SpecialItem*>(ItemBuilder::Instance().CreateItemInCell(clickedCell, record));
    if (!combo) {
        for (Cell* const cell : comboCells) cell->FallLockCounter.Decrease();
        return;
    }
    combo->ComboPlaneMachineScore = matchGroup.ComboPlaneMachineScore;
    combo->ComboExtraItemScore = matchGroup.ComboExtraItemScore;
    combo->SetComboCells(comboCells);  // it releases their fall locks when it is done
    if (auto* const doubleMagnet = dynamic_cast<DoubleMagnetComboItem*>(combo))
        doubleMagnet->SetMagnetColors(magnetColors.first, magnetColors.second);
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceShort);
    clickedCell.TryExecuteLogicalItem(ExecuteBy(ExecuteType::ComboLaunch, ExecuteClass::User));
}
