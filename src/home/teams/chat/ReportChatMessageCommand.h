#pragma once

#include "backend/channel/Command.h"

/// Identifies a chat message to the server.
struct TeamChatReportData {
    int64_t UserId = 0;  // the sender
    int64_t TeamId = 0;
    int64_t Timestamp = 0;  // Unix milliseconds

    bool operator==(const TeamChatReportData&) const = default;
    std::string ToString() const { return Format("{0} - {1} - {2}", UserId, TeamId, Timestamp); }
};

/// Reports a message, and tries again up to three times if that fails.
class ReportChatMessageCommand final
    : public CommandOf<Messages::ReportChatMessageMessage, Messages::ReportChatMessageResponseMessage> {
public:
    static constexpr int MaxRetryCount = 3;

    explicit ReportChatMessageCommand(TeamChatReportData reportData, int retryCount = 0)
        : _reportData(reportData), _retryCount(retryCount) {}

private:
    void Fill(Request& request) const override;
    void Apply(const Reply& reply) override;
    void OnFailure() override { OnReplyReceived(ResultConnectionFailure); }
    void OnReplyReceived(int statusCode);

    const TeamChatReportData _reportData;
    const int _retryCount;
};
