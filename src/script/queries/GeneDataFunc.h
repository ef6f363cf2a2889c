#pragma once

#include <cstdint>
#include <map>

#include "script/queries/UIDataParsingBase.h"

namespace game {

/// Works out which genes of the player are spent.
class GeneDataFunc : public UIDataParsingBase {
public:
    /// Where each gene stands, by its id.
    using Genes = std::map<std::int32_t, engine::Vector2>;
    static engine::Value Boxed(Genes genes);

    /// For "GetClearData" and boxed genes; null for any other request.
    engine::Args GetData() override;
    /// One element: the list of the ids that are spent.
    engine::Args GetClearData(const Genes& tempDic);
};

}  // namespace game
