#include "analytics/ab_tests/AbTestRequests.h"

#include "app/log/LogManager.h"
#include "app/platform/Settings.h"
#include "app/scopes/ServiceScope.h"
#include "data/user/UserService.h"
#include "engine/network/Http.h"
#include "engine/util/Encoding.h"

static void Send(HttpRequest request, AbTestRequests::OnFinished onFinished) {
    request.connectTimeout = request.timeout = 5;
    const int userId = UserService::Instance().UserId();
    Http::Send(std::move(request), [userId, onFinished = std::move(onFinished)](const HttpResponse& response) {
        if (ScopeManager::UserDataScope() && UserService::Instance().UserId() == userId) onFinished(response);
    });
}

void AbTestRequests::Call(const std::string& method, Parameters parameters, OnFinished onFinished) {
    std::string endpoint = Settings::Get("ab_service");
    if (endpoint.empty()) return;
    if (endpoint.ends_with('/')) endpoint.pop_back();
    parameters.insert(parameters.begin(), {"api_key", Settings::Get("ab_key")});
    Send({.address = Format("{0}/api/v1/?jsonrpc=2.0&method={1}&params={2}", endpoint, method,
                            PercentEncode(DictionaryExtensions::ToJsonString(parameters))),
          .headers = {{"Accept", "application/json"}}},
         std::move(onFinished));
}

void AbTestRequests::Download(const std::string& address, OnFinished onFinished) {
    Send({.address = address}, std::move(onFinished));
}

bool AbTestRequests::CheckSuccess(const HttpResponse& response, const std::string& failure, LogTag tag) {
    if (response.IsSuccess()) return true;
    // Only the state is logged, since the error's text may quote the address with its key.
    LogManager::LogWarning(tag, response.state == HttpResponse::State::Finished
                                    ? Format("{0}! Response code: {1}", failure, response.status)
                                    : Format("{0} due to {1}", failure, EnumName(response.state)));
    return false;
}
