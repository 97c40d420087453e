#pragma once

#include "home/pages/SpeechBubbleButton.h"
#include "home/teams/chat/TeamChatEntryData.h"

class PoolableScrollContent;
enum class Direction;

/// The bubble that reports another member's message.
class TeamChatReportButton final : public RowBubbleButton {
public:
    static void Describe(Description<TeamChatReportButton>& d) { d.Base<SpeechBubbleButton>(); }

    std::shared_ptr<TeamChatMessageEntryData> MessageEntryData;

private:
    void SetArrowFlipThreshold() override { ArrowFlipThreshold = -1.5f; }
};

/// The scrolling rows of the chat. A row that is `receivedNow` grows into place if the list is at its end; rows of the
/// history get their views with the next `ScrollToBottom`.
class TeamChatList final : public Component {
public:
    static constexpr size_t MaxChatMessageLength = 100;

    static void Describe(Description<TeamChatList>& d);

    Ref<class VerticalScrollableArea> VerticalScrollableArea;
    Ref<PoolableScrollContent> ScrollContent;
    Ref<TeamChatReportButton> ReportButton;

    void Initialize();
    /// Returns null, and adds nothing, while the player has switched the chat off.
    std::shared_ptr<TeamChatMessageEntryData> TryAddChatMessage(int64_t userId, const std::string& nickname,
                                                                const std::string& message, int64_t timestamp,
                                                                bool receivedNow);
    void RemoveMessage(TeamChatMessageEntryData& message);
    /// Returns how many of the player's own messages have this text.
    size_t CountOwnMessages(const std::string& displayedText) const;
    void AddTeamBroadcastMessage(const std::string& message, bool receivedNow);
    void AddLifeRequestEntry(int64_t userId, const std::string& nickname, const std::vector<int64_t>& helpers,
                             bool receivedNow);
    void ClearChat();
    void ScrollToBottom();
    void HideReportButton();

private:
    template <class TView, class TData>
    void AddEntry(const std::string& templateName, std::shared_ptr<TData> data, bool receivedNow, Direction anchor);
    void ToggleReportButton(Vec3 position, const std::shared_ptr<TeamChatMessageEntryData>& data);
    void ReportChatMessage();

    std::vector<std::shared_ptr<TeamChatMessageEntryData>> _ownMessages;
};
