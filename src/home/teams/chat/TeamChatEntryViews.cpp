#include "home/teams/chat/TeamChatEntryViews.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/input/InputService.h"
#include "app/pool/Remembered.h"
#include "app/ui/touch/ActionButton.h"
#include "data/user/UserService.h"
#include "engine/input/Input.h"
#include "home/FloatingMessage.h"
#include "home/pages/SocialPage.h"
#include "home/teams/chat/SocialLifeRequestService.h"

REGISTER_COMPONENT(TeamChatMessageEntryView);
REGISTER_COMPONENT(TeamBroadcastMessageEntryView);
REGISTER_COMPONENT(TeamLifeRequestEntryView);

// ---- all rows ----

void TeamChatEntryView::Describe(Description<TeamChatEntryView>& d) {
    d.Base<PoolableScrollEntryViewBase>();
    FIELD(RelativeContainer);
}

void TeamChatEntryView::PlayAppearAnimation(Direction anchor) {
    RelativeContainer->SetLocalPosition(PointOf(anchor));
    RelativeContainer->SetLocalScale(0);
    Animate({}, 1, 0.375f);
}

void TeamChatEntryView::PlayDisappearAnimation(Direction anchor, std::function<void()> onComplete) {
    ResetContainer();
    Animate(PointOf(anchor), 0, 0.2f);
    _sequence.OnComplete(std::move(onComplete));
}

Vec2 TeamChatEntryView::PointOf(Direction anchor) const {
    return DirectionExtensions::Vector2(anchor) * RectTransform->Size() * 0.5f;
}

void TeamChatEntryView::ResetContainer() {
    _sequence.Kill();
    RelativeContainer->SetLocalPosition(Vec2());
    RelativeContainer->SetLocalScale(1);
}

void TeamChatEntryView::Animate(Vec2 position, float scale, float duration) {
    _sequence.Kill();
    _sequence = Sequence(this);
    _sequence.Append(MoveTo(RelativeContainer, position, duration).SetEase(Ease::OutCubic));
    _sequence.Join(ScaleTo(RelativeContainer, scale, duration).SetEase(Ease::OutCubic));
}

// ---- messages ----

static constexpr float EntryInitialHeight = 1.692f, EntryInitialRectHeight = 1.985f;
static constexpr float ChatMessageInitialHeight = 0.32f, DateTextInitialOffset = -0.49f;
static constexpr float LinesYWithoutDate = -0.22f;  // in the middle of the bubble

void TeamChatMessageEntryView::Describe(Description<TeamChatMessageEntryView>& d) {
    d.Base<TeamChatEntryView>();
    FIELDS(OffsetFixer, Lines, NicknameText, MessageText, DateText, FrameSpriteRenderer, ReportButton,
           ReportButtonCollider);
}

void TeamChatMessageEntryView::Initialize(const std::shared_ptr<TeamChatMessageEntryData>& data) {
    NicknameText->SetText(data->Nickname);
    MessageText->SetText(data->Message);
    DateText->SetText(data->Date);
    Lines->SetLocalY(data->Date.empty() ? LinesYWithoutDate : 0);

    const float extra = std::max(MessageText->PreferredHeight() - ChatMessageInitialHeight, 0.0f);
    FrameSpriteRenderer->SetSize({FrameSpriteRenderer->Size().x, EntryInitialHeight + extra});
    FrameSpriteRenderer->Object()->SetLocalY(-extra / 2);
    RectTransform->SetSize({RectTransform->Size().x, EntryInitialRectHeight + extra});
    OffsetFixer->SetLocalY(extra / 2);
    ReportButtonCollider->SetSize({ReportButtonCollider->Size().x, EntryInitialRectHeight + extra});
    DateText->Object()->SetLocalY(DateTextInitialOffset - extra);

    ReportButton->SoundEnabled = ReportButton->HapticEnabled = ReportButton->Enabled = bool(data->OnEntryClicked);
    ReportButton->AssignAction([this, data] {
        if (data->OnEntryClicked) data->OnEntryClicked(Object()->Position(), data);
    });
}

void TeamBroadcastMessageEntryView::Describe(Description<TeamBroadcastMessageEntryView>& d) {
    d.Base<TeamChatEntryView>();
    FIELD(MessageText);
}

// ---- life requests ----

static constexpr float BarMaxLength = 4.292f;
static constexpr float HelpAnswerPatience = 5;  // seconds

void TeamLifeRequestEntryView::Describe(Description<TeamLifeRequestEntryView>& d) {
    d.Base<TeamChatEntryView>();
    FIELDS(NicknameText, AmountText, BarFillSprite, HelpButtonContainer, HelpButtonEnabled, HelpButtonDisabled,
           HelpAvailable);
}

void TeamLifeRequestEntryView::Initialize(const std::shared_ptr<TeamLifeRequestEntryData>& data) {
    _data = data;
    _dataUpdated = data->OnDataUpdate.Subscribe([this] { OnDataUpdate(); });
    NicknameText->SetText(data->Nickname);
    HelpButtonContainer->SetActive(HelpAvailable);
    HelpButtonEnabled->AssignAction([this] { SendLife(); });
    HelpButtonDisabled->AssignAction([this] {
        ShowFloatingMessage("You have already helped this request.", {0, HelpButtonContainer->Position().y + 1.25f, 0});
    });
    OnDataUpdate();
}

void TeamLifeRequestEntryView::OnRecycle() {
    _dataUpdated.End();
    TeamChatEntryView::OnRecycle();
}

void TeamLifeRequestEntryView::OnDataUpdate() {
    constexpr int full = SocialLifeRequestService::MaxHelpAmount;
    const int count = std::min(int(_data->Helpers.size()), full);
    AmountText->SetText(Format("{0}/{1}", count, full));
    BarFillSprite->SetSize({BarMaxLength * float(count) / full, BarFillSprite->Size().y});
    BarFillSprite->SetEnabled(count > 0);
    EnableHelpButton(count < full && !_data->HasHelper(UserService::Instance().UserId()));
}

void TeamLifeRequestEntryView::EnableHelpButton(bool enable) {
    HelpButtonEnabled->Object()->SetActive(enable);
    HelpButtonDisabled->Object()->SetActive(!enable);
}

void TeamLifeRequestEntryView::SendLife() {
    EnableHelpButton(false);
    InputService::Instance().IgnoreRepetition(HelpButtonDisabled.Get());
    const Remembered<TeamLifeRequestEntryView> self(this);
    const auto onSuccess = [self](int coins) {
        if (const auto* const view = self.Get())
            SocialPage::Find()->PlayCoinCollectAnimation(view->HelpButtonContainer->Position(), coins);
    };
    const auto restoreButton = [self] {
        if (auto* const view = self.Get()) view->OnDataUpdate();
    };
    SocialLifeRequestService::Instance().HelpLifeRequest(_data->UserId, onSuccess, restoreButton);
    // The answer may be late or lost. Trying again does no harm, since the server accepts one help for each request.
    DelayedCall(HelpAnswerPatience, restoreButton, this);
    SocialAnalyticsService::Instance().SendLifeHelpData(_data->UserId);
}
