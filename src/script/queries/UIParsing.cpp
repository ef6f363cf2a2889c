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
    UIDataParsingBase& parser = *mParsingList_.at(key);
    parser.SetParam(key, std::move(param));
    return parser.GetData();
}

}  // namespace game
