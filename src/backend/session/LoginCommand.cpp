#include "backend/session/LoginCommand.h"

#include "analytics/ab_tests/AbTestService.h"
#include "analytics/hosted/AppsflyerHelper.h"
#include "analytics/pipeline/AnalyticsAPIService.h"
#include "analytics/pipeline/AnalyticsCommonDataService.h"
#include "app/log/LogManager.h"
#include "app/scene/SceneManager.h"
#include "backend/channel/TessarBackendService.h"
#include "data/database/DatabaseHelperService.h"
#include "data/user/UserService.h"
#include "device/native/ConsentUtils.h"
#include "protocol/core/SignedInUser.h"
#include "protocol/core/loginRequestMessage.pb.h"
#include "protocol/core/loginResponseMessage.pb.h"

static void InformAttribution() {
    if (!AnalyticsAPIService::Instance().Ready()) return;
    try {
        AppsflyerHelper::UpdateAdditionalData();
        AppsflyerHelper::SendLogin();
    } catch (const std::exception& e) {
        LogManager::LogWarning(LogTag::Backend,
                               std::string("Exception on login reply when informing third party SDKs: ") + e.what());
    }
}

void LoginCommand::Fill(Request& request) const {
    request.set_autologinid(AnalyticsCommonDataService::Instance().DeviceId);
    request.set_consenttimestamp(ConsentUtils::GetConsentTimestamp());
}

bool LoginCommand::IsComplete(const Reply& reply) const { return Protocol::ReadUser(reply).has_value(); }

void LoginCommand::Apply(const Reply& reply) {
    LogManager::LogInfo(LogTag::Backend, "Login reply arrived.");
    const Protocol::SignedInUser user = Protocol::ReadUser(reply).value();
    const bool returnsToOwnSave = DatabaseHelperService::IsUserDatabaseExist(user.id);
    UserService::SetUser(user.id, user.token);
    // The open scene was built from the empty save that stood in since the authentication failure.
    if (returnsToOwnSave) SceneManager::Instance().OpenMainScene();

    TessarBackendService& session = TessarBackendService::Instance();
    if (reply.restore() != 0)
        session.ShouldFetchAbTestsOnSync = true;
    else
        AbTestService::Instance().FetchAbTests();
    InformAttribution();
    session.ClearActiveLoginCommand();
}

void LoginCommand::OnFailure() { TessarBackendService::Instance().ClearActiveLoginCommand(); }
