#include "engine/audio/AudioDecoder.h"

#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/core/Log.h"
#include "engine/platform/Files.h"

std::optional<std::string> SoundFile::Read(const std::string& path) {
    for (const char* ending : {".ogg", ".wav"})
        if (auto content = Files::Read(Files::PackagedFolder() + "/" + path + ending)) return content;
    return {};
}

std::shared_ptr<const AudioSamples> SoundFile::Decode() {
    std::call_once(_once, [this] {
        _samples = AudioSamples::Decode(Read(_path).value_or(""));
        _isDecoded = true;
        if (!_samples) EngineLog::Error(_path + " can't be decoded and stays silent");
    });
    return _samples;
}

namespace {

struct Worker {
    using Queue = std::deque<std::function<void()>>;

    std::mutex lock;
    std::condition_variable changed;
    Queue urgent, preloads;
    bool isEnding = false;
    std::thread thread;

    ~Worker() { Stop(); }

    void Add(Queue& queue, std::function<void()> job) {
        {
            const std::lock_guard guard(lock);
            queue.push_back(std::move(job));
        }
        changed.notify_one();
    }

    /// Waits for a job. Returns an empty function when the thread should end.
    std::function<void()> Take() {
        std::unique_lock guard(lock);
        changed.wait(guard, [this] { return isEnding || !urgent.empty() || !preloads.empty(); });
        if (isEnding) return {};
        Queue& queue = urgent.empty() ? preloads : urgent;
        std::function<void()> job = std::move(queue.front());
        queue.pop_front();
        return job;
    }

    void Stop() {
        {
            const std::lock_guard guard(lock);
            isEnding = true;
        }
        changed.notify_one();
        if (thread.joinable()) thread.join();
        urgent.clear();
        preloads.clear();
        isEnding = false;
    }
} worker;

}  // namespace

void AudioDecoder::Start() {
    if (IsRunning()) return;
    worker.thread = std::thread([] {
        while (const std::function<void()> job = worker.Take()) job();
    });
}

bool AudioDecoder::IsRunning() { return worker.thread.joinable(); }

void AudioDecoder::Stop() { worker.Stop(); }

void AudioDecoder::Preload(std::weak_ptr<SoundFile> file) {
    worker.Add(worker.preloads, [file = std::move(file)] {
        if (const auto wanted = file.lock()) wanted->Decode();
    });
}

std::shared_ptr<AudioDecoder::Prepared> AudioDecoder::Prepare(std::shared_ptr<SoundFile> file) {
    auto prepared = std::make_shared<Prepared>();
    worker.Add(worker.urgent, [file = std::move(file), prepared] {
        prepared->samples = file->Decode();
        if (prepared->samples) prepared->reader = std::make_unique<AudioReader>(prepared->samples, 0);
        prepared->isReady = true;
    });
    return prepared;
}
