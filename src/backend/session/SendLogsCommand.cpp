#include "backend/session/SendLogsCommand.h"

#include "app/log/LogManager.h"
#include "device/support/SupportService.h"
#include "engine/platform/Files.h"
#include "protocol/core/messageTypes.pb.h"
#include "protocol/core/sendLogsMessage.pb.h"

SendLogsCommand::SendLogsCommand(std::string fileName)
    : _fileName(std::move(fileName)), _archivePath(Files::PersistentFolder() + "/logs.zip") {}

Messages::MessageTypes SendLogsCommand::MessageType() const { return Messages::SEND_LOGS_MSG; }

void SendLogsCommand::FillMessage(google::protobuf::Message& request) const {
    std::optional<std::string> archive = Files::Read(_archivePath);
    if (!archive) throw std::runtime_error("can't read " + _archivePath);
    auto& logs = Protocol::Payload<Messages::SendLogsMessage>::From(request);
    logs.set_filename(_fileName);
    logs.set_data(std::move(*archive));
}

void SendLogsCommand::ApplyMessage(google::protobuf::Message*) {
    LogManager::LogInfo(LogTag::Backend, "Send logs reply is arrived.");
    SupportService::Instance().LogFileUploaded(_fileName);
}
