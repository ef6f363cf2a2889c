#pragma once

#include <gtest/gtest.h>
#include <httplib.h>

#include <memory>
#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "core/config/BuildSettings.h"
#include "core/frame/Main.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/WebRequest.h"
#include "net/web/HttpManager.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/Frame.h"

namespace game {

/// A client on the first day of the clock, and a web service that notes what it is asked and
/// answers as it is told.
class WebServiceTest : public testing::Test {
protected:
    WebServiceTest() {
        service_.Post(".*", [this](const httplib::Request& request, httplib::Response& answer) {
            const std::lock_guard lock(lock_);
            asked_.push_back(request);
            answer.status = status;
            answer.set_content(reply, "text/plain");
        });
        service_.set_keep_alive_max_count(1);  // else its end waits for ours
        port_ = service_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { service_.listen_after_bind(); });
        while (!service_.is_running()) std::this_thread::yield();

        folder_.Write("settings",
                      "sign_salt=test-salt\nvoice_key=the-key-of-the-voice-text\n"
                      "default_ams_url=" +
                          Address("/k9v-ams") + "\n");
        BuildSettings::Read(folder_ / "settings");
        engine::Time::Start(1.0f / 64);
    }
    ~WebServiceTest() override {
        engine::WebRequest::Stop();
        engine::DestroyNow(&HttpManager::Instance());
        engine::FreeBuried();
        service_.stop();
        thread_.join();
        BuildSettings::Read(BUILD_SETTINGS);
    }

    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }

    /// Until all that is asked by now is answered, and everybody has heard of it.
    static void Frames() {
        for (int i = 0; i < 2; ++i) {
            engine::Lockstep::SettleAll();
            engine::WebRequest::RunFrame();
            engine::RunFrames();
        }
    }

    /// What the service was asked since the last time.
    std::vector<httplib::Request> Asked() {
        const std::lock_guard lock(lock_);
        return std::exchange(asked_, {});
    }

    // Only changed while nobody asks.
    int status = 200;
    std::string reply = "{}";

    TemporaryFolder folder_;

private:
    httplib::Server service_;
    int port_ = 0;
    std::thread thread_;
    std::mutex lock_;
    std::vector<httplib::Request> asked_;  // guarded by the lock
};

}  // namespace game
