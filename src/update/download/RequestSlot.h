#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "core/frame/Singleton.h"
#include "core/frame/Updater.h"
#include "engine/system/WebRequest.h"
#include "update/download/DownloadData.h"

namespace game {

/// Loads one whole file at a time through a web request of the main thread, in up to four attempts
/// of a minute each.
class RequestSlot {
public:
    using Info = std::shared_ptr<DownloadInfo>;

    virtual ~RequestSlot() = default;

    /// Returns false while the slot is busy.
    bool Begin(Info info);
    /// Once per frame.
    void CheckState();
    bool CheckCanDown() const { return !www_; }
    bool IsDone() const { return www_ && www_->IsDone(); }

protected:
    virtual std::string Address(const DownloadInfo& info) const = 0;
    /// Takes the content. What it throws is a failed attempt.
    virtual void Keep(DownloadInfo& info, const std::string& bytes) = 0;
    /// The slot is free again when this is called.
    virtual void Report(const Info& info, bool isLoaded) = 0;
    virtual void LogFailure(const std::string& url, int failures, const std::string& reason) = 0;
    virtual std::string TimeOutReason() const = 0;

    /// Writes the job's file, which must lie below the data folder.
    static void Write(const DownloadInfo& info, const std::string& bytes);

private:
    void Request();
    void ResumeBegin(const std::string& strError);
    void End(bool isLoaded);

    Info info_;
    std::shared_ptr<engine::WebRequest> www_;
    int failures_ = 0;
    float beginSeconds_ = 0;  // of this attempt
};

/// A queue of jobs that ten slots serve, from the first job until `Close`.
template <class Slot, class Manager>
class RequestSlots : public Singleton<Manager> {
public:
    static constexpr int kSlots = 10;

    void AddEvent(const RequestSlot::Info& info) {
        if (!info) return;
        waiting_.push_back(info);
        Init();
    }

    void Init() {
        if (slots_) return;
        slots_ = std::make_shared<std::vector<Slot>>(kSlots);
        Updater::Instance().onUpdate.Add(Poll());
    }

    /// Drops the running jobs; waiting ones stay in the queue.
    void Close() {
        Updater::Instance().onUpdate.Remove(Poll());
        slots_.reset();
    }

    void DropWaiting() { waiting_.clear(); }
    bool IsOpen() const { return slots_ != nullptr; }

private:
    engine::Action Poll() { return engine::Action::To<&RequestSlots::OnUpdate>(this); }

    void OnUpdate() {
        const auto slots = slots_;  // whoever hears of a result may close them
        if (!slots) return;
        for (Slot& slot : *slots) {
            slot.CheckState();
            if (slots != slots_) return;
            if (!slot.CheckCanDown() || waiting_.empty()) continue;
            slot.Begin(waiting_.front());
            waiting_.pop_front();
        }
    }

    std::deque<RequestSlot::Info> waiting_;
    std::shared_ptr<std::vector<Slot>> slots_;
};

}  // namespace game
