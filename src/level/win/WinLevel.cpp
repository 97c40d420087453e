#include "level/win/WinLevel.h"

#include "analytics/InventoryChangedData.h"
#include "app/dialog/DialogService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/random/RandomService.h"
#include "app/resources/ResourcesService.h"
#include "app/ui/effects/ParticleController.h"
#include "board/GameManager.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/goals/LevelMoveService.h"
#include "board/goals/LevelScoreService.h"
#include "board/grid/Grid.h"
#include "board/loading/ItemBuilder.h"
#include "board/loading/LevelDataService.h"
#include "board/planes/PlaneMachineGeneratorService.h"
#include "board/planes/PlaneMachineProgressParticleService.h"
#include "data/inventory/InventoryService.h"
#include "data/inventory/LifeService.h"
#include "data/stores/UserPropertiesDao.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "engine/render/SpriteRenderer.h"
#include "items/specials/SpecialItem.h"
#include "level/GamePlaySceneUI.h"
#include "level/dialogs/AbstractLevelWonDialog.h"
#include "level/strategies/LevelStrategyService.h"
#include "level/win/TapToSkip.h"
#include "protocol/level/ItemData.pb.h"

REGISTER_COMPONENT(WinLevel);

static constexpr float DelayBetweenRemainingRocketThrows = 0.1f;
static constexpr float ThrowSecondsPerUnit = 0.075f;
static constexpr float CelebrationDuration = 148 / 60.0f, CelebrationEndDuration = 20 / 60.0f;
static constexpr float BarrageVolume = 0.63f;  // bombs, magnets and rockets at once would drown the fanfares
static constexpr int SkippedPlaneMachineScore = 1000;
static constexpr int FirstLevelWithTapToSkip = 3;

static bool AnyMovesLeft() { return LevelMoveService::Instance().MovesLeft() > 0; }

void WinLevel::OnStart() {
    AbstractWinLevel::OnStart();
    _celebrationAudioSource = Object()->AddComponent<AudioSource>();
    const ResourcesService& resources = ResourcesService::Instance();
    _scoreTrailParticlePrefab = resources.GetTemplate<ParticleController>("WinLevel/RemainingMoveRayParticle");
    _replaceWithRocketParticlePrefab =
        resources.GetTemplate<ParticleController>("WinLevel/RemainingMoveReplaceParticle");
    WinLevelAnimations->Start();
}

// ---- rewards ----

void WinLevel::StoreWin() {
    ClaimRewards();
    UpdateUserProgress();
}

void WinLevel::ClaimRewards() {
    if (LevelDataService::Instance().LevelType != LevelType::Main) return;
    LifeService::Instance().AddLife();  // refunds the life spent on the level
    LevelScoreService& score = LevelScoreService::Instance();
    score.CalculateCoinReward();
    ClaimStar();
    InventoryChangedData::ChangeAndReport(InventoryChangedData::LevelEnd, InventoryType::Coin, score.CoinReward, [&] {
        InventoryService::Instance().AddItemAmount(InventoryType::Coin, score.CoinReward);
        return true;
    });
}

void WinLevel::ClaimStar() {
    constexpr int stars = 1;
    InventoryChangedData::ChangeAndReport(InventoryChangedData::LevelEnd, InventoryType::Star, stars, [] {
        UserPropertiesDao& properties = UserPropertiesDao::Instance();
        properties.SetStarAmount(properties.StarAmount() + stars);
        return true;
    });
    LevelActionService::Instance().OnStarClaimed.Raise(stars);
}

void WinLevel::UpdateUserProgress() {
    if (LevelDataService::Instance().LevelType == LevelType::Main) UserService::Instance().WinLevel();
}

// ---- animations ----

Routine WinLevel::PlayWinLevelAnimations() {
    co_await Until(IsBoardAtRest);
    LevelActionService::Instance().OnLevelWinSequenceStarted.Raise();
    _logicHold = StateService::Instance().LogicLock.Hold();  // until the special items have gone off
    co_await Celebrate();

    co_await While([] { return PlaneMachineProgressParticleService::Instance().IsPmGeneratorActive(); });
    StateService::Instance().AcceptPmGeneratorScore = false;
    co_await PlaneMachineGeneratorService::Instance().TryCreateSinglePlaneMachine(TryCreatePlaneMachineOnceMore());

    if (AnyMovesLeft())
        ThrowRemainingMoves();
    else
        StartExplosions();
}

Routine WinLevel::Celebrate() {
    _celebrationAnimation =
        Instantiate(ResourcesService::Instance().GetTemplate<SceneObject>("UI/LogoCelebration"), Object());
    AudioService::Instance().PlayExternal(_celebrationAudioSource.Get(), AudioTag::Gameplay_UI_LevelWin_Logo, false);
    TryToggleTapToSkip(true);
    co_await Seconds(CelebrationDuration);
    AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_LogoOut);
    LevelStrategyService::Instance().OnLevelWinAnimation();
    co_await Seconds(CelebrationEndDuration);
    Destroy(_celebrationAnimation.Get());
}

/// The last points may just be filling the bar.
Routine WinLevel::TryCreatePlaneMachineOnceMore() {
    if (!AnyMovesLeft()) co_return;
    co_await Seconds(0.5f);
    co_await PlaneMachineGeneratorService::Instance().TryCreateSinglePlaneMachine();
}

// ---- remaining moves ----

void WinLevel::ThrowRemainingMoves() {
    std::vector<Cell*> cells;
    for (Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (const ItemBase* const item = cell->CurrentItem(); item && item->ItemType == ItemType::CubeItem)
            cells.push_back(cell);
    RandomService::Instance().Shuffle(cells);
    cells.resize(std::min(cells.size(), size_t(LevelMoveService::Instance().MovesLeft())));

    _remainingMovesSequence = Sequence(this);
    for (size_t i = 0; i < cells.size(); ++i)
        _remainingMovesSequence.Insert(float(i) * DelayBetweenRemainingRocketThrows, ThrowMove(*cells[i]));
    _remainingMovesSequence.AppendCallback([this] { StartExplosions(); });
}

Tween WinLevel::ThrowMove(Cell& cell) {
    const auto& topPanel = GamePlaySceneUI::Instance().TopPanelController;
    const Vec3 start = topPanel ? topPanel->MoveTextPosition() : Vec3();
    const Vec2 target = cell.CurrentItem()->Object()->Position().XY();
    const Remembered<ParticleController> ray =
        PoolingExtensions::Spawn(_scoreTrailParticlePrefab, Level::Instance().Grid->ParticleContainer.Get());
    SceneObject* const rayObject = ray.Get()->Object();
    rayObject->SetPosition(start.XY());

    Tween flight =
        MoveWorldTo(rayObject, target, Distance(start.XY(), target) * ThrowSecondsPerUnit).SetEase(Ease::OutSine);
    flight.OnStart([ray] {
        if (ParticleController* const particle = ray.Get()) particle->Play();
        AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_RemainingMove_Throw, AudioPlayMode::Frame);
        LevelMoveService::Instance().TriggerMove();
        LevelScoreService::Instance().IncreaseScore(ItemScoreConstants::RemainingMoveWithRocket);
    });
    flight.OnComplete([this, ray, &cell] { TryReplaceWithRocketItem(cell, ray.Get()); });
    flight.OnKill([ray] {
        if (ParticleController* const particle = ray.Get()) PoolingExtensions::Recycle(*particle);
    });
    return flight;
}

void WinLevel::TryReplaceWithRocketItem(Cell& cell, ParticleController* particle) {
    if (particle) particle->StopEmitting();
    const Remembered<ItemBase> item = cell.LogicalItem();
    if (!item.Get()) return;
    Tween shrink = ScaleTo(item.Get()->Object(), 0.5f, 0.1f).SetOwner(this);
    shrink.OnComplete([this, item, &cell] {
        if (ItemBase* const cube = item.Get(); cube && cell.LogicalItem() == cube) ReplaceWithRocketItem(cell, *cube);
    });
    shrink.OnKill([item] {
        if (ItemBase* const cube = item.Get()) cube->Object()->SetLocalScale(1);
    });
    std::erase_if(_doScaleSequenceList, [](const Tween& ended) { return !ended.IsActive(); });
    _doScaleSequenceList.push_back(shrink);
}

void WinLevel::ReplaceWithRocketItem(Cell& cell, ItemBase& item) {
    if (ParticleController* const flash =
            PoolingExtensions::Spawn(_replaceWithRocketParticlePrefab, cell.Grid.ParticleContainer.Get())) {
        flash->Object()->SetPosition(item.Object()->Position().XY());
        flash->Play();
    }
    LevelActionService::Instance().OnItemReplaced.Raise(item, ItemType::RocketItem);
    item.Object()->SetLocalScale(1);  // restore the scale before it is recycled
    cell.SetLogicalItem(nullptr);
    item.DestroyItem();

    Data::Level::ItemData record;
    record.set_itemtype(ItemType::RocketItem);
    record.set_orientation(RandomService::Instance().Random(0, 2));
    auto* const rocket = dynamic_cast<SpecialItem*>(ItemBuilder::Instance().CreateItemInCell(cell, record));
    if (!rocket) return;
    rocket->MatchType = MatchType::None;
    rocket->GeneratedByAnotherItem = true;
    rocket->PopulateType = PopulateType::RemainingMove;

    SceneObject* const object = rocket->Object();
    object->SetLocalScale(0);
    Sequence appear(this);
    appear.SetEase(Ease::OutQuad);
    appear.Append(ScaleTo(object, 1.2f, 0.15f)).Append(ScaleTo(object, 1, 0.08f));
    appear.OnKill([item = Remembered<ItemBase>(rocket)] {
        if (ItemBase* const made = item.Get()) made->Object()->SetLocalScale(1);
    });
    std::erase_if(_createRocketSequenceList, [](const Sequence& ended) { return !ended.IsActive(); });
    _createRocketSequenceList.push_back(appear);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_RemainingMove_Place);
}

// ---- everything goes off ----

void WinLevel::StartExplosions() {
    _waitAndStartExplosions =
        ScopeManager::LevelSessionScope()->CreateTask([this] { return WaitAndStartExplosions(); }, false);
    _waitAndStartExplosions->Start();
}

static std::vector<Remembered<ItemBase>> SpecialItemsOnBoard() {
    std::vector<Remembered<ItemBase>> items;
    for (const Cell* const cell : Level::Instance().Grid->ExistingCells)
        if (ItemBase* const item = cell->LogicalItem(); item && ItemTypeExtensions::IsSpecialItem(item->ItemType))
            items.push_back(item);
    return items;
}

Routine WinLevel::WaitAndStartExplosions() {
    co_await Seconds(0.5f);
    if (LevelMoveService::Instance().CanConvertRemainingMovesToScores())
        _convertRemainingMovesToScoresTask =
            ScopeManager::LevelSessionScope()->CreateTask([this] { return ConvertMovesToScores(); });
    const auto items = SpecialItemsOnBoard();
    if (items.size() > 2) AudioService::Instance().SetEffectsVolume(BarrageVolume);
    for (const auto& item : items) {
        if (!item.Get() || item.Get()->Removed) continue;  // already triggered by another item
        item.Get()->TryExecute(ExecuteBy(ExecuteType::Self, ExecuteClass::Automated));
        co_await Seconds(0.1f);
    }
    _logicHold.Release();
    while (!IsBoardAtRest()) co_await Seconds(0.1f);
    co_await Seconds(0.2f);
    co_await While(
        [this] { return _convertRemainingMovesToScoresTask && _convertRemainingMovesToScoresTask->IsRunning(); });
    TryShowWinDialog();
}

Routine WinLevel::ConvertMovesToScores() {
    while (AnyMovesLeft()) {
        LevelMoveService::Instance().TriggerMove();
        LevelScoreService::Instance().IncreaseScore(ItemScoreConstants::RemainingMove);
        co_await NextFrame();
    }
}

// ---- skipping ----

void WinLevel::TryToggleTapToSkip(bool state) {
    if (!state) return Destroy(_tapToSkip ? _tapToSkip->Object() : nullptr);
    const LevelDataService& levels = LevelDataService::Instance();
    if (levels.LevelType == LevelType::Coin || levels.LevelNo < FirstLevelWithTapToSkip)
        return LogManager::LogInfo(LogTag::Level, "Level is not eligible for tap to skip.");
    if (_tapToSkipStarted) return LogManager::LogInfo(LogTag::Level, "Tap to skip is already started!");
    _tapToSkip = Instantiate(ResourcesService::Instance().GetTemplate<TapToSkip>("Level/TapToSkip"), Object());
    if (!_tapToSkip) return;
    _tapToSkip->Object()->SetLocalPosition(Vec3());
    _tapToSkip->Initialize([this] { SkipByTap(); });
}

void WinLevel::SkipByTap() {
    if (WinDialogOpened || std::exchange(_tapToSkipStarted, true)) return;
    LogManager::LogInfo(LogTag::Level, "Tap to skip triggered.");
    LevelScoreService& score = LevelScoreService::Instance();
    if (PlaneMachineGeneratorService& planes = PlaneMachineGeneratorService::Instance();
        planes.GeneratingPlaneMachine()) {
        planes.DestroyIncomingPlaneMachine();
        score.IncreaseScore(SkippedPlaneMachineScore);
    }
    StateService::Instance().FallLock.Increase();
    score.IncreaseScore(ItemScoreConstants::RemainingMove * std::max(LevelMoveService::Instance().MovesLeft(), 0));
    // The dialog's backdrop goes on from the celebration's dimming. The screen would flash if it started from clear.
    if (const SceneObject* const celebration = _celebrationAnimation.Get())
        ModalBackdropService::Instance().ShowInstant(
            celebration->Find("Dim")->GetComponent<SpriteRenderer>()->GetColor());
    DestroyAnimations();
    LogManager::LogInfo(LogTag::Level, "Tap to skip operation is done, showing win dialog...");
    TryShowWinDialog();
}

// ---- the end ----

void WinLevel::ShowWinDialog() {
    AudioService::Instance().SetEffectsVolume(1);
    TryToggleTapToSkip(false);
    RevealWonDialog(LevelWonDialogPrefabPath());
}

void WinLevel::DestroyAnimations() {
    const auto killAll = [](auto& list) {
        for (auto running = std::exchange(list, {}); !running.empty(); running.pop_back()) running.back().Kill();
    };
    killAll(_createRocketSequenceList);
    killAll(_doScaleSequenceList);
    _remainingMovesSequence.Kill();
    AbstractWinLevel::DestroyAnimations();
    for (const auto& task : {_waitAndStartExplosions, _convertRemainingMovesToScoresTask})
        if (task) task->Destroy();
    Destroy(_celebrationAnimation.Get());
    if (AudioSource* const source = _celebrationAudioSource.Get()) {
        if (AudioService* const audio = AudioService::Find()) audio->RemoveExternal(source);
        Destroy(source);
    }
}
