#include "backend/socket/SocketService.h"

#include "analytics/SocialAnalyticsService.h"
#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "backend/socket/SocketCommand.h"
#include "backend/socket/TessarSocketService.h"
#include "data/database/DatabaseHelperService.h"
#include "engine/network/SocketIoClient.h"
#include "protocol/MessageCodec.h"
#include "protocol/MessageText.h"
#include "protocol/core/socket/genericMessage.pb.h"

namespace {

namespace SocketNamespace {
constexpr const char* Root = "/";
constexpr const char* Team = "/team";
}  // namespace SocketNamespace

namespace SocialMessageTopics {
constexpr const char* Connect = "connect";
constexpr const char* Disconnect = "disconnect";
constexpr const char* ConnectionTimeout = "connect_timeout";
constexpr const char* ConnectionError = "connect_error";
constexpr const char* Error = "error";
constexpr const char* ClientRequest = "client-request";
constexpr const char* ServerResponse = "server-response";
constexpr const char* ServerNotification = "server-notification";
}  // namespace SocialMessageTopics

std::string SocketEndPoint() { return Settings::Get("socket"); }

void Log(const std::string& line) { LogManager::LogInfo(LogTag::Socket, line); }

std::optional<SocketMessages::GenericMessage> DecodeFrame(const std::string& bytes) {
    auto message = Protocol::Decode<SocketMessages::GenericMessage>(bytes);
    if (!message) LogManager::LogError(LogTag::Socket, "A message from the server couldn't be read.");
    return message;
}

}  // namespace

SocketService::SocketService() {
    _userChanged = DatabaseHelperService::Instance().OnUserChanged.Subscribe([this](UserChange) {
        _awaitingCommands.clear();  // their replies belong to the previous player
        _formerLine = nullptr;
    });
}
SocketService::~SocketService() = default;

void SocketService::SetAuthenticationData(Json authData) {
    Reset();
    _authData = std::move(authData);
    _socketManager = std::make_unique<SocketIoClient>(
        SocketIoClient::Options{.address = SocketEndPoint(),
                                .connectTimeout = SocketConnectionTimeoutInSeconds,
                                .authentication = [this](const std::string&) { return _authData; }});
    RegisterEvents();
}

void SocketService::RegisterEvents() {
    using namespace SocketNamespace;
    namespace Topics = SocialMessageTopics;
    SocketIoClient* const client = _socketManager.get();
    const auto on = [&](const char* space, const char* topic, auto handler) {
        client->On(space, topic, [this, client, handler](const SocketIoClient::Argument& argument) {
            if (client != _formerLine.get()) handler(argument);
        });
    };
    on(Root, Topics::Connect, [this](const auto& response) { OnSocketConnect(response.json); });
    on(Root, Topics::Disconnect, [this](const auto&) { OnSocketDisconnect(); });
    on(Root, Topics::ConnectionTimeout, [this](const auto&) { OnSocketConnectTimeout(); });
    for (const char* topic : {Topics::ConnectionError, Topics::Error})
        on(Root, topic, [this](const auto& error) { OnSocketError(error.json); });

    on(Team, Topics::Connect, [this](const auto&) { OnTeamConnect.Raise(); });
    // Without the team's namespace the connection is of no use.
    on(Team, Topics::ConnectionError, [this](const auto& error) { OnSocketError(error.json); });
    on(Team, Topics::Disconnect, [this](const auto&) { OnTeamDisconnect.Raise(); });
    on(Team, Topics::ServerNotification, [this](const auto& frame) { OnServerNotification(frame.bytes.value_or("")); });
    client->On(Team, Topics::ServerResponse, [this](const auto& frame) { OnServerResponse(frame.bytes.value_or("")); });
}

void SocketService::ClearAuthenticationData() {
    _authData = {};
    _connecting = _connected = false;
}

void SocketService::Connect() {
    if (_connected || !_socketManager) return;
    _formerLine = nullptr;
    Log("Connecting to " + SocketEndPoint());
    _connecting = true;
    _socketManager->Connect();
}

void SocketService::Disconnect() {
    if (!_connected) return;
    Log("Disconnecting from " + SocketEndPoint());
    _socketManager->Close();
}

void SocketService::Reset() {
    const bool wasConnecting = _connecting, awaitsReplies = _connected && !_awaitingCommands.empty();
    ClearAuthenticationData();
    // Taken out first: closing raises events, whose handlers may prepare the next connection.
    auto manager = std::move(_socketManager);
    if (!manager) return;
    if (awaitsReplies) {
        _formerLine = std::move(manager);
        OnSocketDisconnect();
        OnTeamDisconnect.Raise();
    } else {
        manager->Close();
        if (wasConnecting) OnSocketDisconnect();
    }
}

void SocketService::CloseAnsweredLine() {
    if (_awaitingCommands.empty()) _formerLine = nullptr;
}

void SocketService::Destroy() {
    _socketManager = nullptr;
    _formerLine = nullptr;
}

void SocketService::SendClientRequest(std::shared_ptr<SocketCommand> command, std::string requestBody) {
    if (_socketManager)
        _socketManager->Emit(SocketNamespace::Team, SocialMessageTopics::ClientRequest,
                             {.bytes = std::move(requestBody)});
    const int id = command->Id();
    _awaitingCommands[id] = std::move(command);
}

void SocketService::RemoveFromAwaiting(const SocketCommand& command) {
    _awaitingCommands.erase(command.Id());
    CloseAnsweredLine();
}

void SocketService::OnSocketConnect(const Json& response) {
    ClearAuthenticationData();
    _connected = true;
    OnConnect.Raise();
    Log("Connected! Session ID:" + response["sid"].Text());
}

void SocketService::OnSocketDisconnect() {
    ClearAuthenticationData();
    OnDisconnect.Raise();
    Log("Disconnected!");
}

void SocketService::OnSocketConnectTimeout() {
    ClearAuthenticationData();
    OnConnectionTimeout.Raise();
    LogManager::LogWarning(LogTag::Socket,
                           Format("Socket connection timed out after {0}s!", SocketConnectionTimeoutInSeconds));
}

void SocketService::OnSocketError(const Json& error) {
    ClearAuthenticationData();
    OnConnectionError.Raise();
    const std::string& message = error["message"].Text();
    const Json& data = error["data"];
    SocialAnalyticsService::Instance().SendSocketErrorData(data.IsObject() ? int(data["code"].Integer()) : -1, message);
    LogManager::LogWarning(LogTag::Socket, "Error occured on socket connection! Error: " + message);
}

void SocketService::OnServerResponse(const std::string& bytes) {
    const auto message = DecodeFrame(bytes);
    if (!message) return;
    if (const auto waiting = _awaitingCommands.extract(message->id())) {
        CloseAnsweredLine();
        return waiting.mapped()->ResolveResponse(*message);
    }
    LogManager::LogError(LogTag::Socket, Format("Unexpected reply message arrived with id: {0} type: {1}",
                                                message->id(), Protocol::LogName(message->type())));
}

void SocketService::OnServerNotification(const std::string& bytes) {
    if (const auto message = DecodeFrame(bytes))
        TessarSocketService::Instance().ResolveServerNotification(message->type(), message->data());
}
