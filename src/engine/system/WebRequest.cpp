/*
 * Carries out web calls through libcurl, for the main thread and for workers. A transfer wraps one
 * library handle: it sets the options, gathers the answer in callbacks and keeps its own time
 * limits. Requests of the main thread share one multi handle; each frame moves them on, and then
 * shows the finished answers together. Workers drive a multi handle of their own, except on a step
 * thread, where their calls join the main thread's list. Addresses of files are answered from the
 * disk. A handle must leave its multi handle before its transfer is destroyed.
 */
#include "engine/system/WebRequest.h"

#include <arpa/inet.h>
#include <curl/curl.h>
#include <strings.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <mutex>
#include <thread>

#include "engine/base/Lockstep.h"
#include "engine/base/StepThread.h"
#include "engine/base/Value.h"
#include "engine/system/Address.h"
#include "engine/system/FileAccess.h"

namespace engine {

namespace {

// ---- one transfer, on a worker or in steps ----

using Clock = std::chrono::steady_clock;

// A transfer that stays below this average counts as silent.
constexpr float kMinBytesPerSecond = 256;
// The most that one gap between two looks can add to the clocks: three minutes of standstill count
// as 0.25 seconds.
constexpr float kLongestStep = 0.25f;  // seconds

// One overload per library type, so that a single deleter serves each kind of owned pointer.
struct FreeHandle {
    void operator()(CURL* handle) const { curl_easy_cleanup(handle); }
    void operator()(curl_slist* list) const { curl_slist_free_all(list); }
    void operator()(curl_mime* mime) const { curl_mime_free(mime); }
};
template <class T>
using Owned = std::unique_ptr<T, FreeHandle>;

// Sorts by how the transfer went, not by what the server said: a 404 that arrives in full is
// `CURLE_OK` here, and `Finish` looks at the status itself.
WebFailure FailureOf(CURLcode code) {
    switch (code) {
        case CURLE_OK:
            return WebFailure::None;
        case CURLE_URL_MALFORMAT:
        case CURLE_UNSUPPORTED_PROTOCOL:
            return WebFailure::Address;
        case CURLE_COULDNT_RESOLVE_HOST:
        case CURLE_COULDNT_RESOLVE_PROXY:
            return WebFailure::Name;
        case CURLE_COULDNT_CONNECT:
            return WebFailure::Connect;
        case CURLE_SEND_ERROR:
            return WebFailure::Send;
        case CURLE_GOT_NOTHING:
        case CURLE_PARTIAL_FILE:
            return WebFailure::Closed;
        case CURLE_OPERATION_TIMEDOUT:
            return WebFailure::Timeout;
        case CURLE_SSL_CONNECT_ERROR:
        case CURLE_PEER_FAILED_VERIFICATION:
        case CURLE_SSL_CERTPROBLEM:
        case CURLE_SSL_CACERT_BADFILE:
            return WebFailure::Secure;
        // Comes up when `TakeBody` refuses a block. That is also the case for an answer that is
        // too large, which `Finish` tells apart.
        case CURLE_WRITE_ERROR:
        case CURLE_ABORTED_BY_CALLBACK:
            return WebFailure::Cancelled;
        default:
            return WebFailure::Receive;
    }
}

/// Whether an address leads by http or https to this machine, without asking for a name.
bool IsLoopback(const std::string& address) {
    // The library's own parser finds the host, so a matching name elsewhere in the address does
    // not count. With flags of 0 it guesses no scheme, and an address without one gives false.
    const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> url(curl_url(), &curl_url_cleanup);
    char* text = nullptr;
    if (curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0) != CURLUE_OK ||
        curl_url_get(url.get(), CURLUPART_HOST, &text, 0) != CURLUE_OK) {
        return false;
    }
    const std::unique_ptr<char, decltype(&curl_free)> host(text, &curl_free);
    // Any IPv4 address whose first byte is 127 counts: 0x7F000001 >> 24 is 127.
    in_addr number{};
    // The library takes "localhost" for this machine whatever the name servers say.
    return std::string_view(text) == "[::1]" || strcasecmp(text, "localhost") == 0 ||
           (inet_pton(AF_INET, text, &number) == 1 && ntohl(number.s_addr) >> 24 == 127);
}

/// The hosts that are reached without a proxy: this machine, and those that the environment names.
std::string DirectHosts() {
    std::string hosts;
    // The lower-case name is read last and so wins when both are set.
    for (const char* name : {"NO_PROXY", "no_proxy"}) {  // an empty one says nothing
        const char* given = std::getenv(name);
        if (given != nullptr && *given != '\0') hosts = given;
    }
    return hosts == "*" ? hosts : hosts + ",localhost,127.0.0.0/8,::1";
}

/// A call on its way through the library, and the answer as it comes in.
class Transfer {
public:
    Transfer(const WebCall& call, WebClient::Receive receive)
        : call_(call), receive_(std::move(receive)) {
        static std::once_flag once;
        // The library's global set-up must come before the first easy handle, and transfers can
        // begin on several threads at once.
        std::call_once(once, [] { curl_global_init(CURL_GLOBAL_DEFAULT); });
        handle_.reset(curl_easy_init());
        Set(CURLOPT_URL, call_.address.c_str());
        const bool isSecure = strncasecmp(call_.address.c_str(), "https:", 6) == 0;
        // With `onlySecure`, plain http is still allowed for a first address on this machine.
        Set(CURLOPT_PROTOCOLS_STR,
            call_.onlySecure && !IsLoopback(call_.address) ? "https" : "http,https");
        // Stricter than the line above: a call that begins with https, or must be secure, is not
        // led on to http, not even on this machine.
        Set(CURLOPT_REDIR_PROTOCOLS_STR, call_.onlySecure || isSecure ? "https" : "http,https");
        Set(CURLOPT_NOPROXY, DirectHosts().c_str());
        Set(CURLOPT_FOLLOWLOCATION, 1L);
        Set(CURLOPT_MAXREDIRS, 5L);
        // Keeps the library from using signals for its timeouts, which does not go with several
        // threads.
        Set(CURLOPT_NOSIGNAL, 1L);
        Set(CURLOPT_PRIVATE, this);
        // One day, in place of the library's own limit of some minutes, which would go on counting
        // while a phone has the client stopped.
        Set(CURLOPT_CONNECTTIMEOUT, 24 * 60 * 60L);  // `IsOverdue` counts
        Set(CURLOPT_QUICK_EXIT, 1L);                 // or its end waits for the name servers
        Set(CURLOPT_WRITEFUNCTION, &Transfer::TakeBody);
        Set(CURLOPT_WRITEDATA, this);
        Set(CURLOPT_HEADERFUNCTION, &Transfer::TakeHeader);
        Set(CURLOPT_HEADERDATA, this);
        AddHeader("Expect:");  // no pause before a long body
        for (const auto& [name, value] : call_.headers) AddHeader(name + ": " + value);
        // The library keeps this pointer and copies nothing, so the list must live as long as the
        // transfer runs.
        Set(CURLOPT_HTTPHEADER, headers_.get());
        if (call_.rangeFrom) {
            // An open end: 500 becomes "500-", everything from byte 500 on.
            range_ = std::to_string(*call_.rangeFrom) + "-";
            Set(CURLOPT_RANGE, range_.c_str());
        }
        if (call_.method == "HEAD") {
            // Without this the library would wait for a body that the answer to a HEAD does not
            // have.
            Set(CURLOPT_NOBODY, 1L);
        } else if (!call_.parts.empty()) {
            // Parts take precedence over `body` and make the call a POST whatever `method` says,
            // unless it is HEAD.
            SetParts();
        } else if (call_.method == "POST") {
            Set(CURLOPT_POST, 1L);
            // The size is given because a body may contain zero bytes, at which the library would
            // otherwise stop. The bytes are not copied: the library reads them from `call_`.
            Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(call_.body.size()));
            Set(CURLOPT_POSTFIELDS, call_.body.data());
        }
    }

    CURL* Handle() const { return handle_.get(); }
    WebAnswer& Answer() { return answer_; }
    std::uint64_t Received() const { return received_; }
    /// The transfer pauses once so many more bytes have been handed over.
    void Allow(std::uint64_t bytes) {
        // At least 1, so that a limit of 0 cannot stall the transfer, and at most what fits: with
        // 1000 bytes received, UINT64_MAX ends exactly at UINT64_MAX and does not wrap. The limit
        // must be raised before the next line, which may call `TakeBody` at once with a block held
        // back.
        allowed_ = received_ + std::clamp<std::uint64_t>(bytes, 1, UINT64_MAX - received_);
        curl_easy_pause(handle_.get(), CURLPAUSE_CONT);
    }
    // Stays 0 while the length of the answer is unknown.
    float Progress() const {
        return total_ == 0
                   ? 0
                   : std::min(1.0f, static_cast<float>(received_) / static_cast<float>(total_));
    }

    /// Whether its time is up. To be asked after each look at what has arrived: a phone may stop
    /// the client for minutes, and such a gap between two looks counts as a short one.
    bool IsOverdue() {
        const Clock::time_point now = Clock::now();
        // The time of the last look moves on even when the next line returns, so a pause made by
        // the reader is not charged later.
        const std::chrono::duration<float> gap = now - std::exchange(lastLook_, now);
        if (received_ >= allowed_) return false;  // its reader holds it back
        const float step = std::min(gap.count(), kLongestStep);
        waitedSeconds_ += step;
        silentSeconds_ += step;
        const curl_off_t moved = Info(CURLINFO_SIZE_UPLOAD_T) + Info(CURLINFO_SIZE_DOWNLOAD_T);
        const auto recent = static_cast<float>(moved - moved_);
        // Bytes are counted since the transfer last kept up. 600 bytes after 2 silent seconds
        // reach 256 * 2 = 512 and restart the clock; 400 do not, and the silence goes on growing.
        // A negative count means that the library has begun to count anew.
        if (recent < 0 || recent >= kMinBytesPerSecond * silentSeconds_) {
            moved_ = moved;
            silentSeconds_ = 0;
        }
        // A limit of 0 or less means no limit.
        const auto isOver = [](float seconds, float limit) { return limit > 0 && seconds > limit; };
        // The library leaves this time at 0 until the connection is ready for the request, secure
        // handshake included. Until then `connectSeconds` applies, afterwards `silenceSeconds`;
        // `totalSeconds` applies throughout.
        const bool isConnected = Info(CURLINFO_PRETRANSFER_TIME_T) > 0;
        return isOver(waitedSeconds_, call_.totalSeconds) ||
               (isConnected ? isOver(silentSeconds_, call_.silenceSeconds)
                            : isOver(waitedSeconds_, call_.connectSeconds));
    }

    void Finish(CURLcode code) {
        long status = 0;
        curl_easy_getinfo(handle_.get(), CURLINFO_RESPONSE_CODE, &status);
        answer_.status = static_cast<int>(status);
        answer_.failure = FailureOf(code);
        // Asked first, because the library merely reports a write error here, which would read as
        // a cancelled call.
        if (IsTooLarge()) {
            answer_.failure = WebFailure::Receive;
            answer_.error =
                "the answer is larger than " + std::to_string(call_.maxBytes) + " bytes";
            answer_.bytes = std::string();
        } else if (code == CURLE_UNSUPPORTED_PROTOCOL) {
            answer_.error =
                "the address, or one that it leads on to, has a protocol that is not permitted";
        } else if (code != CURLE_OK) {
            answer_.error = curl_easy_strerror(code);
        } else if (status >= 400) {
            answer_.failure = WebFailure::Status;
            answer_.error = "the server answers " + std::to_string(status);
        }
    }

private:
    template <class T>
    void Set(CURLoption option, T value) {
        // The library takes a variadic argument and reads it by the option's type: numbers must
        // come in as long or `curl_off_t`, or it would misread them.
        curl_easy_setopt(handle_.get(), option, value);
    }

    curl_off_t Info(CURLINFO what) const {
        curl_off_t value = 0;
        curl_easy_getinfo(handle_.get(), what, &value);
        return value;
    }

    // Holds for answers kept in memory; a receiver may take any amount. Exactly `maxBytes` is
    // still allowed.
    bool IsTooLarge() const { return !receive_ && received_ > call_.maxBytes; }

    void AddHeader(const std::string& line) {
        // `release` comes first because append returns the head of the same list, which `reset`
        // would otherwise free.
        headers_.reset(curl_slist_append(headers_.release(), line.c_str()));
    }

    void SetParts() {
        parts_.reset(curl_mime_init(handle_.get()));
        for (const WebCall::Part& each : call_.parts) {
            curl_mimepart* part = curl_mime_addpart(parts_.get());
            curl_mime_name(part, each.name.c_str());
            curl_mime_data(part, each.content.data(), each.content.size());
            if (each.fileName) curl_mime_filename(part, each.fileName->c_str());
            if (!each.contentType.empty()) curl_mime_type(part, each.contentType.c_str());
        }
        Set(CURLOPT_MIMEPOST, parts_.get());
    }

    // Called for each header line. The unnamed argument is the size of an item, which is 1, so
    // `size` counts bytes.
    static std::size_t TakeHeader(char* data, std::size_t, std::size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        std::string_view line(data, size);
        while (!line.empty() && (line.back() == '\n' || line.back() == '\r')) line.remove_suffix(1);
        const std::size_t colon = line.find(':');
        if (line.starts_with("HTTP/")) {
            // A redirect brings several answers in a row, each with its own status line: after a
            // 302 and a 200, those of the 200 remain.
            transfer.answer_.headers.clear();  // only those of the last answer count
        } else if (colon != std::string_view::npos) {
            std::string_view value = line.substr(colon + 1);
            // For a value of nothing but blanks the search gives npos; the minimum turns that into
            // the whole length and leaves an empty value.
            value.remove_prefix(std::min(value.find_first_not_of(" \t"), value.size()));
            transfer.answer_.headers.emplace_back(line.substr(0, colon), value);
        }
        return size;
    }

    static std::size_t TakeBody(char* data, std::size_t, std::size_t size, void* self) {
        auto& transfer = *static_cast<Transfer*>(self);
        // The library keeps this block and brings it again after `Allow`. As the check comes
        // before the block is counted, the last one taken may go past the limit.
        if (transfer.received_ >= transfer.allowed_) return CURL_WRITEFUNC_PAUSE;
        // The first block is the earliest moment at which the length of this body is surely known;
        // 0 stands for an unknown one.
        if (transfer.received_ == 0) {
            const curl_off_t length = transfer.Info(CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
            transfer.total_ = length > 0 ? static_cast<std::uint64_t>(length) : 0;
        }
        transfer.received_ += size;
        if (transfer.receive_) {
            // Any result other than `size` makes the library end the transfer with a write error.
            return transfer.receive_({data, size}, transfer.total_) ? size : 0;
        }
        if (transfer.IsTooLarge()) return 0;
        transfer.answer_.bytes.append(data, size);
        return size;
    }

    // A copy of its own, as the library holds a pointer to the body until the transfer ends.
    const WebCall call_;
    WebClient::Receive receive_;
    std::string range_;
    WebAnswer answer_;
    std::uint64_t received_ = 0;
    std::uint64_t total_ = 0;
    // Without a call of `Allow` there is no limit and no pause, as for requests of the main
    // thread.
    std::uint64_t allowed_ = UINT64_MAX;
    Clock::time_point lastLook_ = Clock::now();
    float waitedSeconds_ = 0;
    float silentSeconds_ = 0;  // below the least speed
    curl_off_t moved_ = 0;     // bytes in both directions before these
    Owned<CURL> handle_;
    Owned<curl_slist> headers_;
    Owned<curl_mime> parts_;
};

/// Gives all bytes of an answer in one piece.
void HandOver(WebAnswer& answer, std::uint64_t total, const WebClient::Receive& receive) {
    // Empties the answer, so that it looks as if the bytes had been streamed. An empty body does
    // not reach the receiver at all.
    const std::string bytes = std::exchange(answer.bytes, {});
    if (bytes.empty() || receive(bytes, total)) return;
    answer.failure = WebFailure::Cancelled;
    answer.error = "cancelled";
}

/// Answers a call for a file as a server would.
WebAnswer AnswerFromFile(const WebCall& call, const std::string& path,
                         const WebClient::Receive& receive) {
    WebAnswer answer;
    std::error_code error;
    const std::uintmax_t size = std::filesystem::file_size(path, error);
    std::ifstream file(path, std::ios::binary);
    const std::uint64_t from = call.rangeFrom.value_or(0);
    // A file that may not be read looks the same as one that is missing. A range that starts
    // exactly at the end is fine and gives no bytes.
    if (error || !file || from > size || !FileAccess::IsAllowed(path)) {
        answer.status = 404;
        answer.failure = WebFailure::Status;
        answer.error = "there is no file " + path;
        return answer;
    }
    // From byte 400 of a file of 1000 bytes: status 206 and a Content-Length of 600.
    answer.status = call.rangeFrom ? 206 : 200;
    answer.headers.emplace_back("Content-Length", std::to_string(size - from));
    if (call.method == "HEAD") return answer;
    answer.bytes.resize(size - from);
    file.seekg(static_cast<std::streamoff>(from));
    file.read(answer.bytes.data(), static_cast<std::streamsize>(answer.bytes.size()));
    // The file may have become shorter since its size was taken, so only what was really read is
    // kept.
    answer.bytes.resize(static_cast<std::size_t>(file.gcount()));
    if (receive) HandOver(answer, size - from, receive);
    return answer;
}

// ---- requests of the main thread ----

class OpenRequest;

struct Requests final : Lockstep {
    // Shares ownership, so that a request goes on even when its caller lets go of it.
    std::vector<std::shared_ptr<OpenRequest>> open;  // in the order of their starts
    CURLM* multi = curl_multi_init();
    // So many waiting requests do not count as under way.
    int heldBack = 0;

    void Perform();
    bool Settle() override;
    int Waiting() const;
};

Requests& All() {
    // Not freed, since the destructor of a request uses it and may run late in the program's end.
    static Requests& all = *new Requests;
    return all;
}

class OpenRequest final : public WebRequest {
public:
    /// With `receive`, the address is never one of a file.
    explicit OpenRequest(WebCall call, WebClient::Receive receive = nullptr)
        : call_(std::move(call)), file_(receive ? std::nullopt : FileOfAddress(call_.address)) {
        // A file needs no transfer; it is read in `Deliver`.
        if (file_) return;
        transfer_ = std::make_unique<Transfer>(call_, std::move(receive));
        curl_multi_add_handle(All().multi, transfer_->Handle());
    }
    ~OpenRequest() override { Leave(); }

    bool IsDone() const override { return done_; }
    float Progress() const override { return done_ ? 1 : transfer_ ? transfer_->Progress() : 0; }
    const WebAnswer& Answer() const override { return answer_; }

    void Cancel() override {
        if (done_ || finished_) return;
        Leave();
        // Otherwise `Deliver` would read the file in spite of the cancelling. The outcome shows
        // with the next delivery, not at once.
        file_.reset();
        result_.failure = WebFailure::Cancelled;
        result_.error = "cancelled";
        finished_ = true;
    }

    void Finish(CURLcode code) {
        transfer_->Finish(code);
        // The answer is moved out first, because `Leave` destroys the transfer that holds it.
        result_ = std::move(transfer_->Answer());
        Leave();
        finished_ = true;
    }

    /// Gives it up when its time is over.
    void Watch() {
        if (transfer_ && transfer_->IsOverdue()) Finish(CURLE_OPERATION_TIMEDOUT);
    }

    bool IsFinished() const { return finished_ || file_; }
    bool Owns(const CURL* handle) const { return transfer_ && transfer_->Handle() == handle; }

    /// From here on everybody sees the answer.
    void Deliver() {
        answer_ = file_ ? AnswerFromFile(call_, *file_, nullptr) : std::move(result_);
        done_ = true;
    }

private:
    void Leave() {
        // May be called again, as after `Finish` and then from the destructor.
        if (!transfer_) return;
        curl_multi_remove_handle(All().multi, transfer_->Handle());
        transfer_.reset();
    }

    const WebCall call_;
    std::optional<std::string> file_;
    std::unique_ptr<Transfer> transfer_;
    // The outcome waits here, with `finished_` set, until `Deliver` moves it to `answer_` and sets
    // `done_`. Between the two, callers still see an open request.
    WebAnswer result_;
    WebAnswer answer_;
    bool finished_ = false;
    bool done_ = false;
};

void Requests::Perform() {
    int running = 0;
    curl_multi_perform(multi, &running);
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(multi, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        // Read before `Finish`, which takes the handle out of the multi handle and so makes the
        // message invalid.
        const CURLcode code = message->data.result;
        const auto request = std::find_if(open.begin(), open.end(), [&](const auto& each) {
            return each->Owns(message->easy_handle);
        });
        if (request != open.end()) (*request)->Finish(code);
    }
    // After the transfers have moved, so that bytes that have just arrived count before a time
    // limit does.
    for (const auto& request : open) request->Watch();
}

int Requests::Waiting() const {
    return static_cast<int>(std::count_if(open.begin(), open.end(),
                                          [](const auto& each) { return !each->IsFinished(); }));
}

bool Requests::Settle() {
    // True when no more requests wait than are held back. Otherwise it waits up to a millisecond
    // for the network, moves all transfers on and gives false, to be asked again.
    if (!WebRequest::IsUnderWay()) return true;
    // Not long: the server may be about to tell that it holds the answer back.
    curl_multi_poll(multi, nullptr, 0, 1, nullptr);
    Perform();
    return false;
}

/// Lets the main thread bring the answer while this worker pauses.
WebAnswer AskBetweenSteps(WebCall call, const WebClient::Receive& receive) {
    if (receive) call.maxBytes = UINT64_MAX;  // as on the real clock, where nothing is kept
    const auto request = std::make_shared<OpenRequest>(std::move(call));
    // The list has no lock: this relies on the worker and the main thread taking turns.
    All().open.push_back(request);
    while (!request->IsFinished()) StepThread::Pause();
    // The frame may have delivered it already, and has then also taken it off the list; the erase
    // below finds nothing in that case.
    if (!request->IsDone()) request->Deliver();
    std::erase(All().open, request);
    WebAnswer answer = request->Answer();
    // Without a usable length the receiver gets a total of 0, as in a real transfer of unknown
    // length.
    const auto length = ParseLong(answer.Header("Content-Length").value_or(""));
    if (receive) HandOver(answer, static_cast<std::uint64_t>(length.value_or(0)), receive);
    return answer;
}

}  // namespace

WebCall WebCall::Get(std::string address) {
    WebCall call;
    call.address = std::move(address);
    return call;
}

WebCall WebCall::Post(std::string address, std::string body, std::string contentType) {
    WebCall call;
    call.address = std::move(address);
    call.method = "POST";
    call.body = std::move(body);
    call.headers.emplace_back("Content-Type", std::move(contentType));
    return call;
}

WebCall WebCall::PostForm(std::string address,
                          const std::vector<std::pair<std::string, std::string>>& fields) {
    const auto escaped = [](const std::string& text) {
        const std::unique_ptr<char, decltype(&curl_free)> result(
            curl_easy_escape(nullptr, text.data(), static_cast<int>(text.size())), &curl_free);
        return result ? std::string(result.get()) : std::string();
    };
    std::string body;
    for (const auto& [name, value] : fields) {
        if (!body.empty()) body += '&';
        // Escaping keeps the separators unambiguous: the field "a b" with the value "1&2" becomes
        // "a%20b=1%262".
        body += escaped(name) + "=" + escaped(value);
    }
    return Post(std::move(address), std::move(body), "application/x-www-form-urlencoded");
}

std::optional<std::string> WebAnswer::Header(std::string_view name) const {
    for (const auto& [each, value] : headers) {
        // Header names ignore case. The sizes are compared first, or a longer name with the same
        // beginning would match. Of several equal names the first counts.
        if (each.size() == name.size() && strncasecmp(each.data(), name.data(), name.size()) == 0) {
            return value;
        }
    }
    return std::nullopt;
}

std::shared_ptr<WebRequest> WebRequest::Start(WebCall call) {
    auto request = std::make_shared<OpenRequest>(std::move(call));
    // Even a file is not answered here but in `RunFrame`, so a new request is not done when this
    // returns.
    All().open.push_back(request);
    return request;
}

Wait WebRequest::Done() {
    // The condition holds a share of the request, which therefore lives as long as something waits
    // for it.
    return Wait::Until([request = shared_from_this()] { return request->IsDone(); });
}

void WebRequest::RunFrame() {
    Requests& all = All();
    if (all.open.empty()) return;
    all.Perform();
    for (const auto& request : all.open) {
        if (request->IsFinished()) request->Deliver();
    }
    // Apart from the loop above, as erasing there would upset its iteration.
    std::erase_if(all.open, [](const auto& request) { return request->IsDone(); });
}

void WebRequest::Stop() { All().open.clear(); }
// With two held back, a third waiting request makes this true.
bool WebRequest::IsUnderWay() { return All().Waiting() > All().heldBack; }
void WebRequest::SetHeldBack(int count) { All().heldBack = count; }

WebAnswer WebClient::Ask(const WebCall& call, const Receive& receive) {
    // Read at once on the calling thread, whichever that is.
    if (const auto file = FileOfAddress(call.address)) return AnswerFromFile(call, *file, receive);
    if (StepThread::IsCurrent()) return AskBetweenSteps(call, receive);
    WebStream stream;
    stream.Start(call, receive);
    for (;;) {
        if (std::optional<WebAnswer> answer = stream.Poll(UINT64_MAX)) return std::move(*answer);
        // `Poll` may return at once when nothing has arrived; the short sleep keeps this loop from
        // using up a core.
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}

// ---- streams of workers ----

struct WebStream::State {
    std::shared_ptr<OpenRequest> stepped;  // with the fixed clock
    CURLM* multi = nullptr;                // keeps the connection
    std::unique_ptr<Transfer> transfer;
    bool isNew = false;  // not polled yet
};

WebStream::WebStream() : state_(std::make_unique<State>()) {}

WebStream::~WebStream() {
    // The transfer must leave the multi handle before that is cleaned up.
    Cancel();
    curl_multi_cleanup(state_->multi);
}

void WebStream::Start(WebCall call, WebClient::Receive receive) {
    // A stream carries one call at a time; a new one ends the one before.
    Cancel();
    if (StepThread::IsCurrent()) {
        call.silenceSeconds = 1e6f;  // real time means nothing here
        state_->stepped = std::make_shared<OpenRequest>(std::move(call), std::move(receive));
        All().open.push_back(state_->stepped);
        return;
    }
    state_->transfer = std::make_unique<Transfer>(call, std::move(receive));
    state_->isNew = true;
    if (state_->multi == nullptr) state_->multi = curl_multi_init();
    curl_multi_add_handle(state_->multi, state_->transfer->Handle());
}

std::optional<WebAnswer> WebStream::Poll(std::uint64_t bytes) {
    std::optional<WebAnswer> answer;
    // The main thread moves this request on, so there is nothing to drive here, and `bytes` has no
    // effect.
    if (const auto& request = state_->stepped; request && request->IsFinished()) {
        if (!request->IsDone()) request->Deliver();
        answer = request->Answer();
    } else if (const auto& transfer = state_->transfer) {
        // Bounds the loop below, so that a fast and long answer does not keep the caller.
        const auto end = Clock::now() + std::chrono::milliseconds(20);
        const bool isNew = std::exchange(state_->isNew, false);
        const std::uint64_t before = transfer->Received();
        transfer->Allow(bytes);
        // `ready` starts at 1 so that the transfer moves on before the first wait; a wait that
        // finds no active socket ends the loop.
        for (int ready = 1; ready > 0 && Clock::now() < end;) {
            int count = 0;
            curl_multi_perform(state_->multi, &count);
            if (const CURLMsg* message = curl_multi_info_read(state_->multi, &count)) {
                transfer->Finish(message->data.result);
                answer = std::move(transfer->Answer());
                break;
            }
            // More is likely to come soon when the transfer is new or has just brought bytes.
            const bool isLively = isNew || transfer->Received() > before;
            // A lively transfer is given up to 5 milliseconds to bring more, a quiet one none, so
            // that polling it costs next to nothing.
            curl_multi_wait(state_->multi, nullptr, 0, isLively ? 5 : 0, &ready);
        }
    }
    // Asked after the loop, once everything that had arrived is counted.
    if (!answer && state_->transfer && state_->transfer->IsOverdue()) {
        state_->transfer->Finish(CURLE_OPERATION_TIMEDOUT);
        answer = std::move(state_->transfer->Answer());
    }
    // Destroys the transfer, from which the answer has been moved out by now. The multi handle
    // stays, and with it a connection that the next call may use.
    if (answer) Cancel();
    return answer;
}

void WebStream::Cancel() {
    if (state_->stepped) {
        state_->stepped->Cancel();
        // Off the shared list too, or the main thread would go on to deliver it.
        std::erase(All().open, std::exchange(state_->stepped, nullptr));
    }
    if (state_->transfer) curl_multi_remove_handle(state_->multi, state_->transfer->Handle());
    state_->transfer.reset();
}

}  // namespace engine
