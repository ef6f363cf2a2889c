#include "localserver/web/Uploads.h"

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <memory>
#include <mutex>
#include <nlohmann/json.hpp>
#include <string_view>

#include "localserver/Control.h"
#include "localserver/Text.h"
#include "localserver/web/Signature.h"
#include "localserver/wire/Bytes.h"

namespace game::server {

namespace {

using Json = nlohmann::ordered_json;

constexpr char kThanks[] = "code=0";

/// A file that grows by a line at a time, from any thread.
class LineFile {
public:
    explicit LineFile(std::string file) : file_(std::move(file)) {}

    void Add(const Json& line) {
        const std::scoped_lock lock(mutex_);
        std::ofstream(file_, std::ios::app)
            << line.dump(-1, ' ', false, Json::error_handler_t::replace) << '\n';
    }

    /// Returns all lines as one, each ended by ";".
    std::string Joined() {
        const std::scoped_lock lock(mutex_);
        std::ifstream in(file_);
        std::string all;
        for (std::string line; std::getline(in, line);) all += line + ';';
        return all;
    }

private:
    const std::string file_;
    std::mutex mutex_;
};

Json FormOf(const httplib::Request& request) {
    httplib::Params fields;
    httplib::detail::parse_query_text(request.body, fields);
    for (const auto& [name, part] : request.files) fields.emplace(name, part.content);
    Json form = Json::object();
    for (const auto& [name, value] : fields) form[name] = value;
    return form;
}

std::string TakeFile(Json& form) {
    const std::string bytes = form.value("file", "");
    form.erase("file");
    return bytes;
}

/// Writes a file that is named by its content, and gives the name.
std::string Keep(const std::string& folder, const std::string& bytes, const char* ending) {
    std::string name = fmt::format("{:016x}.{}", std::hash<std::string>()(bytes), ending);
    WriteWhole(folder + "/" + name, bytes);
    return name;
}

/// The field "info" holds an array with one record of six texts.
Json EventRecord(const Json& form) {
    const Json records = Json::parse(form.value("info", ""), nullptr, false);
    if (!records.is_array() || records.size() != 1) throw BadBytes("not one record");

    std::string names;
    for (const auto& [name, value] : records[0].items()) {
        names += value.is_string() ? name + " " : name + "(no text) ";
    }
    constexpr std::string_view kNames = "type datax datay dataz ext cnt ";
    if (names != kNames) throw BadBytes("a record of " + names);
    return records[0];
}

}  // namespace

void AddUploads(WebServer& web, Control& control, const std::string& folder,
                const std::string& voiceKey) {
    std::filesystem::create_directories(folder);
    std::filesystem::permissions(folder, std::filesystem::perms::owner_all);
    const auto events = std::make_shared<LineFile>(folder + "/events.jsonl");
    const auto timings = std::make_shared<LineFile>(folder + "/timings.jsonl");
    const auto feedback = std::make_shared<LineFile>(folder + "/feedback.jsonl");
    const auto speech = std::make_shared<LineFile>(folder + "/speech.jsonl");

    web.OnPost(".*/api/appstatics/pushdata", [events](const httplib::Request& request) {
        events->Add(EventRecord(FormOf(request)));
        return std::string();
    });
    web.OnPost(".*/test/ceshi/data", [timings](const httplib::Request& request) {
        timings->Add(FormOf(request));
        return std::string();
    });
    control.On("timings", [timings](const std::string&) { return timings->Joined(); });
    web.OnPost(".*/api/workorder/askquestion", [feedback](const httplib::Request& request) {
        feedback->Add(request.body);
        return std::string(kThanks);
    });
    web.OnPost("/service/feedback/save.do", [feedback, folder](const httplib::Request& request) {
        Json form = FormOf(request);
        form.erase("verifyCode");  // a secret
        const std::string image = TakeFile(form);
        if (!image.empty()) form["picture"] = Keep(folder, image, "jpg");
        feedback->Add(form);
        return std::string(kThanks);
    });
    web.OnPost("/service/voice/upload", [=](const httplib::Request& request) {
        Json form = FormOf(request);
        const std::string recording = TakeFile(form);
        if (recording.empty()) throw BadBytes("no recording");
        std::string text;
        for (const char* name :
             {"appid", "type", "name", "format", "rate", "channel", "timestamp"}) {
            text += form.value(name, "");
        }
        if (form.value("sign", "") != Md5(text) + voiceKey) throw BadBytes("the sign is wrong");
        form.erase("sign");  // ends in the key
        form["recording"] = Keep(folder, recording, "amr");
        speech->Add(form);
        return Json({{"code", 0}, {"name", form["recording"]}}).dump();
    });
}

}  // namespace game::server
