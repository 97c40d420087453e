#include "backend/web/WebRequestService.h"

#include "app/log/LogManager.h"
#include "app/platform/NetworkUtils.h"
#include "backend/channel/BackendService.h"
#include "engine/network/Http.h"
#include "engine/util/Encoding.h"

static constexpr size_t MaxLoggedBodyBytes = 1000;

static void OnRequestFinished(const HttpResponse& response, const WebRequestService::OnComplete& onComplete) {
    if (!response.IsSuccess())
        return LogManager::LogError(LogTag::WebRequest,
                                    Format("HTTPRequest unsuccessful. request state: {0}, response data: {1}",
                                           EnumName(response.state), response.body.substr(0, MaxLoggedBodyBytes)));
    try {
        if (onComplete) onComplete(response.body, response.status);
    } catch (const std::exception& e) {
        LogManager::LogError(LogTag::WebRequest, std::string("Exception on invoking onComplete action. message: ") +
                                                     e.what() + ", trace: ");
    }
}

void WebRequestService::HttpGet(std::string relativeUrl, OnComplete onComplete, const Parameters& parameters,
                                float timeoutInSeconds) {
    if (!NetworkUtils::IsThereConnection())
        return LogManager::LogWarning(LogTag::Backend, "There is no internet, so the web request fails.");
    char separator = '?';
    for (const auto& [key, value] : parameters)
        relativeUrl += std::exchange(separator, '&') + PercentEncode(key) + "=" + PercentEncode(value);

    LogManager::LogInfo(LogTag::WebRequest, "Request with relative url:" + relativeUrl + " is sent.");
    Http::Send(
        {.address = BackendService::BaseUri() + "app/api/" + relativeUrl,
         .connectTimeout = BackendService::ConnectTimeoutInSeconds,
         .timeout = timeoutInSeconds},
        [onComplete = std::move(onComplete)](HttpResponse response) { OnRequestFinished(response, onComplete); });
}
