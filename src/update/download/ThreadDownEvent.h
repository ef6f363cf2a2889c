#pragma once

#include <cstdint>
#include <string>

#include "update/download/DownloadData.h"
#include "update/download/DownloadWorker.h"
#include "update/download/WebClientEx.h"

namespace game {

/// A worker of `ThreadDownEventHelper`: downloads one file at a time, keeps to the speed limit,
/// cancels a transfer that stalls and checks the finished file.
class ThreadDownEvent : public DownloadWorker {
public:
    ThreadDownEvent();

    bool OnUpdate() override;
    /// Cancels the transfer and puts its job back into the queue.
    void End() override;
    void Reset() override;

private:
    bool InitData();
    void StartTransfer();
    void Transfer();
    void CheckTimeOut(std::int64_t newBytes);
    TransferResult CheckFile() const;
    void Finish(const TransferResult& result) override;

    // The stall check: a window of so many passes must bring so many bytes.
    const std::int32_t needTimeOutTick_;
    const std::int64_t needTimeOutBytes_;
    std::int32_t windowTicks_ = 0;
    std::int64_t windowBytes_ = 0;

    DownloadData::Pointer job_;
    std::string file_;
    WebClientEx client_;
    std::int64_t limitBytes_ = 0;  // per second; 0 for none
    Clock::time_point resumeAt_;   // when the bytes received so far are within the limit
    Clock::time_point reportAt_;
};

}  // namespace game
