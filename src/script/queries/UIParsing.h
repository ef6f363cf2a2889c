#pragma once

#include <map>
#include <memory>

#include "core/frame/Singleton.h"
#include "script/queries/UIDataParsingBase.h"

namespace game {

/// Has data gathered out of the scripts' tables, by what it is for.
class UIParsing : public Singleton<UIParsing> {
public:
    /// The list belongs to the parser: the next request for the same key empties it. Throws for a
    /// key without a parser.
    engine::Args GetParsingData(UIParsingKey key, engine::Args param);

private:
    friend class Singleton<UIParsing>;
    UIParsing();

    std::map<UIParsingKey, std::unique_ptr<UIDataParsingBase>> mParsingList_;
};

}  // namespace game
