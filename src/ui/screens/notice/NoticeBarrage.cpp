#include "ui/screens/notice/NoticeBarrage.h"

#include <algorithm>
#include <random>

#include "engine/base/Log.h"
#include "script/queries/LuaColorManager.h"
#include "script/queries/Query.h"

namespace game {

void NoticeBarrage::Initialize() {
    ScrollingNotice::Initialize();
    if (const auto answer = Query("GetBarrageNum")) {
        mostLines_ = answer->GetInt(0);
    }
    engine::Log::Info("mBarrageNum==>" + std::to_string(mostLines_));
}

void NoticeBarrage::AddNotify(const engine::Args& param) {
    if (!items_.empty() && std::ssize(items_) >= mostLines_) return;
    const auto* color = param->size() > 1 ? (*param)[1].If<engine::Color>() : nullptr;
    const NoticeItemInfo* line = AddLine(
        StoCMsgChange(param->front().Text()),
        color != nullptr ? *color : LuaColorManager::ColorX(LuaColorEnum::White), NextLane());
    if (line == nullptr) return;
    if (auto* background = FindContainer(*line->object, "UIImage")) {
        background->SetSize({line->Rect().Size().x, background->Size().y});
    }
}

float NoticeBarrage::NextLane() {
    constexpr int kLanes = 9;
    constexpr float kLowest = -220;
    if (lanes_.empty()) {
        for (int lane = 1; lane <= kLanes; ++lane) {
            lanes_.push_back(std::max(static_cast<float>(-25 * lane - 15), kLowest));
        }
        const auto seed = static_cast<unsigned>(engine::Time::FrameCount());
        std::ranges::shuffle(lanes_, std::mt19937(seed));
    }
    const float height = lanes_.back();
    lanes_.pop_back();
    return height;
}

}  // namespace game
