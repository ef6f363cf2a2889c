#include "core/util/Debuger.h"

#include <fmt/format.h>

#include <filesystem>
#include <fstream>
#include <mutex>
#include <unordered_map>

#include "core/jobs/ThreadSynchronization.h"
#include "core/time/DateTime.h"
#include "engine/base/Log.h"
#include "engine/system/Device.h"

namespace game {

namespace {

/// What all threads share. The lock is held for no callback.
struct State {
    std::mutex lock;
    bool isOn = true;
    std::unordered_map<std::string, int> repeats;  // how often each text came
    int line = 0;
    std::string file;  // named at the first line
    std::string cache;
    int cacheLine = 1;
    std::string userName;
    std::string charName;
    std::string charId;
    int channelId = 0;
    bool isUploading = false;  // whether `upload` is set
    Debuger::Upload upload;    // main thread only
};

State& TheState() {
    static State& state = *new State;
    return state;
}

template <class T>
T Read(T State::*value) {
    State& state = TheState();
    const std::lock_guard lock(state.lock);
    return state.*value;
}

template <class T>
void Write(T State::*value, T content) {
    State& state = TheState();
    const std::lock_guard lock(state.lock);
    state.*value = std::move(content);
}

/// Everything behind the engine's own entry.
void Report(std::string_view message) {
    const std::string content = Debuger::GetValidLog(message);
    Debuger::SaveLog(content);
    Debuger::ErrorLogUpdown(content);
}

}  // namespace

void Debuger::LogError(std::string_view message) {
    engine::Log::PrintError(message);
    Report(message);
}

void Debuger::LogError(std::string_view message, const engine::Object& context) {
    engine::Log::PrintError(message, &context);
    Report(std::string(message) + context.Text());
}

void Debuger::LogError(const std::exception& failure) { LogError(failure.what()); }

void Debuger::PrintLog(std::string_view message, bool, bool isUpdown) {
    SaveLog(message);
    State& state = TheState();
    std::string cached;
    {
        const std::lock_guard lock(state.lock);
        state.cache += fmt::format("{}.{}\r\n", state.cacheLine++, message);
        if (!isUpdown) return;
        state.cacheLine = 1;
        cached.swap(state.cache);
    }
    ErrorLogUpdown(cached);
}

void Debuger::SaveError(std::string_view message) { SaveLog(GetValidLog(message)); }

std::string Debuger::GetValidLog(std::string_view content) {
    if (content.empty()) return {};
    State& state = TheState();
    const std::lock_guard lock(state.lock);
    const int count = ++state.repeats[std::string(content)];
    if (count == 1) return std::string(content);
    if (count == 10 || count == 100) return fmt::format("次数：{}  {}", count, content);
    return {};
}

void Debuger::SaveLog(std::string_view message) {
    State& state = TheState();
    const std::lock_guard lock(state.lock);
    if (!state.isOn || message.empty()) return;
    const DateTime now = DateTime::Now();
    const std::string line = fmt::format("{}.{}{}\r\n", ++state.line, now.Text(), message);
    std::error_code failure;  // shows again when the file is opened
    if (state.file.empty()) {
        state.file = fmt::format("{}/{}.txt", LogSavePath(), now.Text("M.d(HH.mm.ss)"));
        std::filesystem::remove(state.file, failure);  // of a run that began at the same time
    }
    std::filesystem::create_directories(LogSavePath(), failure);
    const bool isNew = !std::filesystem::exists(state.file, failure);
    std::ofstream file(state.file, std::ios::binary | std::ios::app);
    if (isNew) {
        file << fmt::format(
            "\uFEFFuser_name:{}\r\nchar_name:{}\r\nchar_id:{}\r\nchannel_id:{}\r\n\r\n",
            state.userName, state.charName, state.charId, state.channelId);
    }
    file << line;
    file.close();
    if (!file) engine::Log::PrintError("cannot write the log file " + state.file);
}

void Debuger::ErrorLogUpdown(std::string_view content) {
    if (content.empty() || !Read(&State::isUploading)) return;
    const auto upload = [text = fmt::format("{}\r\n{}", content, engine::CallStack())] {
        TheState().upload(text);
    };
    if (ThreadSynchronization::IsMainThread()) {
        upload();
    } else {
        ThreadSynchronization::Instance().Post(upload);
    }
}

std::string Debuger::LogSavePath() {
    static const std::string path = engine::Device::PersistentPath() + "/quennadrel/Log";
    return path;
}

bool Debuger::OnOff() { return Read(&State::isOn); }
void Debuger::SetOnOff(bool isOn) { Write(&State::isOn, isOn); }

Debuger::Upload Debuger::actionUpdown() { return TheState().upload; }

void Debuger::SetActionUpdown(Upload upload) {
    Write(&State::isUploading, static_cast<bool>(upload));
    TheState().upload = std::move(upload);
}

std::string Debuger::userName() { return Read(&State::userName); }
void Debuger::SetUserName(std::string name) { Write(&State::userName, std::move(name)); }
std::string Debuger::charName() { return Read(&State::charName); }
void Debuger::SetCharName(std::string name) { Write(&State::charName, std::move(name)); }
std::string Debuger::charID() { return Read(&State::charId); }
void Debuger::SetCharID(std::string id) { Write(&State::charId, std::move(id)); }
int Debuger::channelID() { return Read(&State::channelId); }
void Debuger::SetChannelID(int id) { Write(&State::channelId, id); }

}  // namespace game
