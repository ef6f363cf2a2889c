#include "script/queries/UIParsing.h"

#include <utility>

#include "script/queries/GeneDataFunc.h"
#include "script/queries/MapWindowFunc.h"

namespace game {

UIParsing::UIParsing() {
    mParsingList_[UIParsingKey::GeneDataFunc] = std::make_unique<GeneDataFunc>();
    mParsingList_[UIParsingKey::MapWindow] = std::make_unique<MapWindowFunc>();
}

engine::Args UIParsing::GetParsingData(UIParsingKey key, engine::Args param) {
    const auto found = mParsingList_.find(key);
    if (found == mParsingList_.end()) {
        throw engine::BadValue("there is no parser for the key " + engine::Value(key).Text());
    }
    UIDataParsingBase& parser = *found->second;
    parser.SetParam(key, std::move(param));
    return parser.GetData();
}

}  // namespace game
