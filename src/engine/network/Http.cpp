#include "engine/network/Http.h"

#include "engine/core/World.h"
#include "engine/network/HttpThread.h"
#include "engine/network/Url.h"

namespace {

struct OpenRequest {
    Http::Completion onComplete;
    std::optional<double> deadline;  // only with a stand-in; libcurl keeps its own time
};

// Callbacks stay on the main thread; other threads only know a request by its number.
std::map<uint64_t, OpenRequest> openRequests;
uint64_t lastId = 0;
Http::StandIn standIn;
std::unique_ptr<HttpThread> thread;

/// May be called from any thread. Only the first response to a request is delivered.
void Deliver(uint64_t id, HttpResponse response) {
    Post([id, response = std::move(response)]() mutable {
        const auto request = openRequests.extract(id);
        if (request && request.mapped().onComplete) request.mapped().onComplete(std::move(response));
    });
}

const FrameStep timeOut(Phase::Inbox, [] {
    for (auto& [id, request] : openRequests) {
        if (!request.deadline || Time::Real() < *request.deadline) continue;
        request.deadline.reset();
        Deliver(id, HttpResponse::Failure("The request timed out.", HttpResponse::State::TimedOut));
    }
});

const EngineReset reset([] {
    thread = nullptr;
    standIn = nullptr;
    std::exchange(openRequests, {}).clear();
});

}  // namespace

void Http::Send(HttpRequest request, Completion onComplete) {
    const uint64_t id = ++lastId;
    OpenRequest& open = openRequests[id] = {.onComplete = std::move(onComplete)};
    const Completion reply = [id](HttpResponse response) { Deliver(id, std::move(response)); };

    const std::optional<Url> url = Url::Parse(request.address);
    if (!url) return reply(HttpResponse::Failure("The address is not valid."));
    if (!url->IsAllowed() && !request.allowUnencrypted)
        return reply(HttpResponse::Failure("Plain HTTP is allowed only on loopback."));

    if (standIn) {
        open.deadline = Time::Real() + request.timeout;
        return standIn(request, [reply, limit = request.maxResponseBytes](HttpResponse response) {
            reply(response.body.size() > limit ? HttpResponse::Failure(HttpThread::TooLargeError)
                                               : std::move(response));
        });
    }
    if (!thread) thread = std::make_unique<HttpThread>();
    thread->Add(std::move(request), reply);
}

void Http::SetStandIn(StandIn replacement) { standIn = std::move(replacement); }
