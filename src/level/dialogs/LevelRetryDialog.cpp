/*
 * Offers another attempt after a failed level, at the price of a life, and shows the lives left or
 * the unlimited time remaining. Initialize subscribes to life changes and draws the first state;
 * later changes come back through UpdateLifeState. Retrying restarts the level in place, while
 * closing opens the main scene. A duck race banner may be added below, and joining from it leaves
 * by the same path as closing.
 */
#include "level/dialogs/LevelRetryDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/platform/Constants.h"
#include "app/platform/NetworkUtils.h"
#include "app/resources/CreateFromTemplate.h"
#include "app/scene/SceneManager.h"
#include "app/time/TimeUtils.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/StateLayout.h"
#include "board/Level.h"
#include "board/boosters/PrelevelBoosterService.h"
#include "board/loading/LevelDataService.h"
#include "data/inventory/LifeService.h"
#include "device/AudioService.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "event_ui/duck_race/DuckRaceBanner.h"
#include "event_ui/duck_race/DuckRaceFlowTasks.h"
#include "events/duck_race/DuckRaceEventService.h"
#include "level/dialogs/OutOfLivesDialog.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(LevelRetryDialog);

static constexpr float StingerStopFade = 0.2f;
static constexpr float BannerSink = 0.43f, LiftForBanner = 0.2f;

void LevelRetryDialog::Describe(Description<LevelRetryDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(LevelText, RetryButton, LifeCountText, LeftText, UnlimitedSpriteRenderer);
    // Templates without a banner container are valid; InitializeDuckRaceBanner checks for it.
    FIELD(BannerContainer).Optional();
}

void LevelRetryDialog::Open(const std::string& path) { DialogService::Instance().OpenDialog<LevelRetryDialog>(path); }

void LevelRetryDialog::Initialize() {
    LevelText->SetText(LevelStrategyService::Instance().GetLevelTitle());
    Listen(LifeService::Instance().OnCurrentLifeChanged, [this] { UpdateLifeState(); });
    RetryButton->AssignAction(UserFlowAction::RetryButton, [this] { OnRetryButtonPressed(); });
    InitializeDuckRaceBanner();
    UpdateLifeState();
}

void LevelRetryDialog::Show(ShowOptions options) {
    DialogBase::Show(options);
    AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    AudioService::Instance().Play(AudioTag::UI_LevelFailed, AudioPlayMode::Frame);
}

void LevelRetryDialog::OnRetryButtonPressed() {
    // The life is taken first, so a refusal leaves the booster selection and the level as they
    // were.
    if (!LifeService::Instance().TryUseLife()) return ShowOutOfLivesDialog();
    PrelevelBoosterService::Instance().CreateSelectedBoostersInfo();
    Level::Instance().Retry();
}

void LevelRetryDialog::OnCloseButtonPressed() {
    SetInteractionsActive(false);  // the level stays open for a few frames, and a retry would cost a life
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::Close;
    SceneManager::Instance().OpenMainScene();
}

void LevelRetryDialog::ShowOutOfLivesDialog() {
    // Holds a checked reference, since this dialog may be gone when the other one closes. The
    // lives are redrawn because they may have changed meanwhile.
    const auto onBeforeClose = [self = Ref<LevelRetryDialog>(this)] {
        if (self) self->UpdateLifeState();
        return false;
    };
    OpenDialog<OutOfLivesDialog>(OutOfLivesDialog::ShownFromType::LevelRetry, onBeforeClose);
}

void LevelRetryDialog::InitializeDuckRaceBanner() {
    const DuckRaceState state = DuckRaceEventService::Instance().GetState();
    // Without a container, a race state or a connection the dialog keeps its usual place.
    if (!BannerContainer || state == DuckRaceState::None || !NetworkUtils::IsThereConnection()) return;
    const CameraService& camera = CameraService::Instance();
    const bool isNormal = LevelDataService::Instance().LevelDifficulty == LevelDifficulty::Normal;
    // The dialog moves up to make room for the banner. On 9x16 the total is 1.25 for a normal
    // level and 2.15 for a harder one; other ratios get 0.7.
    const float lift = camera.Ratio != AspectRatio::Ratio9x16 ? 0.5f : isNormal ? 1.05f : 1.95f;
    RelativeContainer->SetLocalY(RelativeContainer->LocalPosition().y + LiftForBanner + lift);
    BannerContainer->SetY(camera.GetBottomPosition(false) - BannerSink);
    CreateFromTemplate<DuckRaceBanner>(DuckRaceBanner::TemplatePath, BannerContainer.Get()).Initialize(state, [this] {
        // Registered before leaving, so the join task is already waiting when the main scene
        // opens.
        std::make_shared<DuckRaceJoinFromGameplayFlowTask>()->Register({.checkAlreadyCompleted = true});
        OnCloseButtonPressed();
    });
}

// ---- the lives line ----

void LevelRetryDialog::UpdateLifeState() {
    switch (LifeService::Instance().State()) {
        case LifeState::Filling:
        case LifeState::Full: return SetLimitedLifeText();
        case LifeState::Unlimited:
            // The subscription is kept in a field so that UpdateRemainingTime can end it. The
            // direct call below fills the text without waiting for the next change.
            _remainingTimeChanged =
                LifeService::Instance().OnRemainingTimeChanged.Subscribe(WhileAlive([this] { UpdateRemainingTime(); }));
            return UpdateRemainingTime();
        case LifeState::None: return;
    }
}

void LevelRetryDialog::SetLimitedLifeText() {
    // Undoes what UpdateRemainingTime switched, as both modes share the same widgets.
    UnlimitedSpriteRenderer->Object()->SetActive(false);
    LifeCountText->Object()->SetActive(true);
    LifeCountText->SetText(std::to_string(LifeService::Instance().CurrentLifeAmount()));
    LeftText->SetText("Left!");
    StateLayout::Show(*RelativeContainer, "Limited");
}

void LevelRetryDialog::UpdateRemainingTime() {
    const int seconds = LifeService::Instance().UnlimitedLivesRemainingTimeInSeconds();
    // Once the unlimited time has run out, the line returns to the plain count and stops listening
    // to the timer.
    if (seconds < 1) {
        SetLimitedLifeText();
        _remainingTimeChanged.End();
        return;
    }
    // One second under an hour is shown in minutes, a full hour in hours. The layout state follows
    // the same choice, so text and spacing match.
    const bool isShort = seconds < Constants::OneHourInSeconds;
    LeftText->SetText(isShort ? TimeUtils::ToMinutes(seconds) : TimeUtils::ToHours(seconds));
    LifeCountText->Object()->SetActive(false);
    UnlimitedSpriteRenderer->Object()->SetActive(true);
    StateLayout::Show(*RelativeContainer, isShort ? "UnlimitedMinutes" : "UnlimitedHours");
}
