#pragma once

#include <mutex>
#include <thread>

#include "engine/network/Http.h"

/// Runs any number of libcurl transfers side by side on one thread. Destroying it drops the open ones at once.
class HttpThread {
public:
    static constexpr const char* TooLargeError = "The response is too large.";

    HttpThread();
    ~HttpThread();

    /// `onComplete` is called on the transfer thread.
    void Add(HttpRequest request, Http::Completion onComplete);

private:
    class Transfer;
    void Run();

    std::mutex _lock;
    std::vector<std::unique_ptr<Transfer>> _added;
    void* _multi = nullptr;  // libcurl's handle; null until the thread has set it up
    bool _isEnding = false;
    std::thread _thread;
};
