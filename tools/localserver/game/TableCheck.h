#pragma once

#include <exception>
#include <string>
#include <vector>

#include "localserver/game/World.h"

namespace game::server {

/// Collects what is wrong in one table, or in that part of it.
class TableCheck {
public:
    TableCheck(const std::string& tablesFolder, const char* table, const char* rowName,
               std::vector<std::string>& faults, const char* part = "");

    /// `sign` stands in the line that is to be named, in or below the one where the row begins.
    void Tell(int row, const std::string& sign, const std::string& fault);
    /// The text that `Tell` would add to the faults.
    std::string TextOf(int row, const std::string& sign, const std::string& fault) const;

    /// A row may name none.
    template <class Row>
    void Require(int row, const RowMap<Row>& others, int id, const char* field) {
        try {
            if (id != 0) others.Get(id);
        } catch (const std::exception& missing) {
            Tell(row, field, std::string(field) + ": " + missing.what());
        }
    }

private:
    std::string file_;
    const char* rowName_;
    std::string partBegins_;
    std::vector<std::string> lines_;
    std::vector<std::string>& faults_;
};

}  // namespace game::server
