/*
 * Runs the offer of extra moves from the slide-in to a single result. Initialize has to come
 * first: it prepares the warning, fills in the current step of the offer and stores the callback.
 * Buying and refusing both go through Decide, which lets only the first outcome through and stores
 * it in `_isBought`; `_isOver` then makes the end of the closing report it. Refusing takes two
 * presses if there is a warning, because the first one swaps the offer for it.
 */
#include "level/extra_moves/EgoDialog.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/ui/effects/JapaneseSunShaderController.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/NumberLabel.h"
#include "app/ui/widgets/StateLayout.h"
#include "data/inventory/InventoryService.h"
#include "device/AudioService.h"
#include "device/HapticFeedbackService.h"
#include "device/ShopService.h"
#include "engine/text/Text.h"
#include "engine/util/Format.h"
#include "level/dialogs/quit/LevelQuitWarning.h"
#include "level/dialogs/quit/LevelQuitWarningCharacter.h"
#include "level/dialogs/quit/LevelQuitWarningSpeechBubble.h"
#include "level/extra_moves/EgoService.h"
#include "level/strategies/LevelStrategyService.h"

REGISTER_COMPONENT(EgoDialog);

static constexpr float ScreenOffset = 1.4f;  // beyond the screen's edge
static constexpr float DialogEnterDuration = 1, DialogExitDuration = 0.75f;
static constexpr float CoinBarEnterDelay = 0.55f, CoinBarExitDelay = 0.2f;
static constexpr float ModalFadeInDuration = 0.3f, ModalFadeOutDuration = 0.3f;
static constexpr float ModalFadeOutDelayOnBuy = 0.5f;
static constexpr float ModalFadeOutDelayOnClose = 2.5f;  // the retry dialog takes it over
static constexpr float Ratio3x4SunOffset = 6.7f;
static constexpr float SunDiameter = 11;
static constexpr float StingerStopFade = 0.2f;

void EgoDialog::Describe(Description<EgoDialog>& d) {
    d.Base<DialogBase>();
    FIELDS(DialogContainer, CoinBarContainer, EgoContentContainer, ExtraMovesContainer, InfoText, CurrentCoinsText,
           EgoCostText, ExtraMovesText, BuyButton, Contents, JapaneseSunShaderController, LevelQuitWarning,
           FreeEgoContainer, PriceContainer, SunPositions, SunPositionsFor3x4);
}

void EgoDialog::Initialize(std::function<void(bool)> onDialogClosed) {
    InitializeWarningObjects();
    if (CameraService::Instance().Ratio == AspectRatio::Ratio3x4) {  // after the warning has measured the rays
        SceneObject* const sun = JapaneseSunShaderController->Object();
        sun->SetLocalScale(sun->LocalScale() + Vec2(Ratio3x4SunOffset, 0));
    }
    BuyButton->AssignAction(UserFlowAction::BuyButton, [this] { Buy(); });
    InitializeContent();
    UpdateCurrentCoinsText();
    // Coins can change while the dialog is open, for example through the shop that Buy opens.
    Listen(InventoryService::OnCoinsAmountChanged, [this] { UpdateCurrentCoinsText(); });
    _onDialogClosed = std::move(onDialogClosed);
    // The offer is the first content that PlayWarningSequence moves out.
    _lastShownContent = EgoContentContainer;
}

void EgoDialog::InitializeWarningObjects() {
    // The result stands for one pending warning, which the first press of the close button uses
    // up.
    _showWarning = LevelQuitWarning->Initialize(::LevelQuitWarning::Location::EgoDialog, {.updateShownState = true});
    LevelQuitWarning->Object()->SetLocalPosition(Vec2(GetContentHidePositionX(), 0));
    LevelQuitWarning->Object()->SetActive(false);
}

/// Returns a position just beyond the right edge of the screen.
float EgoDialog::GetContentHidePositionX() const {
    // Half the screen plus half the rays' width puts the left edge of content as wide as the rays
    // at the screen's edge, and 0.5 clears it. With a screen of 10 and rays of 6 the centre is at
    // 8.5 and the left edge at 5.5, past the screen's 5.
    return (CameraService::Instance().ScreenWidth + JapaneseSunShaderController->Object()->LocalScale().x) * 0.5f +
           0.5f;
}

// ---- the offer ----

static std::string GetHighlightedText(int number) {
    return Format("<color=#CA3616><size=130%>{0}</size></color>", number);
}

void EgoDialog::InitializeContent() {
    const EgoService& ego = EgoService::Instance();
    const EgoData& data = ego.CurrentEgoData();
    const size_t step = size_t(ego.EgoIndex());
    ExtraMovesText->Set(data.ExtraMoveCount);
    EgoCostText->SetText(std::to_string(data.Price));
    // Contents, Extras and the sun positions are all indexed by the step, so a new step in
    // EgoService needs an entry in each.
    for (size_t i = 0; i < Contents.size(); ++i) Contents[i]->SetActive(i == step);

    // The moves and the rays make room for the bundled boosters.
    StateLayout::Show(*ExtraMovesContainer, Contents[step]->Name());
    PlaceSun((CameraService::Instance().Ratio == AspectRatio::Ratio3x4 ? SunPositionsFor3x4 : SunPositions).at(step));
    static constexpr const char* Extras[] = {" moves to continue", " Bomb", " Plane", " moves + Boosters",
                                             " moves + Boosters"};
    // With 5 moves, no booster reads "Add 5 moves to continue", a lone bomb "Add 5 moves + 1
    // Bomb", and two or more "Add 5 moves + Boosters".
    const bool isSingleBooster = data.PrelevelBoosters.size() == 1;
    InfoText->SetText("Add " + GetHighlightedText(data.ExtraMoveCount) +
                      (isSingleBooster ? " moves + " + GetHighlightedText(1) : "") + Extras[step]);

    FreeEgoContainer->SetActive(ego.CanUseFreeEgo());
    PriceContainer->SetActive(!ego.CanUseFreeEgo());
}

/// Keeps the sun round and behind the moves, whatever the size of its area.
void EgoDialog::PlaceSun(float x) {
    ::JapaneseSunShaderController& sun = *JapaneseSunShaderController;
    // On a 3:4 screen this already includes the extra width, since Initialize widens the rays
    // before it fills in the offer.
    const Vec2 area = sun.Object()->LocalScale();
    const float y = (ExtraMovesContainer->LocalPosition().y - sun.Object()->LocalPosition().y) / area.y;
    // How many suns fit along the area. A width of 22 gives 2, so half a sun is 0.5 / 2 = 0.25 of
    // the width, and a middle at 0.5 becomes a start at 0.25.
    sun.Dimensions.b = area.x / SunDiameter;
    sun.Dimensions.a = area.y / SunDiameter;
    sun.SetDimensions(x - 0.5f / sun.Dimensions.b, y - 0.5f / sun.Dimensions.a);
}

void EgoDialog::UpdateCurrentCoinsText() {
    CurrentCoinsText->SetText(std::to_string(InventoryService::Instance().Coins()));
}

// ---- in and out ----

void EgoDialog::Show(ShowOptions options) {
    // Replaces whatever duration the caller asked for.
    options.modalDuration = ModalFadeInDuration;
    DialogBase::Show(options);
    HapticFeedbackService::Instance().PlayHapticFeedback(HapticFeedbackType::Light);
    AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    AudioService::Instance().Play(AudioTag::UI_OutOfMoves, AudioPlayMode::Frame);
}

void EgoDialog::PlayShowAnimation() {
    SetInteractionsActive(false);
    ShowAnimation.Kill();
    CoinBarContainer->SetLocalScale(0);
    // Starts beyond the left edge; the close animation leaves to the right.
    DialogContainer->SetPosition(Vec2(-CameraService::Instance().ScreenWidth - ScreenOffset, 0));
    ShowAnimation = Sequence(this);
    ShowAnimation.AppendInterval(CoinBarEnterDelay)
        .Append(ScaleTo(CoinBarContainer, 1, 0.15f))
        .Append(ScaleTo(CoinBarContainer, 1.15f, 0.12f).SetEase(Ease::OutSine))
        .Append(ScaleTo(CoinBarContainer, 0.925f, 0.12f).SetEase(Ease::InOutSine))
        .Append(ScaleTo(CoinBarContainer, 1, 0.085f).SetEase(Ease::InOutSine));
    ShowAnimation.Insert(0, MoveWorldTo(DialogContainer, Vec2(), DialogEnterDuration).SetEase(Ease::OutBack));
    // Fires before the motion ends: the dialog settles at 1 second and the coin bar at 0.55 +
    // 0.475 = 1.025.
    ShowAnimation.InsertCallback(0.8f, [this] { OnShowAnimationCompleted(); });
}

void EgoDialog::PlayCloseAnimation(bool changeUserFlowState) {
    // The opening may still be moving the same containers, and two tweens would fight over them.
    ShowAnimation.Kill();
    SetInteractionsActive(false);
    CloseAnimation.Kill();
    CloseAnimation = Sequence(this);
    CloseAnimation.Append(
        MoveWorldTo(DialogContainer, Vec2(CameraService::Instance().ScreenWidth + ScreenOffset, 0), DialogExitDuration)
            .SetEase(Ease::InBack));
    CloseAnimation.Insert(CoinBarExitDelay, ScaleTo(CoinBarContainer, 0, 0.2625f).SetEase(Ease::InBack));
    CloseAnimation.OnComplete([this, changeUserFlowState] { OnCloseAnimationCompleted(changeUserFlowState); });
}

void EgoDialog::OnCloseAnimationCompleted(bool changeUserFlowState) {
    // Cleared before the callback runs, so a second completion cannot report again. Reading
    // `_isBought` is valid here because `_isOver` is set only after Decide has filled it.
    if (std::exchange(_isOver, false)) _onDialogClosed(*_isBought);
    DialogBase::OnCloseAnimationCompleted(changeUserFlowState);
}

void EgoDialog::OnDestroy() {
    _warningSequence.Kill();
    DialogBase::OnDestroy();
}

// ---- one of two outcomes ----

bool EgoDialog::Decide(bool isBought) {
    // Tests whether a choice exists, not which one: a refusal, stored as false, blocks a later
    // purchase too.
    if (_isBought) return false;
    _isBought = isBought;
    SetInteractionsActive(false);
    return true;
}

void EgoDialog::Buy() {
    // Must come before TryBuyEgo, which spends coins; the check in EgoBought would be too late.
    if (_isBought) return;
    // Gives back the hold taken in Show. EgoBought takes its own, and OnShopClosed takes this one
    // again if nothing was bought.
    AudioService::Instance().DecreaseStingerStop();
    if (!EgoService::Instance().TryBuyEgo()) {
        ShopService::Instance().TriggerShopDialog(ShopTrigger::EGO,
                                                  WhileAlive([this](bool isBought) { OnShopClosed(isBought); }));
        return;
    }
    EgoBought();
    Close({.modalDuration = ModalFadeOutDuration, .modalDelay = ModalFadeOutDelayOnBuy});
}

void EgoDialog::OnShopClosed(bool isBought) {
    // Nothing is decided here, so the offer stays open for another try.
    if (!isBought) return AudioService::Instance().IncreaseStingerStop(StingerStopFade);
    EgoBought();
    Close({.animate = false});
}

// Holds the stinger stop for 1.4 seconds in all: 0.4 to fade, then 1 from the start of the
// purchase sound.
static Routine WaitAndPlayBoughtAudio() {
    AudioService::Instance().IncreaseStingerStop(0.4f);
    co_await Seconds(0.4f);
    AudioService::Instance().Play(AudioTag::UI_EgoBought, AudioPlayMode::Frame);
    co_await Seconds(1);
    AudioService::Instance().DecreaseStingerStop();
}

void EgoDialog::EgoBought() {
    if (!Decide(true)) return;
    _isOver = true;
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::LevelEgoBought;
    LevelStrategyService::Instance().IncrementEgoCount();
    ScopeManager::LevelSessionScope()->CreateTask(WaitAndPlayBoughtAudio);  // a retry releases the music itself
}

void EgoDialog::OnCloseButtonPressed() {
    if (std::exchange(_showWarning, false)) {
        PlayWarningSequence();
        LevelQuitWarning->OnShown();
        return;
    }
    // Decide now, so that nothing can be bought while the character reacts.
    if (!Decide(false)) return;
    // Closing waits for the reaction; a character may call back at once or use the half second.
    TryPlayCharacterQuitAnimation(0.5f, WhileAlive([this] {
                                      _isOver = true;
                                      Close({.changeUserFlowState = false,
                                             .modalDuration = ModalFadeOutDuration,
                                             .modalDelay = ModalFadeOutDelayOnClose});
                                  }));
}

void EgoDialog::TryPlayCharacterQuitAnimation(float waitTime, std::function<void()> onComplete) {
    if (LevelQuitWarningCharacter* const character = LevelQuitWarning->CurrentCharacter())
        character->OnQuitClick(waitTime, std::move(onComplete));
    else
        onComplete();
}

void EgoDialog::PlayWarningSequence() {
    _warningSequence.Kill();
    SetInteractionsActive(false);
    SceneObject* const warning = LevelQuitWarning->Object();
    warning->SetActive(true);
    _warningSequence = Sequence(this);
    // Timeline in seconds: old content out from 0 to 0.4, warning in from 0.4 to 1, buttons back
    // at 0.6, bubble from 0.8 to 1.1.
    _warningSequence.Append(MoveXTo(_lastShownContent, GetContentHidePositionX(), 0.4f).SetEase(Ease::InBack, 0.8f));
    _warningSequence.Append(MoveXTo(warning, 0, 0.6f).SetEase(Ease::OutBack, 0.8f));
    if (LevelQuitWarning->SpeechBubble)
        _warningSequence.Insert(0.8f, LevelQuitWarning->SpeechBubble->GetAppearTweener());
    _warningSequence.InsertCallback(0.6f, [this] { SetInteractionsActive(true); });
    // The field is read only when the sequence ends, and until then it still names the content
    // that has left.
    _warningSequence.OnComplete([this, warning] {
        _lastShownContent->SetActive(false);
        _lastShownContent = warning;
    });
}
