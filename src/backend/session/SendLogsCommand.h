#pragma once

#include "backend/channel/Command.h"

/// Uploads "logs.zip" of the player's data folder under another name. Its reply has no message.
class SendLogsCommand final : public Command {
public:
    explicit SendLogsCommand(std::string fileName);

    Messages::MessageTypes MessageType() const override;
    int TimeoutInSeconds() const override { return 30; }

private:
    void FillMessage(google::protobuf::Message& request) const override;
    void ApplyMessage(google::protobuf::Message* reply) override;

    const std::string _fileName;
    const std::string _archivePath;
};
