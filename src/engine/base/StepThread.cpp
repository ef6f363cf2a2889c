#include "engine/base/StepThread.h"

#include <utility>

namespace engine {

namespace {

thread_local StepThread* current = nullptr;

}  // namespace

StepThread::StepThread(std::function<bool()> pass)
    : pass_(std::move(pass)), thread_([this] { Run(); }) {}

StepThread::~StepThread() {
    isEnding_ = true;
    go_.release();
}

void StepThread::Run() {
    current = this;
    for (go_.acquire(); !isEnding_; go_.acquire()) {
        hadWork_ = pass_();
        back_.release();
    }
}

bool StepThread::Step() {
    hadWork_ = false;
    go_.release();
    back_.acquire();
    return hadWork_;
}

bool StepThread::IsCurrent() { return current != nullptr; }

void StepThread::Pause() {
    current->back_.release();
    current->go_.acquire();
}

}  // namespace engine
