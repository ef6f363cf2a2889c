/*
 * Runs a real HTTP server on this machine and asks it in both ways: by WebRequest, which works
 * beside the frames, and by WebClient::Ask, which returns with the answer. The fixture starts the
 * server on a thread of its own, and tests reach its pages through Address. The answer to a
 * WebRequest is seen once its work has settled and RunFrame has passed it on, and Finish does both
 * in that order. Handlers run on the server's threads, so they share nothing but atomic flags with
 * the test.
 */
#include <gtest/gtest.h>
#include <httplib.h>

#include <atomic>
#include <chrono>
#include <thread>

#include "engine/base/Lockstep.h"
#include "engine/base/Text.h"
#include "engine/lua/Lua.h"
#include "engine/system/Device.h"
#include "engine/system/WebRequest.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

/// A web service that tells what it was asked.
class WebRequestTest : public testing::Test {
protected:
    // Adds all pages before the server listens, and returns when it is running, so that no test
    // asks too early.
    WebRequestTest() {
        // Holds its answer back until the test, or at the latest the destructor, sets isReleased_.
        service_.Get("/slow", [this](const httplib::Request&, httplib::Response& answer) {
            isAsked_ = true;
            while (!isReleased_) std::this_thread::yield();
            answer.set_content("late", "text/plain");
        });
        service_.Get("/bytes", [](const httplib::Request&, httplib::Response& answer) {
            // httplib cuts a requested range out of this by itself and then answers with status
            // 206.
            answer.set_content("0123456789", "application/octet-stream");
        });
        service_.Get("/cut", [](const httplib::Request&, httplib::Response& answer) {
            // Promises 100 bytes, sends 4 and gives up, whereupon httplib closes the connection.
            // The client has seen status 200 by then.
            answer.set_content_provider(100, "text/plain",
                                        [](std::size_t, std::size_t, httplib::DataSink& sink) {
                                            sink.write("half", 4);
                                            return false;
                                        });
        });
        service_.Get("/drip", [](const httplib::Request&, httplib::Response& answer) {
            // Sends a blank each tenth of a second and has no end of its own; it stops when a
            // write fails because the client has gone.
            answer.set_chunked_content_provider(
                "text/plain", [](std::size_t, httplib::DataSink& sink) {
                    std::this_thread::sleep_for(std::chrono::milliseconds(100));
                    return sink.write(" ", 1);
                });
        });
        service_.Get("/to-file", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_redirect("file:///etc/hostname");
        });
        service_.Get("/to-bytes", [](const httplib::Request&, httplib::Response& answer) {
            answer.set_redirect("/bytes");
        });
        // As a proxy, it is asked for whole addresses.
        service_.Get("http://.*", [](const httplib::Request& request, httplib::Response& answer) {
            // The first words tell an answer through the proxy from a direct one.
            answer.set_content("proxy for " + request.path, "text/plain");
        });
        service_.Post("/form", [](const httplib::Request& request, httplib::Response& answer) {
            // httplib takes a plain form apart into params; for other content the body is shown as
            // it came.
            std::string seen = request.params.empty() ? request.body : "";
            // params is sorted by name, so "empty" comes before "name" in whatever order they were
            // sent.
            for (const auto& [name, value] : request.params) seen += name + "=" + value + ";";
            for (const auto& [name, part] : request.files) {
                seen += name + ":" + part.filename + ":" + part.content_type + ":" + part.content;
            }
            answer.set_content(seen, "text/plain");
        });
        service_.set_keep_alive_max_count(1);  // else its end waits for ours
        // Takes a free port and knows it before the thread starts, so port_ is not written while
        // others read it.
        port_ = service_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { service_.listen_after_bind(); });
        while (!service_.is_running()) std::this_thread::yield();
    }
    ~WebRequestTest() override {
        // Comes first: a handler that still waits in /slow would keep the server's thread from
        // ending, and join would wait for it.
        isReleased_ = true;
        service_.stop();
        thread_.join();
        WebRequest::Stop();
        // The setting outlives the test, so it is put back for the next one.
        WebRequest::SetHeldBack(0);
    }

    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }
    // Brings a request to its end: SettleAll waits for the work, and RunFrame makes the result
    // visible. Use it for /slow only after isReleased_ is set or the request is cancelled, as the
    // page does not answer before.
    static WebAnswer Finish(const std::shared_ptr<WebRequest>& request) {
        Lockstep::SettleAll();
        WebRequest::RunFrame();
        EXPECT_TRUE(request->IsDone());
        return request->Answer();
    }

    std::atomic<bool> isAsked_ = false;
    std::atomic<bool> isReleased_ = false;

private:
    httplib::Server service_;
    int port_ = 0;
    std::thread thread_;
};

TEST_F(WebRequestTest, TheServiceSeesWhatWasSent) {
    WebCall range = WebCall::Get(Address("/bytes"));
    range.rangeFrom = 7;
    WebCall parts = WebCall::Post(Address("/form"), "", "");
    // A form of parts needs a content type that names the boundary between them, so no header of
    // the plain Post may stand beside it.
    parts.headers.clear();
    parts.parts = {{"log", "hello", "log.txt", "text/plain"}};

    // The name holds an ampersand, which would begin another field if it were sent as it is. The
    // range from 7 on leaves "789" of the ten bytes.
    const struct {
        const char* name;
        WebCall call;
        int status;
        std::string text;
    } cases[] = {
        {"a form", WebCall::PostForm(Address("/form"), {{"name", "Zoë & co"}, {"empty", ""}}), 200,
         "empty=;name=Zoë & co;"},
        {"a body", WebCall::Post(Address("/form"), "{\"a\": 1}", "application/json"), 200,
         "{\"a\": 1}"},
        {"a file in a form", parts, 200, "log:log.txt:text/plain:hello"},
        {"the rest of a file", range, 206, "789"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const WebAnswer answer = Finish(WebRequest::Start(c.call));
        EXPECT_EQ(answer.error, "");
        EXPECT_EQ(answer.status, c.status);
        EXPECT_EQ(answer.bytes, c.text);

        // The direct way must give the same answer as the one through the frames.
        const WebAnswer same = WebClient::Ask(c.call);
        EXPECT_EQ(same.status, c.status);
        EXPECT_EQ(same.bytes, c.text);
    }
}

TEST_F(WebRequestTest, FailuresSayWhatWentWrong) {
    // The status tells how far the request came: 0 where no answer began, 200 where the body broke
    // off, 302 where the redirect itself was refused. A missing file counts as 404, like a missing
    // page.
    const struct {
        const char* name;
        std::string address;
        WebFailure failure;
        int status;
    } cases[] = {
        {"nothing there", Address("/nothing"), WebFailure::Status, 404},
        {"nobody listens", "http://127.0.0.1:1/", WebFailure::Connect, 0},
        {"half an answer", Address("/cut"), WebFailure::Closed, 200},
        {"no address", "http://", WebFailure::Address, 0},
        {"another protocol", "gopher://127.0.0.1/", WebFailure::Address, 0},
        {"a server that points to a local file", Address("/to-file"), WebFailure::Address, 302},
        {"no such file", "file:///no/such/file", WebFailure::Status, 404},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const WebAnswer answer = Finish(WebRequest::Start(WebCall::Get(c.address)));
        EXPECT_EQ(answer.failure, c.failure);
        EXPECT_EQ(answer.status, c.status);
        EXPECT_NE(answer.error, "");
    }
}

TEST_F(WebRequestTest, PlainHttpIsRefusedWhereItMatters) {
    // With onlySecure, plain HTTP is left to this machine alone. The redirect is refused even
    // though it leads back here. The last three merely look local: two are names in a foreign
    // domain, and in the third the part before the @ is a user name and the host comes after it.
    // The failure is Address, not Connect: no connection is tried.
    const struct {
        std::string address;
        bool onlySecure;
        WebFailure failure;
    } cases[] = {{Address("/bytes"), true, WebFailure::None},
                 {Replaced(Address("/bytes"), "127.0.0.1", "localhost"), true, WebFailure::None},
                 {Address("/to-bytes"), false, WebFailure::None},
                 {Address("/to-bytes"), true, WebFailure::Address},
                 {"http://192.0.2.1/", true, WebFailure::Address},
                 {"http://127.0.0.1.example/", true, WebFailure::Address},
                 {"http://localhost.example/", true, WebFailure::Address},
                 {"http://127.0.0.1@192.0.2.1/", true, WebFailure::Address}};
    for (const auto& c : cases) {
        SCOPED_TRACE(c.address);
        WebCall call = WebCall::Get(c.address);
        call.onlySecure = c.onlySecure;
        EXPECT_EQ(Finish(WebRequest::Start(call)).failure, c.failure);
    }
}

TEST_F(WebRequestTest, ThisMachineNeedsNoProxy) {
    // The test's own server also plays the proxy.
    setenv("http_proxy", Address("").c_str(), 1);
    // Searches from the end, since the first colon belongs to "http:". The result is a colon with
    // the number of the port.
    const std::string port = Address("").substr(Address("").rfind(':'));
    // Gives the error where there is no answer, so that one search for "proxy" covers both.
    const auto ask = [](const std::string& address) {
        const WebAnswer answer = WebClient::Ask(WebCall::Get(address));
        return answer.error.empty() ? answer.bytes : answer.error;
    };
    // This machine is reached directly whether the list is empty, names another host or excepts
    // all hosts with a star.
    for (const char* excepted : {"", "other.invalid", "*"}) {
        SCOPED_TRACE(excepted);
        setenv("no_proxy", excepted, 1);
        EXPECT_EQ(ask(Address("/bytes")), "0123456789");
        EXPECT_EQ(ask("http://localhost" + port + "/bytes"), "0123456789");
        // Nobody listens there.
        EXPECT_EQ(ask("http://[::1]:1/").find("proxy"), std::string::npos);
    }
    setenv("no_proxy", "other.invalid", 1);
    // Names under .invalid do not resolve, so this answer can only come through the proxy.
    EXPECT_EQ(ask("http://game.invalid/a"), "proxy for http://game.invalid/a");
    EXPECT_EQ(ask("http://other.invalid/a").find("proxy"), std::string::npos);
    setenv("no_proxy", "", 1);
    setenv("NO_PROXY", "other.invalid", 1);
    // The list in capitals counts although the one in small letters is set, but empty.
    EXPECT_EQ(ask("http://other.invalid/a").find("proxy"), std::string::npos);
    unsetenv("NO_PROXY");
    unsetenv("no_proxy");
    EXPECT_EQ(ask("http://game.invalid/a"), "proxy for http://game.invalid/a");
}

TEST_F(WebRequestTest, AnswersAreLimitedInSizeAndTime) {
    // Ten bytes fit into maxBytes = 10 but not into 9. The page /drip does send something each 0.1
    // seconds, but such a trickle still counts as silence and ends after silenceSeconds;
    // totalSeconds ends an answer however fast it flows.
    const struct {
        const char* name;
        WebCall call;
        WebFailure failure;
    } cases[] = {
        {"just fits", {.address = Address("/bytes"), .maxBytes = 10}, WebFailure::None},
        {"too large", {.address = Address("/bytes"), .maxBytes = 9}, WebFailure::Receive},
        {"too slow", {.address = Address("/drip"), .silenceSeconds = 1}, WebFailure::Timeout},
        {"too long", {.address = Address("/drip"), .totalSeconds = 0.3f}, WebFailure::Timeout},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        EXPECT_EQ(Finish(WebRequest::Start(c.call)).failure, c.failure);
    }
    const auto stream = [](std::string_view, std::uint64_t) { return true; };
    // Takes the case that was too large: ten bytes pass a limit of 9 when the caller receives them
    // piece by piece.
    EXPECT_EQ(WebClient::Ask(cases[1].call, stream).error, "") << "nothing is kept in memory";
}

TEST_F(WebRequestTest, AnAnswerThatCameWhileTheClientStoodStillCounts) {
    WebCall call = WebCall::Get(Address("/slow"));
    // Both limits are shorter than the pause of 1.2 seconds below.
    call.silenceSeconds = call.totalSeconds = 1;
    const auto request = WebRequest::Start(call);
    while (!isAsked_) WebRequest::RunFrame();
    isReleased_ = true;
    // The answer arrives while no frame runs. If the limits were held against the clock before the
    // waiting bytes are read, this would end as a timeout.
    std::this_thread::sleep_for(std::chrono::milliseconds(1200));  // as in the background
    while (!request->IsDone()) WebRequest::RunFrame();
    EXPECT_EQ(request->Answer().bytes, "late");
}

TEST_F(WebRequestTest, OwnFilesAreAnsweredLikeAService) {
    const TemporaryFolder folder;
    folder.Write("data/notes.txt", "0123456789");
    folder.Write("private.txt", "the player's");
    // From here on, file addresses reach into "data"; private.txt lies beside it.
    Device::SetPaths(folder / "data", folder / "package");
    // The file exists but is outside: named directly, by a way that climbs out of "data", and as
    // an entry of an archive that is not the package. All three are answered as if there were
    // nothing.
    for (const std::string& other :
         {"file://" + (folder / "private.txt"), "file://" + (folder / "data/../private.txt"),
          "jar:file://" + folder.Path() + "!/assets/private.txt"}) {
        EXPECT_EQ(Finish(WebRequest::Start(WebCall::Get(other))).status, 404) << other;
        EXPECT_EQ(WebClient::Ask(WebCall::Get(other)).bytes, "") << other;
    }
    WebCall call = WebCall::Get("file://" + (folder / "data/notes.txt"));
    EXPECT_EQ(Finish(WebRequest::Start(call)).bytes, "0123456789");
    call.rangeFrom = 7;
    EXPECT_EQ(WebClient::Ask(call).bytes, "789");
}

TEST_F(WebRequestTest, ADelayedAnswerDoesNotStopTheFrames) {
    // Lets SettleAll return with one request still open. Otherwise the first Finish would wait for
    // /slow, which is released only after it.
    WebRequest::SetHeldBack(1);
    const auto slow = WebRequest::Start(WebCall::Get(Address("/slow")));
    const auto quick = WebRequest::Start(WebCall::Get(Address("/bytes")));
    Finish(quick);
    EXPECT_FALSE(slow->IsDone());

    // Released before the last Finish, which now has to wait for this request too.
    isReleased_ = true;
    WebRequest::SetHeldBack(0);
    EXPECT_EQ(Finish(slow).bytes, "late");
}

TEST_F(WebRequestTest, ACancelledRequestIsDoneWithTheNextFrame) {
    const auto request = WebRequest::Start(WebCall::Get(Address("/slow")));
    request->Cancel();
    // Cancel does not change what the current frame sees; the request is done after the next
    // RunFrame. As isReleased_ stays false, it is the cancel that ends it.
    EXPECT_FALSE(request->IsDone());
    EXPECT_EQ(Finish(request).failure, WebFailure::Cancelled);

    // A receiver that returns false ends the request, which counts as cancelled and not as a
    // failure of the connection.
    const WebAnswer answer = WebClient::Ask(WebCall::Get(Address("/bytes")),
                                            [](std::string_view, std::uint64_t) { return false; });
    EXPECT_EQ(answer.failure, WebFailure::Cancelled);
}

TEST_F(WebRequestTest, ScriptsSendFormsAndReadTheAnswer) {
    Lua scripts;
    scripts.ExposeClasses("Core");
    // The request is kept in a global variable, since a later Run reads it.
    scripts.Run(
        "ask = function(address) request = Core.WebRequest.PostForm(address, "
        "{level = 7, name = 'Ann'}) end",
        "test");
    scripts.Run("ask('" + Address("/form") + "')", "test");
    // The same steps as in Finish, which needs a WebRequest in C++ while this one is held by the
    // script.
    Lockstep::SettleAll();
    WebRequest::RunFrame();
    // If the request were not done, this would be false instead of a text. The error is joined
    // last and must add nothing.
    const ValueList results = scripts.Run(
        "return request.isDone and request.status .. request.text .. request.error", "test");
    EXPECT_EQ(results.at(0).Text(), "200level=7;name=Ann;");
}

}  // namespace
}  // namespace engine
