#pragma once

#include <httplib.h>

#include <functional>
#include <stdexcept>
#include <string>
#include <thread>

#include "localserver/web/Tampering.h"

namespace game::server {

/// Ends a web call with a status instead of an answer.
class WebError : public std::runtime_error {
public:
    WebError(int errorStatus, const std::string& text)
        : std::runtime_error(text), status(errorStatus) {}

    const int status;
};

/// The web service, which runs on threads of its own. What it answers is added from outside, one
/// concern after the other.
class WebServer {
public:
    /// Gives the answer's body. A BadBytes is a fault of the client's.
    using Call = std::function<std::string(const httplib::Request& request)>;

    explicit WebServer(Tampering& tampering);
    ~WebServer();

    /// The pattern is a regular expression for the whole path.
    void OnPost(const std::string& pattern, Call call);
    void OnGet(const std::string& pattern, Call call);

    void Start();
    std::string Address() const;

private:
    class Http : public httplib::Server {
    public:
        /// The library lets only five connections wait. On a busy machine the system drops further
        /// ones, and their clients try again only after seconds.
        void LetManyWait();
    };

    void Answer(const httplib::Request& request, httplib::Response& response, const Call& call);

    Tampering& tampering_;
    Http http_;
    int port_ = 0;
    std::thread thread_;
};

}  // namespace game::server
