#pragma once

#include <gtest/gtest.h>

#include <string>

#include "core/config/BuildSettings.h"
#include "core/frame/Main.h"
#include "engine/base/Lockstep.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "engine/system/WebRequest.h"
#include "net/web/HttpManager.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/Frame.h"
#include "tests/support/WebService.h"

namespace game {

/// A client on the first day of the clock, and its web service.
class WebServiceTest : public testing::Test, protected WebService {
protected:
    WebServiceTest() {
        folder_.Write("settings",
                      "sign_salt=test-salt\nvoice_key=the-key-of-the-voice-text\n"
                      "default_ams_url=" +
                          Address("/k9v-ams") + "\n");
        BuildSettings::Read(folder_ / "settings");
        engine::Device::SetPaths(folder_.Path(), folder_.Path());
        engine::Time::Start(1.0f / 64);
    }
    ~WebServiceTest() override {
        engine::WebRequest::Stop();
        engine::DestroyNow(&HttpManager::Instance());
        engine::DeletePending();
        BuildSettings::Read(BUILD_SETTINGS);
    }

    /// Until all that is asked by now is answered, and everybody has heard of it.
    static void Frames() {
        for (int i = 0; i < 2; ++i) {
            engine::Lockstep::SettleAll();
            engine::WebRequest::RunFrame();
            engine::RunFrames();
        }
    }

    TemporaryFolder folder_;
};

}  // namespace game
