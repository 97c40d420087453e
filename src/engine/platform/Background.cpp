#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/World.h"

// ---- the inbox of the main thread ----

static std::mutex inboxLock;
static std::vector<std::function<void()>> inbox;

static const FrameStep runInbox(Phase::Inbox, [] {
    std::vector<std::function<void()>> arrived;
    {
        const std::lock_guard lock(inboxLock);
        arrived.swap(inbox);  // work posted by these callbacks runs in the next frame
    }
    for (const auto& work : arrived) Guarded(work);
});

void Post(std::function<void()> work) {
    const std::lock_guard lock(inboxLock);
    inbox.push_back(std::move(work));
}

static SceneObject* FindByName(SceneObject& object, const std::string& name) {
    if (object.Name() == name) return &object;
    for (int i = 0; i < object.ChildCount(); ++i)
        if (SceneObject* const found = FindByName(*object.Child(i), name)) return found;
    return nullptr;
}

void PostMessage(std::string objectName, std::string method, std::string text) {
    Post([objectName = std::move(objectName), method = std::move(method), text = std::move(text)] {
        SceneObject* target = nullptr;
        VisitRoots([&](SceneObject& root) {
            if (!target) target = FindByName(root, objectName);
        });
        if (target)
            BoundCall{.object = target, .method = method}.Invoke(0, text);
        else
            EngineLog::Warning("message " + method + " found no object " + objectName);
    });
}

// ---- background jobs ----

namespace {

/// Worker threads, created on first use.
class Pool {
public:
    static Pool& Get() {
        static auto* const pool = new Pool();
        return *pool;
    }

    /// Waits for all queued jobs before ending the threads, so that no file is left half saved at quit.
    void Finish() {
        std::unique_lock lock(_lock);
        _isEnding = true;
        while (!_threads.empty()) {  // a job may queue more jobs, which may start another thread
            std::vector<std::thread> threads = std::exchange(_threads, {});
            lock.unlock();
            _changed.notify_all();
            for (std::thread& thread : threads) thread.join();
            lock.lock();
        }
        _isEnding = false;
    }

    void Add(std::function<void()> job) {
        {
            const std::lock_guard lock(_lock);
            _jobs.push_back(std::move(job));
            if (_idle < _jobs.size() && _threads.size() < MaxThreads) _threads.emplace_back([this] { Work(); });
        }
        _changed.notify_one();
    }

private:
    static constexpr size_t MaxThreads = 4;

    void Work() {
        std::unique_lock lock(_lock);
        while (true) {
            ++_idle;
            _changed.wait(lock, [this] { return _isEnding || !_jobs.empty(); });
            --_idle;
            if (_jobs.empty()) return;
            {
                const std::function<void()> job = std::move(_jobs.front());
                _jobs.pop_front();
                lock.unlock();
                job();
            }  // destroys the job's captures before the next wait
            lock.lock();
        }
    }

    std::mutex _lock;
    std::condition_variable _changed;
    std::deque<std::function<void()>> _jobs;
    std::vector<std::thread> _threads;
    size_t _idle = 0;
    bool _isEnding = false;
};

const EngineReset endBackground([] {
    Pool::Get().Finish();
    std::vector<std::function<void()>> forgotten;
    const std::lock_guard lock(inboxLock);
    forgotten.swap(inbox);
});

}  // namespace

void RunInBackground(std::function<void()> job, std::function<void(bool)> done) {
    Pool::Get().Add([job = std::move(job), done = std::move(done)]() mutable {
        bool isGood = true;
        try {
            job();
        } catch (...) {
            EngineLog::Exception("background job " + EngineLog::NameOf(job.target_type()));
            isGood = false;
        }
        // Both functions are destroyed on the main thread, where their captures belong.
        Post([job = std::move(job), done = std::move(done), isGood] {
            if (done) Guarded(done, isGood);
        });
    });
}
