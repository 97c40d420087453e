#include "home/teams/chat/TeamChatList.h"

#include "app/ui/scroll/AddPooledRow.h"
#include "app/ui/touch/ActionButton.h"
#include "backend/channel/TessarBackendService.h"
#include "data/user/UserService.h"
#include "home/MainSceneUI.h"
#include "home/pages/Pages.h"
#include "home/teams/PlayerText.h"
#include "home/teams/SocialService.h"
#include "home/teams/chat/SocialLifeRequestService.h"
#include "home/teams/chat/TeamChatEntryViews.h"

REGISTER_COMPONENT(TeamChatReportButton);
REGISTER_COMPONENT(TeamChatList);

static bool IsPlayer(int64_t userId) { return userId == UserService::Instance().UserId(); }

void TeamChatList::Describe(Description<TeamChatList>& d) {
    FIELDS(VerticalScrollableArea, ScrollContent, ReportButton);
}

void TeamChatList::Initialize() {
    ReportButton->Initialize();
    ReportButton->ActionButton->AssignAction([this] { ReportChatMessage(); });
    ReportButton->Follow(*VerticalScrollableArea);
    Listen(MainSceneUI::Instance().Pages->OnPageChangeStart, [this] { HideReportButton(); });
    Listen(ScrollContent->OnRecalculatePositions, [this] {
        HideReportButton();  // its message may have moved
        VerticalScrollableArea->ClampContentAnimated();
    });
}

template <class TView, class TData>
void TeamChatList::AddEntry(const std::string& templateName, std::shared_ptr<TData> data, bool receivedNow,
                            Direction anchor) {
    const bool isSeen = receivedNow && ScrollContent->IsLastEntryVisible();
    TView& view = AddPooledRow<TView>(*ScrollContent, "UI/Pages/SocialPage/" + templateName, std::move(data), isSeen);
    if (!isSeen) return;
    ScrollToBottom();
    view.PlayAppearAnimation(anchor);
}

std::shared_ptr<TeamChatMessageEntryData> TeamChatList::TryAddChatMessage(int64_t userId, const std::string& nickname,
                                                                          const std::string& message, int64_t timestamp,
                                                                          bool receivedNow) {
    if (!SocialService::Instance().TeamChatEnabled()) return nullptr;
    auto data = std::make_shared<TeamChatMessageEntryData>(
        nickname, PlayerText::ForDisplay(message, MaxChatMessageLength), timestamp);
    if (IsPlayer(userId)) {
        AddEntry<TeamChatMessageEntryView>("TeamChatEntryPlayer", data, receivedNow, Direction::UpRight);
        _ownMessages.push_back(data);
        return data;
    }
    data->ReportData = {.UserId = userId, .TeamId = UserService::Instance().TeamId(), .Timestamp = timestamp};
    data->OnEntryClicked = std::bind_front(&TeamChatList::ToggleReportButton, this);
    AddEntry<TeamChatMessageEntryView>("TeamChatEntry", data, receivedNow, Direction::UpLeft);
    return data;
}

void TeamChatList::RemoveMessage(TeamChatMessageEntryData& message) {
    message.DestroyData();
    std::erase_if(_ownMessages, [&](const auto& own) { return own.get() == &message; });
}

size_t TeamChatList::CountOwnMessages(const std::string& displayedText) const {
    return size_t(std::ranges::count(_ownMessages, displayedText, [](const auto& own) { return own->Message; }));
}

void TeamChatList::AddTeamBroadcastMessage(const std::string& message, bool receivedNow) {
    auto data = std::make_shared<TeamBroadcastMessageEntryData>();
    data->Message = message;
    AddEntry<TeamBroadcastMessageEntryView>("TeamBroadcastMessageEntry", data, receivedNow, Direction::Up);
}

void TeamChatList::AddLifeRequestEntry(int64_t userId, const std::string& nickname, const std::vector<int64_t>& helpers,
                                       bool receivedNow) {
    auto data = std::make_shared<TeamLifeRequestEntryData>();
    data->UserId = userId;
    data->Nickname = nickname;
    data->Helpers = helpers;
    SocialLifeRequestService::Instance().RegisterLifeRequestEntryData(data);
    AddEntry<TeamLifeRequestEntryView>(IsPlayer(userId) ? "TeamLifeRequestEntryPlayer" : "TeamLifeRequestEntry", data,
                                       receivedNow, Direction::Up);
}

void TeamChatList::ClearChat() {
    ScrollContent->RemoveAllChildren();
    _ownMessages.clear();
    SocialLifeRequestService::Instance().RemoveAllLifeRequests();
    HideReportButton();
}

void TeamChatList::ScrollToBottom() {
    VerticalScrollableArea->ScrollContentToBottom();
    HideReportButton();
}

void TeamChatList::HideReportButton() {
    if (ReportButton->ViewActive) ReportButton->Hide(true);
}

void TeamChatList::ToggleReportButton(Vec3 position, const std::shared_ptr<TeamChatMessageEntryData>& data) {
    ReportButton->Toggle(position, std::exchange(ReportButton->MessageEntryData, data) == data);
}

void TeamChatList::ReportChatMessage() {
    HideReportButton();
    const auto message = std::exchange(ReportButton->MessageEntryData, nullptr);
    if (!message) return;
    message->DestroyData();
    TessarBackendService::Instance().Send(std::make_shared<ReportChatMessageCommand>(*message->ReportData));
}
