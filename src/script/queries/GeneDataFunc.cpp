/*
 * Serves the request "GetClearData": it unboxes the map of genes, asks the scripts about each id
 * and appends one list of the spent ids to the result.
 */
#include "script/queries/GeneDataFunc.h"

#include <memory>
#include <utility>

#include "engine/base/Class.h"
#include "script/queries/Query.h"

namespace game {

engine::Value GeneDataFunc::Boxed(Genes genes) {
    return engine::SharedRecord{std::make_shared<Genes>(std::move(genes)),
                                &engine::Class::Of<Genes>()};
}

engine::Args GeneDataFunc::GetData() {
    if (!mFuncParam || mFuncParam->size() < 2 || mFuncParam->front() != "GetClearData") {
        return nullptr;
    }
    const auto* record = (*mFuncParam)[1].If<engine::SharedRecord>();
    // The record's data carries no type of its own, so this check must come before the cast below.
    if (record == nullptr || record->type != &engine::Class::Of<Genes>()) {
        throw engine::BadValue("GetClearData takes a map of genes");
    }
    return GetClearData(*static_cast<const Genes*>(record->data.get()));
}

engine::Args GeneDataFunc::GetClearData(const Genes& tempDic) {
    engine::ValueList spent;
    for (const auto& [id, place] : tempDic) {
        // The map is ordered by id, so the list is ascending; the places are not used.
        if (QueryBool("getGeneInfoDead", id)) spent.emplace_back(id);
    }
    mGetData->push_back(engine::Value::List(std::move(spent)));
    return mGetData;
}

}  // namespace game
