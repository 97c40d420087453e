#pragma once

#include <cstdio>
#include <functional>
#include <optional>
#include <stdexcept>
#include <type_traits>
#include <vector>

#include <sched.h>
#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

/// Runs jobs 0, 1... each in a process of its own, because a process can hold only one board. It uses every core that
/// the program may run on, so `taskset` limits it. The results come in the order of the jobs; a job that crashed or
/// threw has none.
template <class Result> std::vector<Result> OnAllCores(int jobs, const std::function<Result(int job)>& run) {
    static_assert(std::is_trivially_copyable_v<Result>, "results are passed through shared memory");
    using Slot = std::optional<Result>;
    const size_t bytes = sizeof(Slot) * size_t(jobs + 1);
    void* const memory = mmap(nullptr, bytes, PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    if (memory == MAP_FAILED) throw std::runtime_error("no shared memory");
    Slot* const slots = new (memory) Slot[size_t(jobs)];

    cpu_set_t cores;
    const int workers = sched_getaffinity(0, sizeof cores, &cores) == 0 ? CPU_COUNT(&cores) : 1;
    std::fflush(nullptr);
    for (int job = 0; job < jobs; ++job) {
        if (job >= workers) wait(nullptr);
        if (fork() != 0) continue;
        try {
            slots[job] = run(job);
        } catch (const std::exception& failure) {
            std::fprintf(stderr, "%s\n", failure.what());
        }
        std::fflush(nullptr);
        _exit(0);
    }
    while (wait(nullptr) > 0) {
    }

    std::vector<Result> results;
    for (int job = 0; job < jobs; ++job)
        if (slots[job]) results.push_back(*slots[job]);
    munmap(memory, bytes);
    return results;
}
