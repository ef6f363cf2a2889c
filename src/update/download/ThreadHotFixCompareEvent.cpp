#include "update/download/ThreadHotFixCompareEvent.h"

#include <fmt/format.h>

#include <exception>
#include <mutex>
#include <shared_mutex>
#include <utility>

#include "core/config/AppConst.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/jobs/ThreadManager.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"
#include "resource/bundles/PathMap.h"
#include "update/download/DownloadFailManager.h"

namespace game {

namespace {

using Helper = ThreadHotFixCompareEventHelper;

/// The hashes with which bundles were downloaded for an update that is not finished: lines of a
/// path and its hash, the last one of a path counts.
PathMap<std::string> ParseDownData() {
    PathMap<std::string> downloaded;
    const std::shared_lock lock(ThreadManager::FileLock);
    const auto text = engine::ReadFile(AppConst::LocalDownPath() + AppConst::HotFixDownName);
    if (!text) return downloaded;
    for (const std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        const auto parts = engine::Split(line, '|');
        if (parts.size() != 2 || parts[0].empty() || parts[1].empty()) continue;
        downloaded[std::string(parts[0])] = parts[1];
    }
    return downloaded;
}

/// Whether a bundle has come into the packs that are here, or has changed its place among those
/// that every player has.
bool HasMoved(std::int32_t from, std::int32_t to, std::int32_t applied) {
    if (applied >= 2 && from > applied && to <= applied) return true;
    return from != to && (from <= 1 || to <= 1);
}

Helper::Result Compare(const Helper::Input& input) {
    Helper::Result result;
    const auto failed = DownloadFailManager::Instance().GetFailFileList();
    const PathSet failedPaths(failed.begin(), failed.end());
    const PathMap<std::string> downloaded = ParseDownData();

    const auto isWanted = [&](const HotFixFileTableInfo::Bundle& bundle) {
        const auto* local = input.localData ? input.localData->Find(bundle.path) : nullptr;
        if (local != nullptr && local->zipID && bundle.zipID &&
            HasMoved(*local->zipID, *bundle.zipID, input.curMaxZipID)) {
            return true;
        }
        const bool isSame = local != nullptr && local->hash == bundle.hash;
        if (isSame && !failedPaths.contains(bundle.path)) return false;
        // It comes with its pack, later.
        if (bundle.zipID > input.curMaxZipID && !input.setSandBox.contains(bundle.path)) {
            return false;
        }
        // The record is of use only for files that the client still knows.
        const auto found = downloaded.find(bundle.path);
        return found == downloaded.end() || found->second != bundle.hash ||
               !input.setSandBox.contains(bundle.path);
    };
    for (const HotFixFileTableInfo::Bundle& bundle : input.svrData->Bundles()) {
        if (!isWanted(bundle)) continue;
        result.diffList.push_back(bundle.path);
        result.diffBytes += bundle.memory.value_or(0);
    }
    return result;
}

}  // namespace

bool ThreadHotFixCompareEvent::OnUpdate() {
    auto& helper = Helper::Instance();
    const std::optional<Helper::Input> input = helper.Take();
    if (!input) return false;
    Helper::Result result;
    try {
        result = Compare(*input);
    } catch (const std::exception& e) {
        // The game goes on with what it has.
        ThreadEventHelperManager::Instance().AddErrorLog(
            fmt::format("the resource tables cannot be compared: {}", e.what()));
    }
    helper.Finish(std::move(result));
    return true;
}

void Helper::AddCompData(Input input, CallBack callBack) {
    callBack_ = std::move(callBack);
    const std::lock_guard lock(lockObject);
    input_ = std::move(input);
    result_.reset();
}

std::optional<Helper::Input> Helper::Take() {
    const std::lock_guard lock(lockObject);
    return std::exchange(input_, std::nullopt);
}

void Helper::Finish(Result result) {
    const std::lock_guard lock(lockObject);
    result_ = std::move(result);
}

bool Helper::OnUpdateCheck() {
    std::optional<Result> result;
    {
        const std::lock_guard lock(lockObject);
        result.swap(result_);
    }
    if (!result) return true;
    callBack_(result->diffList, result->diffBytes);
    return false;
}

}  // namespace game
