#pragma once

#include "engine/network/Http.h"
#include "server/core/Server.h"

/// The stand-in server in the game's own process and on the game's clock, behind the engine's network stand-ins. It
/// outlives restarts of the engine. Only one can exist at a time.
class InProcessServer : public StandIn::Server {
public:
    /// Every service's address starts with this.
    static constexpr const char* Address = "http://127.0.0.1:1/";

    explicit InProcessServer(uint64_t seed = 1);
    ~InProcessServer();

    /// Points the settings and the engine's network at this server, until the engine ends.
    void Attach();
    /// While false, the game finds that the device has no network.
    void SetReachable(bool isReachable);

    /// By this much the server's clock is ahead of the game's, for a device whose clock is wrong.
    int64_t secondsAhead = 0;

private:
    struct LateAnswer {
        double time;  // on the clock of `Time::Real`
        std::function<void()> deliver;
    };
    class Socket;

    void Serve(const HttpRequest& request, Http::Completion reply);
    void Update();

    static const struct FrameStep _frameStep;
    static const struct EngineReset _engineReset;
    bool _isAttached = false;
    bool _isReachable = true;
    std::vector<LateAnswer> _lateAnswers;
};
