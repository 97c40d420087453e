#include "backend/web/PingUtils.h"

#include "app/log/Attempt.h"
#include "app/platform/Settings.h"
#include "backend/channel/BackendService.h"
#include "engine/core/World.h"
#include "engine/network/Http.h"
#include "engine/util/Json.h"

namespace {

constexpr size_t PingsPerSite = 3;
constexpr float TimeoutInSeconds = 5;

struct Probe {
    std::vector<std::function<void(const Json&)>> pingQueue;  // not empty while a series runs
    std::vector<int> timePassed;
    double lastCheckTime = 0;
    Json pingData;
};
Probe probe;
const EngineReset forget([] { probe = {}; });

Json ResultsFrom(size_t first) {
    Json results;
    for (size_t i = 0; i < PingsPerSite; ++i)
        results.Set("result" + std::to_string(i + 1), probe.timePassed[first + i]);
    return results;
}

void EndPing() {
    probe.lastCheckTime = Time::Real();
    probe.pingData.Set("google", ResultsFrom(0));
    probe.pingData.Set("mirethorn", ResultsFrom(PingsPerSite));
    probe.timePassed.clear();
    for (const auto& onComplete : std::exchange(probe.pingQueue, {}))
        if (onComplete) Attempt(LogTag::Backend, "Delivering a ping report", [&] { onComplete(probe.pingData); });
}

void StartPing() {
    const bool isOtherSite = probe.timePassed.size() < PingsPerSite;
    Http::Send({.method = HttpRequest::Method::Head,
                .address = isOtherSite ? Settings::Get("probe") : BackendService::BaseUri(),
                .connectTimeout = TimeoutInSeconds,
                .timeout = TimeoutInSeconds,
                .allowUnencrypted = isOtherSite},
               [start = Time::Real()](HttpResponse) {
                   probe.timePassed.push_back(int((Time::Real() - start) * 1000));
                   probe.timePassed.size() < 2 * PingsPerSite ? StartPing() : EndPing();
               });
}

}  // namespace

void PingUtils::RequestPing(std::function<void(const Json&)> onComplete) {
    if (!probe.pingData.IsNull() && Time::Real() < probe.lastCheckTime + PingInterval) {
        if (onComplete) onComplete(probe.pingData);
        return;
    }
    probe.pingQueue.push_back(std::move(onComplete));
    if (probe.pingQueue.size() == 1) StartPing();
}
