#include "update/download/ThreadHotFixCompareEvent.h"

#include "update/download/DownloadFailManager.h"
#include "update/download/DownloadRecord.h"

namespace game {

namespace {

using Helper = ThreadHotFixCompareEventHelper;

/// Whether a bundle has moved into the applied packs, or into or out of pack 0 or 1.
bool HasMoved(std::int32_t from, std::int32_t to, std::int32_t applied) {
    if (applied >= 2 && from > applied && to <= applied) return true;
    return from != to && (from <= 1 || to <= 1);
}

ZipIDConfig::DiffList Compare(const Helper::Input& input) {
    const auto failed = DownloadFailManager::Instance().GetFailFileList();
    const PathSet failedPaths(failed.begin(), failed.end());
    const PathMap<std::string> downloaded = DownloadRecord::ParseDownData();

    const auto isWanted = [&](const HotFixFileTableInfo::Bundle& bundle) {
        const auto* local = input.localData ? input.localData->Find(bundle.path) : nullptr;
        if (local != nullptr && local->zipID && bundle.zipID &&
            HasMoved(*local->zipID, *bundle.zipID, input.curMaxZipID)) {
            return true;
        }
        // The record knows better than the local table, which an unfinished update has outdated.
        const bool isHere = input.setSandBox.contains(bundle.path);
        const auto recorded = downloaded.find(bundle.path);
        if (isHere && recorded != downloaded.end()) return recorded->second != bundle.hash;

        const bool isSame = local != nullptr && local->hash == bundle.hash;
        if (isSame && !failedPaths.contains(bundle.path)) return false;
        return isHere || bundle.zipID <= input.curMaxZipID;  // else it comes with its pack
    };
    ZipIDConfig::DiffList diff;
    for (const HotFixFileTableInfo::Bundle& bundle : input.svrData->Bundles()) {
        if (!isWanted(bundle)) continue;
        diff.bundles.push_back(bundle.path);
        diff.bytes += bundle.memory.value_or(0);
    }
    return diff;
}

}  // namespace

bool ThreadHotFixCompareEvent::OnUpdate() {
    const std::optional<Input> input = Helper::Instance().Take();
    if (input) Helper::Instance().Finish(Compare(*input));
    return input.has_value();
}

void ThreadHotFixCompareEvent::Reset() { Helper::Instance().Finish(std::nullopt); }

}  // namespace game
