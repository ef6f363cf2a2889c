#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "resource/tables/Table.h"

namespace game {

/// Resources and folders whose absence is no fault, with the pack that brings them.
class FiltrationDebugResTableManager : public Table<FiltrationDebugResTableManager> {
public:
    std::string tableName() const override { return "Res/Table/filtration_debug_res"; }

    /// Whether nobody should wonder that the resource is missing. The nearest entry decides: its
    /// own, or that of a folder above it.
    bool CheckIsFiltraRes(std::string path) const;

protected:
    void ExecuteParse(const std::string& content) override;

private:
    friend class Singleton<FiltrationDebugResTableManager>;
    FiltrationDebugResTableManager() = default;

    std::map<std::string, std::int32_t, std::less<>> dicAllData_;
};

}  // namespace game
