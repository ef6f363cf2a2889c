#pragma once

#include <map>
#include <memory>
#include <set>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

namespace game::server {

/// A field has a value of another kind than its reader needs, or one that means nothing.
struct WrongField : std::runtime_error {
    WrongField(const std::string& itsName, const std::string& fault)
        : std::runtime_error(itsName + ": " + fault), name(itsName) {}
    std::string name;  // or "value 2", by its place in a list
};

/// A copy of a Lua table, with the fields that it inherits. What it lacks reads as the fallback;
/// what is of another kind throws `WrongField`.
class Table {
public:
    using Key = std::variant<int, std::string>;
    using Value = std::variant<double, std::string, std::shared_ptr<const Table>>;

    double Number(const Key& key, double fallback = 0) const;
    int Int(const Key& key) const { return static_cast<int>(Number(key)); }
    std::string Text(const Key& key) const;
    const Table& operator[](const Key& key) const;

    /// The tables and the numbers under whole-number keys, in their order.
    std::map<int, const Table*> Rows() const;
    std::vector<int> Ints() const;
    /// The keys that are texts.
    std::vector<std::string> Names() const;

    std::map<Key, Value> fields;      // a boolean is 0 or 1; functions are left out
    std::set<std::string> inherited;  // the names that it takes over where it has none of its own

    /// All names that a field was ever asked for by. For the check, which runs on one thread.
    static const std::set<std::string>& AskedNames();
};

/// The game's own data files, read in a Lua state of their own.
struct ScriptTables {
    /// Runs `constantsFile`, then each of `names` in `dataFolder`. Throws std::runtime_error.
    ScriptTables(const std::string& constantsFile, const std::string& dataFolder,
                 const std::vector<std::string>& names);

    /// What a data file asks for although nothing defines it, such as "armour" or "ItemProp.Typo".
    struct UnknownName {
        std::string name, file;
        int line;
    };

    Table constants;  // the tables that the first file defines as globals
    Table data;       // what each of the others returns, by its name
    std::vector<UnknownName> unknownNames;
};

}  // namespace game::server
