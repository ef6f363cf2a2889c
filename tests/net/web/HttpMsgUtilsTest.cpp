#include <fmt/format.h>

#include <filesystem>
#include <map>
#include <nlohmann/json.hpp>

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "engine/system/Preferences.h"
#include "net/socket/Session.h"
#include "net/web/HttpMsgUtils.h"
#include "net/web/WebContext.h"
#include "tests/net/WebService.h"

namespace game {
namespace {

using Utils = HttpMsgUtils;

class HttpMsgUtilsTest : public WebServiceTest {
protected:
    HttpMsgUtilsTest() {
        WebContext::player.Set([this] {
            return WebPlayer{12, 5'000'000'000, "Zoë", 3, Address("/voice")};
        });
        WebContext::dataVersion.Set([this] { return dataVersion_; });
        WebContext::apkVersion.Set([](const std::string& key) { return key == "old_ver"; });
        WebContext::clientVersion.Set([] { return "1.2.3"; });
        WebContext::isTracking.Set([this] { return isTracking_; });
        WebContext::keepTrackingPoint.Set([this](std::int32_t type) { kept_.push_back(type); });
        WebContext::fullChannelId.Set([] { return "C7"; });
        WebContext::checkDomain.Set([this](const std::string& json) { domain_ = json; });
        WebContext::setCrashReportVersion.Set(
            [this](const std::string& version) { reporter_ = version; });
        WebContext::compressImage.Set(
            [](const std::string& image) { return image == "no picture" ? "" : "small " + image; });
        AppConst::SetdeviceUniqueId("device");
        Utils::log_url = Address("/log");
        Utils::sugestback_url = Address("/feedback");
        Session::mLoginSvrAid = 7;
        Session::mLoginCharInfo->pid = 77;
    }
    ~HttpMsgUtilsTest() override {
        AppConst::SetdeviceUniqueId({});
        Utils::log_url = Utils::sugestback_url = Utils::ver_info = {};
        Utils::AccountID = -1;
        Utils::PlayerID = -1;
        Session::isOpen = false;
        Session::mLoginSvrAid = 0;
        *Session::mLoginCharInfo = {};
    }

    httplib::Request AskedOnce() {
        Frames();
        const auto asked = Asked();
        EXPECT_EQ(asked.size(), 1);
        return asked.empty() ? httplib::Request() : asked.front();
    }
    /// The record that reached the log collector, without its names.
    std::string Record() {
        const std::string info = AskedOnce().get_param_value("info");
        const auto records = nlohmann::ordered_json::parse(info, nullptr, false);
        if (!records.is_array() || records.size() != 1) return info;
        std::string values;
        for (const auto& [name, value] : records[0].items()) {
            values += value.get<std::string>() + "|";
        }
        return values;
    }

    std::int32_t dataVersion_ = 120;
    bool isTracking_ = true;
    std::vector<std::int32_t> kept_;
    std::string domain_;
    std::string reporter_;
};

TEST_F(HttpMsgUtilsTest, CallsArriveAsTheServiceExpectsThem) {
    engine::Preferences::SetInt("login_pre_server", 3);
    HttpManager::GetAddressIP();
    engine::Lockstep::SettleAll();  // the lookup that it has begun
    const std::string address = HttpManager::GetAddressIP();
    EXPECT_NE(address, "");
    const std::string login =
        R"({{"channelId":9999,"data":{},"deviceId":"device","fullChannelId":"C7","ipAddress":"{}",)"
        R"("loginType":0,"name":"{}","platformId":0,"serverId":3,"timestamp":1704067200000,)"
        R"("uid":"u","version":"1.2.3","sign":")";
    const struct {
        void (*call)();
        std::string target;
        std::string body;  // its beginning, when it carries a sign
    } cases[] = {
        {[] { Utils::LoginMsg("u", "Zoë", "\"pass\""); }, "/api/login/local",
         fmt::format(fmt::runtime(login), R"("\"pass\"")", address, "Zoë")},
        {[] { Utils::LoginMsg("id", "key", "u", "code", "token"); }, "/api/login/local",
         fmt::format(fmt::runtime(login), "0", address, "id|key|u|code|token")},
        {[] { Utils::UpdateMsg(); }, "/api/data/update",
         fmt::format(R"({{"cid":9999,"ip":"{}","sdkCode":"C7","timestamp":1704067200000,)"
                     R"("version":"1.2.3","sign":")",
                     address)},
        {[] { Utils::SvrListMsg(7); }, "/api/platform/svrlist",
         R"({"aid":7,"cid":9999,"sdkCode":"C7","timestamp":1704067200000,)"
         R"("sign":"ca75c656f8abed6d0c196f1a57abecfe"})"},
        {[] { Utils::HistorySvrListMsg(7); }, "/api/platform/hisrotysvrlist",
         R"({"aid":7,"cid":9999,"sdkCode":"C7","timestamp":1704067200000,)"
         R"("sign":"ca75c656f8abed6d0c196f1a57abecfe"})"},
        {[] { Utils::CheckVer(1, 57); },
         "/api/data/checkVersionByClient?fullChannelID=C7&channlId=9999&dataversion=57&"
         "gameversion=1",
         "{}"},
        {[] { Utils::CheckApkVer(1); },
         "/api/platform/channelGameVersion?fullChannelID=C7&channlId=9999&gameversion=1", "{}"},
        {[] { Utils::CheckApkRewards(); },
         "/api/platform/updateVersionReward?old_version=1&new_version=-1&channel_id=9999&aid=7&"
         "pid=77",
         "{}"},
        {[] { Utils::CheckHandSwitch(); }, "/api/platform/pswitching?serverId=0&pid=77", "{}"},
        {[] { Utils::CheckFCM(); }, "/api/account/getFCM?aid=7&rzType=1", "{}"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.target);
        engine::Time::Start(1.0f / 64);
        c.call();
        const httplib::Request asked = AskedOnce();
        EXPECT_EQ(asked.target, "/k9v-ams" + c.target);
        EXPECT_EQ(asked.body.substr(0, c.body.size()), c.body);
    }
    engine::Preferences::Delete("login_pre_server");
}

TEST_F(HttpMsgUtilsTest, TheVersionTextNamesPackageDataAndChannel) {
    Utils::SetVerInfo();
    EXPECT_EQ(Utils::ver_info, "-11209999") << "no package configuration here";
    EXPECT_EQ(reporter_, "-11209999");
    dataVersion_ = -1;
    Utils::SetVerInfo();
    EXPECT_EQ(Utils::ver_info, "-1-19999");
}

TEST_F(HttpMsgUtilsTest, UnreachableServersAreReportedToThePlatform) {
    Utils::CheckDomain();
    EXPECT_EQ(domain_, R"({"url":[")" + Address("/k9v-ams/api/platform/networkanomaly") +
                           R"("],"socket":[""],"game":{"serverId":"","useCPDomain":"1"}})");
}

TEST_F(HttpMsgUtilsTest, RecordsReachTheLogCollector) {
    Utils::ErrorLogUpdown("line 1\r\n\"line\" 2");
    EXPECT_EQ(Record(), "10000|-11209999|-1|5000000000|line 1\r\n\"line\" 2|1|");
    Session::isOpen = true;
    Utils::ErrorLogUpdown("again");
    EXPECT_EQ(Record(), "10000|-11209999|7|5000000000|again|1|");
    Utils::InformChatUpdown(8, 1, "rude");
    EXPECT_EQ(Record(), "1000|8|12|5000000000|rude|1|");
    Utils::BuryingPointMsg(250, 0, 1);
    EXPECT_EQ(Record(), "250|9999|7|0|device|1|");
}

TEST_F(HttpMsgUtilsTest, AnUndeliveredAnalyticsEventIsKept) {
    status = 503;
    Utils::BuryingPointMsg(250, 0, 1);
    Frames();
    EXPECT_EQ(kept_, std::vector{250});
    Asked();

    isTracking_ = false;
    Utils::BuryingPointMsg(251, 0, 1);
    Frames();
    EXPECT_EQ(kept_, std::vector{250});
    EXPECT_TRUE(Asked().empty());
}

TEST_F(HttpMsgUtilsTest, ATicketIsOneTextOfPairs) {
    Utils::SugestBackMsg(7, 77, "It rains & rains", "Rain", 2, "now", "1", "2", "a@b");
    EXPECT_EQ(AskedOnce().body,
              "sid=12&cid=9999&aid=7&pid=77&playername=Zoë&type=2&title=Rain&"
              "content=It rains & rains&occur=now&phone=1&qq=2&email=a@b&os=&ext=3&sort=1");
}

TEST_F(HttpMsgUtilsTest, FeedbackArrivesOnceWithOrWithoutAPicture) {
    folder_.Write("shot.png", "picture");
    folder_.Write("text.png", "no picture");
    folder_.Write("empty.png", "");
    const struct {
        std::string file;
        std::string name;
        std::string content;
    } cases[] = {
        {folder_ / "shot.png", "shot.png", "small picture"},
        {folder_ / "text.png", "", ""},
        {folder_ / "empty.png", "", ""},
        {folder_ / "missing.png", "", ""},
        {"/etc/hostname", "", ""},
        {"", "", ""},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.file);
        Utils::SugestBackMsgSdk(c.file, 1, 2, "3", "4", "title", "content", "now", 5, "Zoë", "6",
                                "7", "a@b", "8", "9", "code", "nowhere");
        const httplib::Request asked = AskedOnce();
        EXPECT_EQ(asked.path, "/feedback");
        std::string fields;
        for (const auto& [name, part] : asked.files) {
            if (name != "file") fields += name + "=" + part.content + " ";
        }
        EXPECT_EQ(fields,
                  "content=content email=a@b ext=8 mac=device occur=now os=1 phone=6 pid=1 qq=7 "
                  "region=2 roleid=5 rolename=Zoë sid=12 sort=9 subtype=4 title=title type=3 "
                  "verifyCode=code ");
        const httplib::MultipartFormData file = asked.get_file_value("file");
        EXPECT_EQ(file.filename, c.name);
        EXPECT_EQ(file.content, c.content);
        EXPECT_EQ(file.content_type, "multipart/form-data");
    }
}

TEST_F(HttpMsgUtilsTest, SpeechIsSignedAndItsReplyComesBack) {
    std::string heard;
    const auto active = HttpManager::Reply::Closure([&](const std::string& text) { heard = text; });
    folder_.Write("voice.amr", "hello");
    reply = "kept";
    Utils::SendSound(folder_ / "voice.amr", 7, 4, "T1", active);
    const httplib::Request asked = AskedOnce();
    EXPECT_EQ(asked.get_file_value("sign").content,
              "8247e1f4839754cb0e1635c131e48cb2the-key-of-the-voice-text");
    EXPECT_EQ(asked.get_file_value("file").content, "hello");
    EXPECT_EQ(heard, "kept");

    status = 500;
    Utils::SendSound(folder_ / "voice.amr", 7, 4, "T1", active);
    Frames();
    EXPECT_EQ(heard, "the server answers 500");

    Asked();
    heard.clear();
    Utils::SendSound(folder_ / "missing.amr", 7, 4, "T1", active);
    Frames();
    EXPECT_TRUE(Asked().empty());
    EXPECT_EQ(heard, "");
}

TEST_F(HttpMsgUtilsTest, SecretsStayOutOfAllLogs) {
    folder_.Write("voice.amr", "hello");
    testing::internal::CaptureStderr();
    for (const int each : {200, 500}) {
        status = each;
        Utils::LoginMsg("u", "Ann", "my-password");
        Utils::LoginMsg("id", "my-appkey", "u", "code", "my-token");
        Utils::SvrListMsg(7);
        Utils::SendSound(folder_ / "voice.amr", 7, 4, "T1", nullptr);
        Utils::SugestBackMsgSdk("", 1, 2, "", "", "", "", "", 5, "", "", "", "", "", "",
                                "my-verify-code", "");
        Frames();
    }
    std::string logged = testing::internal::GetCapturedStderr();
    for (const auto& file : std::filesystem::directory_iterator(Debuger::LogSavePath())) {
        std::ifstream text(file.path());
        logged.append(std::istreambuf_iterator(text), {});
    }
    EXPECT_NE(logged.find("/api/login/local"), std::string::npos) << "the failures are told";
    for (const char* secret : {"my-", "test-salt", "the-key"}) {
        EXPECT_EQ(logged.find(secret), std::string::npos) << secret;
    }
}

}  // namespace
}  // namespace game
