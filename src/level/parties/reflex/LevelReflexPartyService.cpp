/*
 * Runs a reflex level from the opening count to the last life. Initialize connects the service to
 * the panel, the match event and the update loop. After that, a match of the target colour leads
 * to TargetSuccess, and a countdown that reaches zero in Update leads to TargetFail. Both change
 * the streak and the schedule, then restart the countdown and choose a colour, unless the target
 * score is reached or the lives are gone. The top panel may be null, so each use of it is guarded.
 */
#include "level/parties/reflex/LevelReflexPartyService.h"

#include "app/log/LogManager.h"
#include "app/random/RandomService.h"
#include "app/resources/ResourcesService.h"
#include "board/Level.h"
#include "board/LevelActionService.h"
#include "board/StateService.h"
#include "board/grid/Grid.h"
#include "board/match/MatchGroup.h"
#include "board/match/MatchService.h"
#include "board/planes/PlaneMachineProgressParticle.h"
#include "device/HapticFeedbackService.h"
#include "engine/core/Time.h"
#include "engine/util/Format.h"
#include "level/GamePlaySceneUI.h"
#include "level/parties/reflex/LevelReflexPartyTutorialService.h"
#include "level/parties/reflex/ReflexPartyLevelStart.h"
#include "level/parties/reflex/ReflexPartyTintController.h"
#include "level/parties/reflex/TopPanelControllerReflexParty.h"
#include "protocol/level/LevelData.pb.h"

static constexpr float LevelStartDelay = 0.75f, GrayFlashSeconds = 0.1f;

/// Returns the cube colours whose bit is set.
static std::vector<MatchType> ColorsOf(unsigned long bits) {
    std::vector<MatchType> colors;
    // Bit n stands for the colour with number n. Bits outside Yellow to Orange are ignored.
    for (int color = int(MatchType::Yellow); color <= int(MatchType::Orange); ++color)
        if (bits >> color & 1) colors.push_back(MatchType(color));
    return colors;
}

LevelReflexPartyService& LevelReflexPartyService::Instance() {
    // An existing instance wins, so the tutorial mode must be set before the first call in a level
    // session.
    if (Find() || !Scope() || !LevelReflexPartyTutorialService::TutorialModeEnabled) return Scoped::Instance();
    return *Scope()->RegisterService<LevelReflexPartyService>(
        std::shared_ptr<LevelReflexPartyService>(std::make_shared<LevelReflexPartyTutorialService>()));
}

LevelReflexPartyService::LevelReflexPartyService()
    : SuccessParticle(
          ResourcesService::Instance().GetTemplate<ParticleController>("ItemParticles/ReflexPartyExplodeParticle")),
      _collectParticlePrefab(
          ResourcesService::Instance().GetTemplate<ParticleSystem>("ItemParticles/ReflexPartyCollectParticle")) {}
LevelReflexPartyService::~LevelReflexPartyService() = default;

// ---- the start ----

void LevelReflexPartyService::OnLevelStart() {
    Initialize();
    PlayLevelStartSequence(LevelStartDelay, false);
}

void LevelReflexPartyService::Initialize() {
    GamePlaySceneUI& ui = GamePlaySceneUI::Instance();
    if (ui.BackgroundController) _backgroundTintController = ui.BackgroundController->EnableReflexPartyTintController();
    ReflexTopPanel = dynamic_cast<TopPanelControllerReflexParty*>(ui.TopPanelController.Get());
    if (ui.BottomPanelController) ui.BottomPanelController->ShowBoosterAndPlaneProgressPanels(false);

    _cubeMatchExecuted = LevelActionService::Instance().OnAfterCubeMatchExecuted.Subscribe(
        [this](CubeMatchGroup& group, Cell&) { OnCubeMatchExecuted(group.MatchType); });
    Level::Instance().GameManager->RegisterUpdatable(*this);
    LoadLevelData();
    // Must come before the first choice of colour, which can fall back on this list.
    _availableMatchTypesForLevel = ColorsOf(unsigned(Level::Instance().ColorCountBit()));
    SelectRandomMatchType();
}

void LevelReflexPartyService::LoadLevelData() {
    const Data::Level::LevelData& level = *Level::Instance().Data;
    TargetScore = level.reflextargetscore();
    _schedule = ReflexCountdownSchedule(level);
    LogManager::LogInfo(LogTag::Reflex, Format("Reflex party level data loaded as; Target Score: {0}, Countdowns: {1}",
                                               TargetScore, CountdownData()));
    SetCountdown();
    UpdateLifeVisuals(false);
    SetScore(0);
    if (ReflexTopPanel) ReflexTopPanel->UpdateStreakView(false);
}

void LevelReflexPartyService::PlayLevelStartSequence(float delay, bool playActionText) {
    auto* const levelStart =
        Instantiate(ResourcesService::Instance().GetTemplate<ReflexPartyLevelStart>("Level/ReflexPartyLevelStart"),
                    Scope()->ScopeObject());
    // The callback shares this hold and releases it just before the countdown starts, so the
    // player loses no time to locked input.
    const auto input = StateService::Instance().InputLock.HoldShared();
    levelStart->PlayLevelStartCountdown(delay, playActionText, [this, input] {
        input->Release();
        StartCountdown();
    });
}

// ---- the countdown ----

void LevelReflexPartyService::StartCountdown() {
    _enabled = true;
    EnableFillParticle(true);
}

void LevelReflexPartyService::StopCountdown() {
    _enabled = false;
    EnableFillParticle(false);
}

void LevelReflexPartyService::SetCountdown() {
    CurrentCountdown = _countdown = _schedule.Seconds();
    ShowCountdown(_countdown);
}

void LevelReflexPartyService::Update() {
    // After the last life TargetFail leaves _countdown at or below 0 with _enabled still set, so
    // the second test keeps it from failing again every frame.
    if (_enabled && _countdown > 0) {
        _countdown -= Time::Delta();
        ShowCountdown(_countdown);
        if (_countdown <= 0) TargetFail();
    }
    // Outside the condition, so that sparks in flight still land while the countdown is stopped.
    UpdateParticles();
}

// ---- successes and failures ----

void LevelReflexPartyService::OnCubeMatchExecuted(MatchType color) {
    if (color == TargetMatchType) return TargetSuccess();
    HapticFeedbackService::Instance().PlayHapticFeedbackSequence(HapticFeedbackSequenceUtil::SequenceWrongMove);
}

void LevelReflexPartyService::TargetSuccess() {
    if (++_streak >= StreakThreshold && ReflexTopPanel) ReflexTopPanel->UpdateStreakView(true);
    UpdateScore();
    if (IsLevelTargetReached()) {
        EnableFillParticle(false);
        SetCountdown();
        ClearParticles();
        return;
    }
    // The index moves first because SetCountdown takes its length from the schedule. TargetFail
    // keeps the same order.
    _schedule.IncreaseCountdownIndex();
    SetCountdown();
    SelectRandomMatchType();
}

void LevelReflexPartyService::UpdateScore() {
    // The sixth success in a row lights the streak view but still scores 1, as 6 > 6 is false;
    // from the seventh on each scores 2. A match of another colour doesn't break the streak, a
    // countdown that runs out does.
    SetScore(Score + (_streak > StreakThreshold ? StreakScore : DefaultScore));
}

void LevelReflexPartyService::TargetFail() {
    _streak = 0;
    --Life;
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Medium);
    if (ReflexTopPanel) ReflexTopPanel->UpdateStreakView(false);
    UpdateLifeVisuals(true);
    if (IsOutOfLives()) {
        // The loss is noticed only when the board rests. Until then, taps must not score.
        _outOfLivesInput = StateService::Instance().InputLock.Hold();
        EnableFillParticle(false);
        return;
    }
    _schedule.DecreaseCountdownIndex();
    SetCountdown();
    SelectRandomMatchType();
}

// ---- the target colour ----

void LevelReflexPartyService::SelectRandomMatchType() {
    MatchService& matches = MatchService::Instance();
    // An empty set is updated once before the fallbacks below apply.
    if (matches.CurrentMatchTypes.none()) matches.UpdateMatchHintsAndMatchState();
    std::vector<MatchType> candidates = ColorsOf(matches.CurrentMatchTypes.to_ulong());
    // Removing the current colour makes the next one differ whenever another can be matched: with
    // yellow and blue possible and yellow the target, blue is certain. With yellow alone, it stays
    // and the background flashes to mark the new round. With none possible, the level's own
    // colours are used, which may include the current one.
    const bool isTargetMatchable = std::erase(candidates, TargetMatchType) > 0;
    if (candidates.empty() && isTargetMatchable) return SelectMatchType(TargetMatchType, true);
    if (candidates.empty()) candidates = _availableMatchTypesForLevel;
    if (candidates.empty()) return;  // a level without cubes
    SelectMatchType(candidates[size_t(RandomService::Instance().Random(0, int(candidates.size())))], false);
}

void LevelReflexPartyService::SelectMatchType(MatchType matchType, bool shouldApplyGrayTint) {
    TargetMatchType = matchType;
    if (ReflexTopPanel) ReflexTopPanel->UpdateDiscoBallColor(matchType);
    if (_backgroundTintController) Scope()->CreateTask(SetBackgroundTint(shouldApplyGrayTint));
}

Routine LevelReflexPartyService::SetBackgroundTint(bool shouldApplyGrayTint) {
    if (shouldApplyGrayTint) {
        _backgroundTintController->SetTint(MatchType::None);
        co_await Seconds(GrayFlashSeconds);
    }
    // Reads the member after the wait, so if the target changed during the flash, the newer colour
    // is shown.
    _backgroundTintController->SetTint(TargetMatchType);
}

// ---- the top panel ----

void LevelReflexPartyService::SetScore(int score) {
    Score = score;
    // The max avoids dividing by 0, and the min caps an overshoot: a streak match can lift 19 of
    // 20 to 21, which still shows as 1.
    if (ReflexTopPanel) ReflexTopPanel->UpdateScoreBar(std::min(float(Score) / float(std::max(TargetScore, 1)), 1.0f));
}

void LevelReflexPartyService::ShowCountdown(float secondsLeft) {
    if (ReflexTopPanel) ReflexTopPanel->UpdateDiscoBallFill(secondsLeft);
}

void LevelReflexPartyService::EnableFillParticle(bool enable) {
    if (ReflexTopPanel) ReflexTopPanel->EnableDiscoBallFillParticle(enable);
}

void LevelReflexPartyService::UpdateLifeVisuals(bool playParticle) {
    if (ReflexTopPanel) ReflexTopPanel->UpdateLives(Life, playParticle);
    // When the level loads, Life still equals StartLife, so the first call doesn't shake the
    // screen.
    if (Life < StartLife) GamePlaySceneUI::Instance().ShakeAll(0.25f, 0.04f, 0.04f);
}

// ---- sparks ----

void LevelReflexPartyService::GenerateCollectParticle(Vec3 position) {
    constexpr float ControlPointOffset = 3, StartSpeed = 20, TopSpeed = 10, EndSpeed = 80;
    if (!ReflexTopPanel) return;
    ParticleSystem* const particle =
        Instantiate(_collectParticlePrefab, Level::Instance().Grid->ParticleContainer.Get());
    _collectParticles.push_back(std::make_unique<PlaneMachineProgressParticle>(
        *particle, position, ReflexTopPanel->GetCollectParticleTargetPosition(), 0, ControlPointOffset, 0, false,
        StartSpeed, TopSpeed, EndSpeed));
}

// Takes its own Ref because the flight that held the particle is dropped before the wait ends. The
// particle may be destroyed meanwhile too, hence the test.
static Routine WaitAndDestroyParticle(Ref<ParticleSystem> particle) {
    particle->Stop();
    co_await Seconds(0.5f);
    if (particle) Destroy(particle->Object());
}

void LevelReflexPartyService::UpdateParticles() {
    std::erase_if(_collectParticles, [](const auto& flight) {
        // This call also moves the spark, so it must run just once per frame for each.
        const bool hasArrived = flight->UpdatePosition();
        if (hasArrived) Scope()->CreateTask(WaitAndDestroyParticle(flight->Particle));
        return hasArrived;
    });
}

void LevelReflexPartyService::ClearParticles() {
    // Empties the member first, so UpdateParticles can't hand over the same spark a second time.
    for (const auto& flight : std::exchange(_collectParticles, {}))
        Scope()->CreateTask(WaitAndDestroyParticle(flight->Particle));
}
