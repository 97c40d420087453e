#include "episodes/task_ui/EpisodeProgressPanel.h"

#include "app/camera/CameraService.h"
#include "app/text/TextUtils.h"
#include "device/AudioService.h"
#include "episodes/task_ui/BarFill.h"
#include "episodes/tasks/StarTaskService.h"

REGISTER_COMPONENT(EpisodeProgressReward);
REGISTER_COMPONENT(EpisodeProgressPanel);

static constexpr float GiftClearance = 0.5f, ChestOffset = 0.365f, StepDuration = 0.25f;

void EpisodeProgressReward::Describe(Description<EpisodeProgressReward>& d) {
    FIELDS(_giftBoxSprite, _giftBoxClaimedSprite, _chestSprite, _indexText);
}

void EpisodeProgressReward::Initialize(int index, StarGiftType giftType, bool claimed) {
    _indexText->SetText(TextUtils::ConvertToOrdinalNumberFormat(index + 1));
    _giftType = giftType;
    Redraw(claimed);
}

void EpisodeProgressReward::Redraw(bool claimed) {
    const bool isChest = _giftType == StarGiftType::Chest;
    _giftBoxSprite->SetEnabled(!isChest && !claimed);
    _giftBoxClaimedSprite->SetEnabled(!isChest && claimed);
    _chestSprite->SetEnabled(isChest);
}

// ---- the panel ----

void EpisodeProgressPanel::Describe(Description<EpisodeProgressPanel>& d) {
    FIELDS(_background, _progressBarSprite, _rewardsContainer, _barContainer, _rewardPrefab);
}

void EpisodeProgressPanel::Initialize() {
    const CameraService& camera = CameraService::Instance();
    _background->SetSize({camera.ScreenWidth, _background->Size().y});
    Object()->SetLocalPosition(Vec3(0, camera.GetBottomPosition(false) - _background->Size().y / 2, 0));
    LoadProgressData();
    ShowPanel(false);
}

void EpisodeProgressPanel::LoadProgressData() {
    for (const Ref<EpisodeProgressReward>& reward : std::exchange(_rewards, {})) Destroy(reward->Object());
    const StarTaskProgressPanelData data = StarTaskService::Instance().GetProgressPanelData();
    _currentActionCount = size_t(data.CurrentActionCount);
    _currentRewardIndex = 0;
    for (const StarGiftData& gift : data.Gifts) {
        const bool isReached = data.CurrentActionCount >= gift.Position;
        _currentRewardIndex += isReached;
        EpisodeProgressReward* const reward = Instantiate(_rewardPrefab, _rewardsContainer.Get());
        reward->Initialize(int(_rewards.size()), gift.Type, isReached);
        const float ratio = float(gift.Position) / float(data.Gifts.back().Position);
        reward->Object()->SetLocalPosition(Vec3(GetRewardPosition(ratio, gift.Type), 0, 0));
        _rewards.push_back(reward);
    }
    _progressBarRatios = GetBarWidths(data.Gifts);
    _barSequence.Kill();
    SetBarWidth(*_progressBarSprite, _progressBarRatios[_currentActionCount]);
}

std::vector<float> EpisodeProgressPanel::GetBarWidths(std::span<const StarGiftData> gifts) {
    // The two tasks of the tutorial don't show the panel, so they don't count.
    if (gifts.front().EpisodeId == 1) return {0, 0, 0, 2.514f, 5.028f, ProgressMaxBaseSize};

    std::vector<float> widths{0};
    for (const StarGiftData& gift : gifts) {
        const int steps = gift.Position + 1 - int(widths.size());
        const float from = widths.back(), segment = float(steps) / float(gifts.back().Position) * ProgressMaxBaseSize;
        const float lead = widths.size() == 1 ? 0 : GiftClearance;
        for (int step = 1; step < steps; ++step)
            widths.push_back(from + lead + float(step) * (segment - lead - GiftClearance) / float(steps));
        widths.push_back(from + segment);
    }
    return widths;
}

float EpisodeProgressPanel::GetRewardPosition(float ratio, StarGiftType giftType) {
    return std::lerp(-3.77f, 3.771f, std::clamp(ratio, 0.0f, 1.0f)) +
           (giftType == StarGiftType::Chest ? ChestOffset : 0);
}

Tween EpisodeProgressPanel::PlayProgressIncreaseSequence() {
    // A bar that was reloaded during the claim is a step ahead already.
    const auto doneCount = size_t(StarTaskService::Instance().GetProgressPanelData().CurrentActionCount);
    _currentActionCount = std::min({_currentActionCount + 1, doneCount, _progressBarRatios.size() - 1});
    _barSequence.Kill();
    _barSequence = TweenValue(
        _progressBarSprite->Size().x, _progressBarRatios[_currentActionCount], StepDuration,
        [this](float width) { SetBarWidth(*_progressBarSprite, width); }, this);
    AudioService::Instance().Play(AudioTag::Star_Task_Bar_Progress);
    return _barSequence;
}

Vec3 EpisodeProgressPanel::GetParticleTarget() const {
    return _barContainer->Position() + Vec3(_progressBarSprite->Size().x - ProgressMaxBaseSize / 2, 0, 0);
}

Vec3 EpisodeProgressPanel::GetCurrentRewardPosition(bool updateAsClaimed) {
    EpisodeProgressReward& reward = *_rewards[std::min(_currentRewardIndex, _rewards.size() - 1)];
    if (updateAsClaimed) reward.SetClaimed();
    return reward.Object()->Position();
}

float EpisodeProgressPanel::GetSafePoint() const { return GetTargetPosition().y + _background->Size().y / 2; }
Vec2 EpisodeProgressPanel::GetBoundingBox() const { return _background->Size(); }

Vec3 EpisodeProgressPanel::GetTargetPosition() const {
    return {0, CameraService::Instance().GetBottomPosition(false) + _background->Size().y / 2, 0};
}
