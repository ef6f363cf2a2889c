#include "update/packs/ThreadSilentProgressParseEvent.h"

namespace game {

bool ThreadSilentProgressParseEvent::OnUpdate() {
    auto& helper = ThreadSilentProgressParseEventHelper::Instance();
    const std::optional<Input> input = helper.Take();
    if (!input) return false;
    SilentProgress progress;
    for (const HotFixFileTableInfo::Bundle& bundle : input->table->Bundles()) {
        if (bundle.zipID < kFirstBackgroundPack) continue;
        ++progress.totalFileNum;
        progress.totalBytes += bundle.memory.value_or(0);
        if (!input->setSandBox.contains(bundle.path)) continue;
        ++progress.curFileNum;
        progress.curBytes += bundle.memory.value_or(0);
    }
    helper.Finish(progress);
    return true;
}

}  // namespace game
