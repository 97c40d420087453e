/*
 * Runs HTTP transfers on a worker thread through libcurl's multi interface. Add queues a transfer
 * under the lock and wakes the worker, which takes over the queue, prepares the handles, drives
 * them together and reports each finished one through its completion. The curl handles are set up,
 * used and removed on the worker; _added, _multi and _isEnding are shared between the threads and
 * guarded by _lock. Completions run without that lock, so they may call Add.
 */
#include "engine/network/HttpThread.h"

#include <curl/curl.h>

class HttpThread::Transfer {
public:
    Transfer(HttpRequest request, Http::Completion onComplete)
        : _request(std::move(request)), _onComplete(std::move(onComplete)) {}
    // The handle goes first, because it still points at the header list, the error buffer and this
    // object. Both calls accept null, which covers a transfer dropped before Prepare.
    ~Transfer() {
        curl_easy_cleanup(_handle);
        curl_slist_free_all(_headers);
    }

    CURL* Prepare() {
        _handle = curl_easy_init();
        Set(CURLOPT_URL, _request.address.c_str());
        Set(CURLOPT_NOPROXY, "localhost,127.0.0.0/8,::1");
        // Without it libcurl may use signals to time out name lookups, which does not suit a
        // program with several threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_QUICK_EXIT, 1L);  // a dropped transfer does not wait for its name lookup
        Set(CURLOPT_CONNECTTIMEOUT_MS, long(_request.connectTimeout * 1000));
        Set(CURLOPT_TIMEOUT_MS, long(_request.timeout * 1000));
        Set(CURLOPT_WRITEFUNCTION, &Transfer::Receive);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_ERRORBUFFER, _error);
        if (const char* const trusted = std::getenv("SSL_CERT_FILE")) Set(CURLOPT_CAINFO, trusted);  // as OpenSSL does

        if (_request.method == HttpRequest::Method::Post) {
            // Read by a callback that can't start over. Given the bytes, libcurl would silently send them again when a
            // reused connection ends before the answer, and the server would run the commands twice.
            Set(CURLOPT_POST, 1L);
            Set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(_request.body.size()));
            Set(CURLOPT_READFUNCTION, &Transfer::Provide);
            Set(CURLOPT_READDATA, this);
            AddHeader("Expect:");  // saves the round trip before a large body
        } else if (_request.method == HttpRequest::Method::Head) {
            Set(CURLOPT_NOBODY, 1L);
            Set(CURLOPT_FRESH_CONNECT, 1L);
            Set(CURLOPT_FORBID_REUSE, 1L);
            AddHeader("Cache-Control: no-cache");
        }
        for (const auto& [name, value] : _request.headers) AddHeader(name + ": " + value);
        // libcurl keeps the pointer and does not copy the list, so the list has to outlive the
        // transfer.
        Set(CURLOPT_HTTPHEADER, _headers);
        return _handle;
    }

    void Finish(CURLcode result) { _onComplete(ResponseFor(result)); }

private:
    template <class T> void Set(CURLoption option, T value) { curl_easy_setopt(_handle, option, value); }
    void AddHeader(const std::string& line) { _headers = curl_slist_append(_headers, line.c_str()); }

    // Hands out the next piece of the body. At its end copy yields 0, which tells libcurl that the
    // upload is complete.
    static size_t Provide(char* buffer, size_t, size_t size, void* self) {
        Transfer& transfer = *static_cast<Transfer*>(self);
        const size_t count = transfer._request.body.copy(buffer, size, transfer._sentBytes);
        transfer._sentBytes += count;
        return count;
    }

    static size_t Receive(char* bytes, size_t, size_t count, void* self) {
        Transfer& transfer = *static_cast<Transfer*>(self);
        // Returning less than count makes libcurl end the transfer with CURLE_WRITE_ERROR, which
        // ResponseFor turns into TooLargeError. A body of exactly the limit still passes.
        if (transfer._body.size() + count > transfer._request.maxResponseBytes) return 0;
        transfer._body.append(bytes, count);
        return count;
    }

    HttpResponse ResponseFor(CURLcode result) {
        if (result == CURLE_OK) {
            long status = 0;
            curl_easy_getinfo(_handle, CURLINFO_RESPONSE_CODE, &status);
            return {.status = int(status), .body = std::move(_body)};
        }
        if (result == CURLE_WRITE_ERROR) return HttpResponse::Failure(TooLargeError);
        const std::string error = _error[0] ? _error : curl_easy_strerror(result);
        if (result != CURLE_OPERATION_TIMEDOUT) return HttpResponse::Failure(error);
        // Tells the two time-outs apart: if no request bytes were sent, the connection was never
        // ready.
        long sentBytes = 0;
        curl_easy_getinfo(_handle, CURLINFO_REQUEST_SIZE, &sentBytes);
        return HttpResponse::Failure(
            error, sentBytes > 0 ? HttpResponse::State::TimedOut : HttpResponse::State::ConnectionTimedOut);
    }

    const HttpRequest _request;
    const Http::Completion _onComplete;
    CURL* _handle = nullptr;
    curl_slist* _headers = nullptr;
    size_t _sentBytes = 0;  // of the request's body
    std::string _body;
    char _error[CURL_ERROR_SIZE] = {};
};

// _thread is declared last, so the members that Run uses exist before it starts.
HttpThread::HttpThread() : _thread([this] { Run(); }) {}

HttpThread::~HttpThread() {
    {
        // The lock must be released before the join, as Run needs it to see _isEnding.
        const std::lock_guard lock(_lock);
        _isEnding = true;
        if (_multi) curl_multi_wakeup(_multi);
    }
    _thread.join();
}

void HttpThread::Add(HttpRequest request, Http::Completion onComplete) {
    const std::lock_guard lock(_lock);
    _added.push_back(std::make_unique<Transfer>(std::move(request), std::move(onComplete)));
    // A wake-up that comes between two polls is kept for the next one, so an addition does not
    // wait out the poll.
    if (_multi) curl_multi_wakeup(_multi);
}

void HttpThread::Run() {
    curl_global_init(CURL_GLOBAL_DEFAULT);  // takes milliseconds, which the main thread can't spare
    CURLM* const multi = curl_multi_init();
    std::unordered_map<CURL*, std::unique_ptr<Transfer>> running;
    while (true) {
        std::vector<std::unique_ptr<Transfer>> added;
        {
            const std::lock_guard lock(_lock);
            if (_isEnding) break;
            _multi = multi;
            added.swap(_added);
        }
        for (std::unique_ptr<Transfer>& transfer : added) {
            CURL* const handle = transfer->Prepare();
            running[handle] = std::move(transfer);
            curl_multi_add_handle(multi, handle);
        }

        int count = 0;
        curl_multi_perform(multi, &count);
        while (const CURLMsg* const message = curl_multi_info_read(multi, &count)) {
            // Extracting keeps the transfer alive until the end of this pass: its handle has to
            // leave the multi handle before the destructor frees it.
            const auto finished = running.extract(message->easy_handle);
            finished.mapped()->Finish(message->data.result);
            curl_multi_remove_handle(multi, finished.key());
        }
        constexpr int LongestWaitMs = 60'000;  // libcurl wakes up earlier for its own time-outs
        curl_multi_poll(multi, nullptr, 0, LongestWaitMs, nullptr);
    }
    for (const auto& [handle, transfer] : running) curl_multi_remove_handle(multi, handle);
    running.clear();
    curl_multi_cleanup(multi);
    curl_global_cleanup();
}
