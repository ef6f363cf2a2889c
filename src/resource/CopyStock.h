#pragma once

#include <chrono>
#include <cstdint>
#include <deque>
#include <map>
#include <unordered_map>
#include <vector>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Which copies of which scene objects are lent, and which are parked for later. It only keeps the
/// books: `SpawnPool` makes, moves and destroys them.
class CopyStock {
public:
    using Object = engine::SceneObject;
    using Objects = std::vector<engine::Handle<Object>>;

    /// Parked copies are given up after that time.
    explicit CopyStock(std::chrono::seconds freeTime) : freeTime_(freeTime) {}

    /// Lends the copy that was parked first; null when there is none.
    Object* TakeParked(const Object& source);
    void Lend(const Object& source, const Object& copy);
    /// With `onlyClear` all copies of its source are given up as soon as none is lent.
    void Park(const Object& copy, bool onlyClear);

    bool IsLent(const Object& copy) const;
    bool IsLentOrParked(const Object& copy) const { return FindCopies(copy) != nullptr; }
    bool HasSource(const Object& source) const;
    /// Null for what is not lent.
    Object* SourceOf(const Object& copy) const;

    struct GivenUp {
        Objects copies;
        Objects sources;  // that have no copies any more
    };
    GivenUp GiveUpOld(engine::Time::Date now);
    GivenUp GiveUpAll();

private:
    struct Parked {
        engine::Handle<Object> copy;
        engine::Time::Date since;
    };
    struct Copies {
        engine::Handle<Object> source;
        Objects lent;
        std::deque<Parked> parked;
        bool onlyClear = false;
    };

    const Copies* FindCopies(const Object& copy) const;

    std::chrono::seconds freeTime_;
    std::map<std::uint64_t, Copies> sources_;                    // by the ids of their handles
    std::unordered_map<std::uint64_t, std::uint64_t> sourceOf_;  // of each copy, also by ids
};

}  // namespace game
