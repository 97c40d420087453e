/*
 * Shows the life count, the time text and the inbox badge, drawn from LifeService and
 * InboxService. Events from both services and landing hearts lead to UpdateRemainingTime or
 * UpdateInboxAmountText. The first of these lays the panel out anew when the life state changes,
 * then writes the texts. Lives still in flight are subtracted from the count through
 * _delayedLives, which the caller raises and lowers with SetDelayedLives.
 */
#include "home/panels/LifePanel.h"

#include "analytics/UserFlowStatisticsService.h"
#include "app/dialog/DialogService.h"
#include "app/ui/touch/ActionButton.h"
#include "data/inbox/InboxService.h"
#include "device/HapticFeedbackService.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/render/SpriteRenderer.h"
#include "engine/text/Text.h"
#include "home/inbox/InboxDialog.h"

REGISTER_COMPONENT(LifePanel);

static constexpr float WideOffset = -0.189f;
static constexpr float TimeY = 0.476f, FullTimeX = 0, ShortTimeX = 0.15f;
static constexpr float UnlimitedShortTimeX = 0.1f, UnlimitedLongTimeX = 0.12f;
static constexpr float FullFontSize = 5, ShortFontSize = 4.8f, LongFontSize = 4;
static constexpr size_t ShortTextLength = 5;

void LifePanel::Describe(Description<LifePanel>& d) {
    FIELDS(LifeAmountText, NextLifeTimeText, InboxAmountText, InboxButton, GlowRenderers, PlusIcon, PlusIconBackground,
           InfiniteIcon, InboxAmountParent, HeartHitParticle);
}

void LifePanel::Initialize() {
    ShiftOnWideScreen(WideOffset);
    UpdateRemainingTime();
    Listen(LifeService::Instance().OnRemainingTimeChanged, [this] { UpdateRemainingTime(); });
    UpdateInboxAmountText();
    Listen(InboxService::Instance().OnCountChanged, [this] { UpdateInboxAmountText(); });
    // Icons that the current state has switched off, such as InfiniteIcon, must be gathered too,
    // as they can appear later.
    GatherRenderers(Inactive::Include);
    AssignButton(*InboxButton, ShowInboxDialog);
    InitialPosition = Object()->Position();
}

void LifePanel::SetDelayedLives(int amount) {
    _delayedLives = amount;
    UpdateRemainingTime();
}

void LifePanel::PlaceTime(float x, float fontSize) {
    NextLifeTimeText->Object()->SetLocalPosition(Vec2(x, TimeY));
    NextLifeTimeText->SetFontSize(fontSize);
}

// A text of five characters such as "59:59" is short, while "1:00:00" with seven is long and gets
// the smaller font.
static bool IsLong(const std::string& text) { return text.size() > ShortTextLength; }
// The time sits at 0.1 beside a visible inbox badge and at 0.15 without one.
static float FillingTimeX() { return InboxService::Instance().GetCount() > 0 ? UnlimitedShortTimeX : ShortTimeX; }

void LifePanel::UpdateRemainingTimeVisuals(LifeState state) {
    // The new state is stored even when it is None. None leaves the layout as it is, but the state
    // that follows is then laid out again.
    if (std::exchange(_lastLifeState, state) == state || state == LifeState::None) return;
    _isLongText = false;
    if (state == LifeState::Unlimited) {
        _isLongText = IsLong(LifeService::Instance().VisualUnlimitedTimeText());
        PlaceTime(_isLongText ? UnlimitedLongTimeX : UnlimitedShortTimeX, _isLongText ? LongFontSize : ShortFontSize);
    } else if (state == LifeState::Full) {
        PlaceTime(FullTimeX, FullFontSize);
    } else {
        PlaceTime(FillingTimeX(), ShortFontSize);
    }
    LifeAmountText->Object()->SetActive(state != LifeState::Unlimited);
    InfiniteIcon->SetActive(state == LifeState::Unlimited);
    PlusIcon->SetActive(state == LifeState::Filling);
    PlusIconBackground->SetActive(state == LifeState::Filling);
}

void LifePanel::UpdateRemainingTime() {
    const LifeService& lives = LifeService::Instance();
    // The countdown stays until the last heart has landed.
    const bool isLastHeartFlying = _delayedLives > 0 && lives.VisualState() == LifeState::Full;
    // With 5 lives owned and 1 in flight, the count shows 4 and the filling layout with its
    // countdown stays. SetDelayedLives(0) then brings 5 and the full layout.
    if (!isLastHeartFlying) UpdateRemainingTimeVisuals(lives.VisualState());
    if (lives.VisualState() == LifeState::Unlimited) {
        const std::string& text = lives.VisualUnlimitedTimeText();
        NextLifeTimeText->SetText(text);
        if (std::exchange(_isLongText, IsLong(text)) != _isLongText)
            PlaceTime(_isLongText ? UnlimitedLongTimeX : UnlimitedShortTimeX,
                      _isLongText ? LongFontSize : ShortFontSize);
        // The life count is hidden in this state, so it is left alone. The first call after it
        // compares the amount with the last one written.
        return;
    }
    const int amount = lives.CurrentLifeAmount() - _delayedLives;
    // _lastLifeAmount starts at -1, so a first amount of 0 is written too.
    if (std::exchange(_lastLifeAmount, amount) != amount) LifeAmountText->SetText(std::to_string(amount));
    if (!isLastHeartFlying) NextLifeTimeText->SetText(lives.RemainingTimeText());
}

void LifePanel::UpdateInboxAmountText() {
    const int count = InboxService::Instance().GetCount();
    InboxAmountParent->SetActive(count > 0);
    InboxAmountText->SetText(std::to_string(count));
    // Of the layouts only the filling one depends on the badge, so the time is moved in that state
    // alone.
    if (LifeService::Instance().VisualState() == LifeState::Filling)
        NextLifeTimeText->Object()->SetLocalPosition(Vec2(FillingTimeX(), TimeY));
}

void LifePanel::PlayHitAnimation(int unlimitedLivesAmount) {
    // Needs at least three glows in the order given in the header. The plus and inbox glows join
    // only while the part they belong to is showing.
    std::vector<SpriteRenderer*> glows{GlowRenderers[0].Get()};
    if (LifeService::Instance().State() == LifeState::Filling) glows.push_back(GlowRenderers[1].Get());
    if (InboxService::Instance().GetCount() > 0) glows.push_back(GlowRenderers[2].Get());
    PlayHitPulse(glows, HapticFeedbackType::Medium, *HeartHitParticle, [this] {
        for (const auto& glow : GlowRenderers) glow->SetEnabled(false);
    });
    // Taken off before the refresh below, so that the refresh reads the service with this heart
    // already landed.
    if (unlimitedLivesAmount > 0) LifeService::Instance().AddIncomingUnlimitedLives(-unlimitedLivesAmount);
    UpdateRemainingTime();
}

void LifePanel::ShowInboxDialog() {
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::InboxButton;
    const LifeState state = LifeService::Instance().State();
    // State() decides here, while the labels follow VisualState(), so the dialog need not match
    // what the panel shows during a flight.
    if (state == LifeState::Full || state == LifeState::Unlimited)
        OpenDialog<InboxDialog>(InboxDialog::ShownFromType::LifePanel);
    else
        OpenDialog<OutOfLivesDialog>(OutOfLivesDialog::ShownFromType::LifePanel);
}
