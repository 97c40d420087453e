#pragma once

#include <functional>
#include <thread>
#include <type_traits>
#include <vector>

#include <sys/wait.h>
#include <unistd.h>

/// Runs jobs 0, 1... in one process per core, since a process can hold only one board. Results must be plain values.
/// They come back in no particular order, and jobs whose process died are missing.
template <class Result> std::vector<Result> OnAllCores(int jobs, const std::function<Result(int job)>& run) {
    static_assert(std::is_trivially_copyable_v<Result> && sizeof(Result) <= 4096, "sent in one piece");
    int channel[2];
    if (pipe(channel) != 0) throw std::runtime_error("no pipe");
    const int workers = int(std::max(1u, std::thread::hardware_concurrency()));
    std::fflush(nullptr);
    std::vector<pid_t> children;
    for (int worker = 0; worker < workers; ++worker) {
        const pid_t child = fork();
        if (child != 0) {
            children.push_back(child);
            continue;
        }
        close(channel[0]);
        for (int job = worker; job < jobs; job += workers) {
            const Result result = run(job);
            if (write(channel[1], &result, sizeof result) != sizeof result) _exit(1);
        }
        _exit(0);
    }
    close(channel[1]);
    std::vector<Result> results;
    for (Result result; read(channel[0], &result, sizeof result) == sizeof result;) results.push_back(result);
    close(channel[0]);
    for (const pid_t child : children) waitpid(child, nullptr, 0);
    return results;
}
