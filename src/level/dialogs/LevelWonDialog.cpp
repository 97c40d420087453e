#include "level/dialogs/LevelWonDialog.h"

#include "app/camera/CameraService.h"
#include "app/dialog/ModalBackdropService.h"
#include "app/scene/SceneManager.h"
#include "app/ui/text/TeleTypeTextAnimation.h"
#include "app/ui/widgets/NumberLabel.h"
#include "board/Level.h"
#include "board/goals/LevelScoreService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/notifications/NotificationService.h"
#include "engine/animation/Animator.h"
#include "events/directors_favor/DirectorsFavorEventService.h"
#include "home/prompts/NotificationAllowPopupFlowTask.h"
#include "home/prompts/ReviewPopupFlowTask.h"
#include "home/prompts/ReviewUtils.h"
#include "home/rewards/StarAndCoinCollectFlowTask.h"
#include "level/rescue/RescueApplicationService.h"
#include "level/strategies/LevelStrategyService.h"
#include "protocol/level/LevelData.pb.h"

REGISTER_COMPONENT(LevelWonDialog);

static constexpr float DirectorsFavorOffset = -0.55f;

void LevelWonDialog::Describe(Description<LevelWonDialog>& d) {
    d.Base<AbstractLevelWonDialog>();
    FIELDS(TeleTypeTextAnimations, CoinRewardText);
}

void LevelWonDialog::Initialize() {
    AbstractLevelWonDialog::Initialize();
    if (CameraService::Instance().Ratio == AspectRatio::Ratio9x16 &&
        DirectorsFavorEventService::Instance().IsEventAvailable())
        Animator->Object()->SetLocalPosition(Vec3(0, DirectorsFavorOffset, 0));
}

// ---- animation: the waits match the clip "ClaimOneStar" ----

static Routine PlayCoinLandAudio() {
    co_await Seconds(187 / 60.0f);
    AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_Coin_Land, AudioPlayMode::Frame);
}

void LevelWonDialog::AnimateReward() {
    StartContinueTextFadeInSequence(116);
    StartCoinRewardSequence(136);
    PlayPrimaryRewardAnimation();
    AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_Welldone_Main, AudioPlayMode::Frame);
    StartRoutine(PlayCoinLandAudio());
}

void LevelWonDialog::PlayPrimaryRewardAnimation() { Animator->PlayAt("ClaimOneStar", 0); }

int LevelWonDialog::CoinReward() const { return LevelScoreService::Instance().CoinReward; }

void LevelWonDialog::StartCoinRewardSequence(float waitFrameCount) {
    _coinRewardSequence.Kill();
    CoinRewardText->Set(0);
    _coinRewardSequence = Sequence(this);
    _coinRewardSequence.AppendInterval(waitFrameCount / 60);
    _coinRewardSequence.AppendCallback(
        [] { AudioService::Instance().Play(AudioTag::Gameplay_UI_LevelWin_Coin_Count, AudioPlayMode::Frame); });
    _coinRewardSequence.Append(CoinRewardText->CountTo(CoinReward(), 32 / 60.0f));
}

Routine LevelWonDialog::AnimateTeletypeText() {
    const Ref<LevelWonDialog> self = this;
    co_await TeletypeDelay();
    if (!self) co_return;
    for (const auto& text : TeleTypeTextAnimations) ScopeManager::LevelSessionScope()->CreateTask(text->Animate());
    co_await Seconds(0.6f);
    LevelStrategyService::Instance().OnLevelWinDialogAnimation();
}

// ---- continuing ----

static int WonLevel() { return Level::Instance().Data->levelno(); }

bool LevelWonDialog::CanOpenMainScene() const { return WonLevel() != 1; }

void LevelWonDialog::AssignContinueAction() {
    constexpr FlowTaskFlags once{.checkAlreadyCompleted = true};
    if (ReviewUtils::ShouldShowRateUsDialog(WonLevel())) std::make_shared<ReviewPopupFlowTask>()->Register(once);
    if (NotificationService::Instance().ShouldShowPreNotificationDialog(WonLevel()))
        std::make_shared<NotificationAllowPopupFlowTask>()->Register(once);
    if (CanOpenMainScene())
        std::make_shared<StarAndCoinCollectFlowTask>(CoinReward())->Register(once);
    else
        OpenNextLevel();
}

void LevelWonDialog::OpenNextLevel() {
    LevelDataService& levels = LevelDataService::Instance();
    levels.ClearSelectedLevel();
    RescueApplicationService& rescue = RescueApplicationService::Instance();
    if (!rescue.ShouldPlayRescueLevel() || !rescue.SetSelectedCurrentLevel())
        levels.SetSelectedLevel(InventoryService::Instance().CurrentLevel(), LevelType::Main);
    SceneManager::Instance().OpenGameplayScene();
}

void LevelWonDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    AbstractLevelWonDialog::OnCloseAnimationCompleted(changeUserFlowState);
    ModalBackdropService::Instance().FadeOutOverNextScene(0.75f, 0.05f);
}

void LevelWonDialog::OnDestroy() {
    _coinRewardSequence.Kill();
    AbstractLevelWonDialog::OnDestroy();
}
