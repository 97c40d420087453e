#include "home/teams/chat/TeamChatView.h"

#include "analytics/SocialAnalyticsService.h"
#include "analytics/UserFlowStatisticsService.h"
#include "app/camera/CameraService.h"
#include "app/dialog/DialogService.h"
#include "app/log/LogManager.h"
#include "app/time/TimeUtils.h"
#include "app/ui/scroll/PoolableScrollContent.h"
#include "app/ui/touch/ActionButton.h"
#include "app/ui/widgets/LoadingAnimationContainer.h"
#include "data/user/UserService.h"
#include "device/AudioService.h"
#include "engine/input/InputField.h"
#include "engine/util/Regex.h"
#include "home/FloatingMessage.h"
#include "home/MainSceneUI.h"
#include "home/pages/PageLayout.h"
#include "home/pages/Pages.h"
#include "home/pages/SocialPage.h"
#include "home/teams/BadWordFilterService.h"
#include "home/teams/EmojiUtils.h"
#include "home/teams/SocialService.h"
#include "home/teams/TeamHeading.h"
#include "home/teams/badges/TeamBadgeView.h"
#include "home/teams/chat/AskLivesButtonController.h"
#include "home/teams/chat/SocialLifeRequestService.h"
#include "home/teams/chat/TeamChatList.h"
#include "home/teams/dialogs/TeamInfoDialog.h"

REGISTER_COMPONENT(TeamChatView);

static constexpr float BottomBarOffset = 1.4f;  // above the page bar
static constexpr const char* UnsentMessage = "Your message\ncould not be sent.";

void TeamChatView::Describe(Description<TeamChatView>& d) {
    FIELDS(List, TeamInfoButton, ChatButton, TouchKeyboardHideButton, InputLine, LoadingAnimation,
           AskLivesButtonController);
    FIELDS(TopBarContainer, TopBarContent, BottomBarContainer, TitleContainer, TopBarBackground, BottomBarBackground);
    FIELDS(TeamName, DescriptionText, OnlineMemberCount, TeamBadge, TopBarAnimator);
}

void TeamChatView::Initialize() {
    UpdateBarTransforms();
    List->Initialize();
    TeamInfoButton->AssignAction([this] { ShowTeamInfo(); });
    ChatButton->AssignAction([this] { ShowKeyboard(); });
    TouchKeyboardHideButton->IsBackdrop = true;
    TouchKeyboardHideButton->AssignAction([this] { HideKeyboard(); });
    InputLine->SetCharacterLimit(TeamChatList::MaxChatMessageLength);
    InputLine->DisplayFilter = EmojiUtils::ParseEmojis;
    AskLivesButtonController->Initialize([this](const std::string& json) {
        List->ScrollToBottom();
        ResolveChatActionNotification(json, true);
    });

    _connection.OnAttemptStarted = [this] { ShowLoading(true); };
    _connection.OnTeamData = WhileAlive([this] { OnReceiveTeamData(); });
    _connection.OnChatStatus =
        WhileAlive([this](const TessarSocketService::ChatStatus& status) { OnChatStatus(status); });
    _connection.OnChatAction =
        WhileAlive([this](const std::string& json) { ResolveChatActionNotification(json, true); });
}

void TeamChatView::UpdateBarTransforms() {
    const float top = SocialPage::Find()->GetTopBarPoint(), bottom = PageLayout::BottomSafePoint() + BottomBarOffset;
    TopBarContainer->SetY(top);
    BottomBarContainer->SetY(bottom);
    PageLayout::StretchBar(*TopBarBackground, Pages::SocialPageIndex);
    PageLayout::StretchBar(*BottomBarBackground, Pages::SocialPageIndex);
    PageLayout::FitWindow(*List->VerticalScrollableArea, top - 1.075f, bottom + 1.15f);
    const CameraService& camera = CameraService::Instance();
    TouchKeyboardHideButton->Object()->SetLocalScale({camera.ScreenWidth, camera.ScreenHeight});
}

void TeamChatView::ShowInternal(bool show) {
    InnerView::ShowInternal(show);
    TopBarContent->SetActive(false);  // until the team's data is there
    if (show) return _connection.Start();
    _connection.Stop();
    LoadingAnimation->EndLoadingAnimation();
    AskLivesButtonController->Stop();
    HideKeyboard();
    List->ClearChat();
    _teamMemberCount = 0;
    if (!std::exchange(_waitingMessage, "").empty()) ShowFloatingMessage(UnsentMessage);
}

void TeamChatView::ShowLoading(bool show) {
    _isLoading = show;
    TeamInfoButton->Object()->SetActive(!show);
    ChatButton->Object()->SetActive(!show);
    AskLivesButtonController->Show(!show);
    LoadingAnimation->Show(show);
    UpdateOnlineMemberCountView();
}

void TeamChatView::OnChatStatus(const TessarSocketService::ChatStatus& status) {
    AskLivesButtonController->SetNextLifeRequestedTime(status.nextLifeRequestTime);
    _onlineMemberCount = status.online;
    List->ClearChat();
    for (auto json = status.history.rbegin(); json != status.history.rend(); ++json)
        ResolveChatActionNotification(*json, false);
    List->ScrollToBottom();
    ShowLoading(false);
    // They were sent on the previous line. If only the answer was lost with it, the history has the message.
    for (const auto& [entry, countWithIt] : std::exchange(_unansweredMessages, {}))
        if (List->CountOwnMessages(entry->Message) < countWithIt) ShowFloatingMessage(UnsentMessage);
    SendChatMessage(std::exchange(_waitingMessage, ""));
    SocialLifeRequestService::Instance().ConsumeInbox();
}

void TeamChatView::LeaveTeam(int reason, const char* logLine) {
    _connection.Stop();
    SocialService::Instance().TriggerTeamLeaveActions(reason);
    SocialService::Instance().UpdateSocialPageView(true);
    LogManager::LogWarning(LogTag::Social, logLine);
}

// ---- the top bar ----

void TeamChatView::OnReceiveTeamData() {
    const auto team = SocialService::Instance().TeamData();
    if (!team) return;
    ShowTeamHeading(team->teammetadata(), *TeamName, *DescriptionText, *TitleContainer);
    TeamBadge->SetBadge(team->teammetadata().badgeid());
    _teamMemberCount = team->teammembers_size();
    if (TopBarAnimationAvailable) {
        StartRoutine(PlayTopBarAppearAnimation());
    } else if (!TopBarContent->IsActive()) {
        TopBarContent->SetActive(true);
        TopBarAnimator->PlayAt("Appear", 1);  // the entrance may have been cut short
    }
}

Routine TeamChatView::PlayTopBarAppearAnimation() {
    co_await Pages::WaitUntilPageIsSet(MainSceneUI::Instance().Pages, Pages::SocialPageIndex);
    if (!std::exchange(TopBarAnimationAvailable, false)) co_return;
    TopBarContent->SetActive(true);
    TopBarAnimator->PlayAt("Appear", 0);
    TeamBadge->PlayShineSequence(1.165f);
    co_await Seconds(0.62);
    AudioService::Instance().Play(AudioTag::Team_Screen_Animation);
}

void TeamChatView::UpdateOnlineMemberCountView() {
    if (_isLoading) return OnlineMemberCount->SetText("");
    const int members = std::min(std::max(_teamMemberCount, _onlineMemberCount), SocialService::MaxTeamMembersCount);
    OnlineMemberCount->SetText(Format("Online: {0}/{1}", _onlineMemberCount, members));
    SocialAnalyticsService::Instance().UpdateOnlineUserCount(_onlineMemberCount);
}

void TeamChatView::ShowTeamInfo() {
    const auto team = SocialService::Instance().TeamData();
    if (!team) return;
    List->HideReportButton();
    UserFlowStatisticsService::Instance().CurrentAction = UserFlowAction::TeamChatTeamInfoButton;
    OpenDialog<TeamInfoDialog>(*team);
}

// ---- typing ----

void TeamChatView::ShowKeyboard() {
    List->HideReportButton();
    if (!SocialService::Instance().TeamChatEnabled())
        return ShowFloatingMessage("You have disabled\nteam chat.", {0, ChatButton->Object()->Position().y + 1.45f, 0});
    TouchKeyboardHideButton->Object()->SetActive(true);
    InputLine->Object()->SetActive(true);
    OpenKeyboard("");
    List->ScrollToBottom();
    _keyboardListenTask = StartRoutine(ListenKeyboard());
}

void TeamChatView::OpenKeyboard(const std::string& text) {
    Keyboard::Open(text, {.autocorrect = false});
    InputLine->FollowKeyboard();
}

void TeamChatView::HideKeyboard() {
    _keyboardListenTask.Kill();
    TouchKeyboardHideButton->Object()->SetActive(false);
    InputLine->Object()->SetActive(false);  // closes the keyboard
    SlideAboveKeyboard();
}

Routine TeamChatView::ListenKeyboard() {
    while (InputLine->IsFocused()) {
        SlideAboveKeyboard();
        co_await NextFrame();
        if (InputLine->IsFocused() || Keyboard::GetStatus() != Keyboard::Status::Done) continue;
        const std::string message = InputLine->GetText();
        if (IsMessageValid(message))
            SendChatMessage(message);
        else
            OpenKeyboard(message);  // so that the word can be changed
    }
    HideKeyboard();
}

/// Raises the input line and the end of the chat above an on-screen keyboard.
void TeamChatView::SlideAboveKeyboard() {
    const CameraService& camera = CameraService::Instance();
    const float covered = InputLine->IsFocused() ? float(Keyboard::CoveredHeight()) / float(Screen::Height()) : 0;
    const float keyboardTop = camera.GetBottomPosition(false) + covered * camera.ScreenHeight;
    const float lift = std::max(keyboardTop - PageLayout::BottomSafePoint(), 0.0f);
    if (std::exchange(_keyboardLift, lift) == lift) return;

    const VerticalScrollableArea& area = *List->VerticalScrollableArea;
    const float emptyHeight = std::max(area.ColliderSize().y - area.Content->GetSize(), 0.0f);
    BottomBarContainer->SetY(PageLayout::BottomSafePoint() + BottomBarOffset + lift);
    _slideSequence.Kill();
    _slideSequence = MoveYTo(List, std::max(lift - emptyHeight, 0.0f), 0.25f).SetEase(Ease::OutSine);
}

bool TeamChatView::IsMessageValid(const std::string& message) {
    if (BadWordFilterService::Instance().IsMessageValid(message)) return true;
    LogManager::LogWarning(LogTag::BadWordFilter, "Inappropriate word exist in chat message!");
    ShowFloatingMessage("Your message contains\ninappropriate words.");
    return false;
}

void TeamChatView::SendChatMessage(const std::string& message) {
    static const Regex visible("[^\\s\\p{Default_Ignorable_Code_Point}]");
    if (!visible.Matches(message)) return;  // it would be an empty bubble
    const auto entry = List->TryAddChatMessage(UserService::Instance().UserId(), "You", message,
                                               TimeUtils::CurrentUnixTimeInMilliseconds(), true);
    if (!entry) return;
    if (_isLoading) {
        _waitingMessage = message;  // sent, and shown again, with the next chat status
        return;
    }
    _unansweredMessages[entry] = List->CountOwnMessages(entry->Message);
    const auto onResponse = WhileAlive([this, entry](int status) {
        if (status != 0 && _isLoading) return;  // the next history tells whether it has arrived
        const bool hasHistoryTold = _unansweredMessages.erase(entry) == 0;
        if (status == 0 || hasHistoryTold) return;
        List->RemoveMessage(*entry);
        ShowFloatingMessage(UnsentMessage);
    });
    TessarSocketService::Instance().RequestSendChatMessage(message, onResponse);
}
