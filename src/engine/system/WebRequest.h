#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/scene/Routine.h"

namespace engine {

/// What a request asks for and sends along. The address may be http, https, or one of the file
/// forms of Address.h, if `FileAccess` allows the file.
struct WebCall {
    struct Part {
        std::string name;
        std::string content;
        /// None for a plain value; a file's may be empty.
        std::optional<std::string> fileName = {};
        std::string contentType = {};
    };

    std::string address;
    std::string method = "GET";  // "GET", "POST" or "HEAD"
    std::vector<std::pair<std::string, std::string>> headers;
    std::string body;
    std::vector<Part> parts;                 // a multipart form in place of `body`
    std::optional<std::uint64_t> rangeFrom;  // asks for the bytes from there on
    /// Refuses plain http, except from this machine itself.
    bool onlySecure = false;

    float connectSeconds = 10;
    /// The transfer fails when it stays below 256 bytes a second for so long.
    float silenceSeconds = 30;
    /// For the whole transfer; 0 is no limit.
    float totalSeconds = 0;
    /// A longer answer fails, unless it is handed over in pieces instead of kept in memory.
    std::uint64_t maxBytes = 64 << 20;

    static WebCall Get(std::string address);
    static WebCall Post(std::string address, std::string body, std::string contentType);
    /// A url-encoded form.
    static WebCall PostForm(std::string address,
                            const std::vector<std::pair<std::string, std::string>>& fields);
};

/// Why a transfer failed, as far as anybody asks.
enum class WebFailure {
    None,
    Address,
    Name,
    Connect,
    Send,
    Receive,
    Closed,
    Timeout,
    Secure,
    Cancelled,
    Status  // answered, but with a status of 400 and above
};

struct WebAnswer {
    int status = 0;
    std::string error;  // empty on success
    WebFailure failure = WebFailure::None;
    std::string bytes;
    std::vector<std::pair<std::string, std::string>> headers;

    /// The first header of that name in any letter case, or nothing.
    std::optional<std::string> Header(std::string_view name) const;
};

/// A web request of the main thread. It goes on beside the frames; `IsDone` turns true at the start
/// of a frame, in the order in which the requests were started. A routine waits for one with
/// `co_await request->Done()`. Files are answered the same way.
class WebRequest : public std::enable_shared_from_this<WebRequest> {
public:
    static std::shared_ptr<WebRequest> Start(WebCall call);

    virtual ~WebRequest() = default;

    virtual bool IsDone() const = 0;
    /// From 0 to 1; 0 while the length is unknown.
    virtual float Progress() const = 0;
    /// Empty until the request is done.
    virtual const WebAnswer& Answer() const = 0;
    /// Done with the next frame, as a failure.
    virtual void Cancel() = 0;

    Wait Done();

    /// Takes in new answers. The frame calls it first.
    static void RunFrame();
    /// Drops all that are open. The engine calls it at the end.
    static void Stop();
    /// Whether an answer is on its way that nobody holds back.
    static bool IsUnderWay();
    /// So many requests get no answer for now, because the local server was told so. With the
    /// fixed clock the frame waits for all others.
    static void SetHeldBack(int count);
};

/// Asks and waits for the answer. Only for workers. With the fixed clock the frames go on while the
/// local server holds the answer back.
class WebClient {
public:
    /// Called with each piece as it arrives and the whole length, 0 while unknown; false cancels.
    using Receive = std::function<bool(std::string_view piece, std::uint64_t total)>;

    /// With `receive`, the answer's `bytes` stay empty.
    static WebAnswer Ask(const WebCall& call, const Receive& receive = nullptr);
};

/// Transfers of a worker that must not block, one after the other over a connection that is kept.
/// Only for http and https. With the fixed clock the main thread drives the transfer between two
/// steps, while the worker stands still, and no time-out of the call applies.
class WebStream {
public:
    WebStream();
    ~WebStream();

    /// Cancels the transfer before.
    void Start(WebCall call, WebClient::Receive receive);
    /// Hands over what has arrived, and stops soon after `bytes` or after some milliseconds.
    /// Returns the answer, once, when the transfer is over.
    std::optional<WebAnswer> Poll(std::uint64_t bytes);
    /// `receive` is not called any more.
    void Cancel();

private:
    struct State;
    std::unique_ptr<State> state_;
};

}  // namespace engine
