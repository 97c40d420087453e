#include "items/obstacles/log/LogItem.h"

#include "app/resources/ResourcesService.h"
#include "board/StateService.h"
#include "board/goals/LevelGoalService.h"
#include "board/grid/Grid.h"
#include "items/effects/ShadowParticleController.h"
#include "items/giants/PlaceholderItem.h"
#include "items/obstacles/log/LogBody.h"
#include "items/obstacles/log/LogMachine.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(LogItem);

void LogItem::Describe(Description<LogItem>& d) {
    d.Base<DirectionalGiantItem>();
    FIELDS(_machineHolder, _logHolder);
}

void LogItem::Initialize(const Data::Level::ItemData& itemData, const Asset<::ItemResourcesObject>& resources) {
    // The record's layer count includes the machine's cell.
    DirectionalGiantItem::Initialize(itemData, resources, ::Direction(itemData.orientation()),
                                     itemData.layercount() - 1);
    SetLayerCount(Length());
    _currentLength = Length();
    CreateParts(Direction());
}

void LogItem::InitializeForTutorial(const Asset<::ItemResourcesObject>& resources) {
    SetLayerCount(TutorialLength);
    _currentLength = TutorialLength;
    CreateParts(::Direction::Right);
    ItemBase::InitializeForTutorial(resources);
}

void LogItem::CreateParts(::Direction direction) {
    const std::string name = EnumName(direction),
                      machine = DirectionExtensions::IsVertical(direction) ? name : "Horizontal";
    const ResourcesService& resources = ResourcesService::Instance();
    _logMachine =
        Instantiate(resources.GetTemplate<LogMachine>("SubItems/LogItem/LogMachine" + machine), _machineHolder.Get());
    _logBody = Instantiate(resources.GetTemplate<LogBody>("SubItems/LogItem/Log" + name), _logHolder.Get());
    _logMachine->Initialize(direction);
    _logBody->Initialize(_currentLength);
}

void LogItem::ChangeSorting(::Sorting sorting) {
    ItemBase::ChangeSorting(sorting);
    _logBody->ChangeSorting(sorting);
    _logMachine->ChangeSorting({sorting.LayerId, sorting.Order + 1});
}

void LogItem::Execute(const ExecuteBy&) {
    if (LayerCount() == 0) return;
    SetLayerCount(LayerCount() - 1);
    _logBody->OnExecute(LayerCount());
    if (!_shrinking) StartShrink();
    _logMachine->OnExecute();
}

void LogItem::StartShrink() {
    _shrinking = true;
    _logMachine->OnStartShrink();
    _logBody->OnStartShrink();
    OnShrink();
}

void LogItem::OnShrink() {
    FreeFarthestCell();
    _logMachine->OnShrink(_currentLength - 1);
    _logBody->DoShrinkAnimation(_currentLength - 1, [this] { OnEndShrink(); });
}

static Routine WaitAndReleaseCell(LockHold fallLock, float seconds) {
    co_await Seconds(seconds);
    fallLock.Release();
}

void LogItem::FreeFarthestCell() {
    PlaceholderItem& placeholder = *_placeholderItems.back();
    _placeholderItems.pop_back();
    if (Cell* const cell = placeholder.LogicalCell()) {
        const bool isVertical = DirectionExtensions::IsVertical(Direction());
        ScopeManager::LevelSessionScope()->CreateTask(WaitAndReleaseCell(
            cell->FallLockCounter.Hold(), isVertical ? PlaceholderRemoveDelayVertical : PlaceholderRemoveDelay));
    }
    placeholder.Remove();
}

void LogItem::OnEndShrink() {
    --_currentLength;
    if (LayerCount() < _currentLength) return OnShrink();
    _shrinking = false;
    _logMachine->OnEndShrink(LayerCount());
    if (_currentLength == 0) ScopeManager::LevelSessionScope()->CreateTask(Explode());
}

Routine LogItem::Explode() {
    _logMachine->OnExplode();
    _logBody->OnExplode();
    SetWillBeRemoved(true);
    Removed = true;
    const auto logicLock = StateService::Instance().LogicLock.Hold();
    co_await Seconds(SelfRemoveDelay);
    PlayExplodeParticle();
    ItemBase::Execute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
    LevelGoalService::Instance().DecreaseGoal(GoalType);
}

void LogItem::PlayExplodeParticle() const {
    auto* const particle = dynamic_cast<LogItemParticleController*>(SpawnParticle(0));
    if (!particle) return;
    // At the edge of the screen the pieces fly inwards.
    const int column = LogicalCell()->Coordinate.x, lastColumn = LogicalCell()->Grid.Width - 1;
    particle->SetDirection(column == 0            ? ::Direction::Right
                           : column == lastColumn ? ::Direction::Left
                                                  : ::Direction::None);
    particle->Play();
}
