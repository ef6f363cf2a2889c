/*
 * Keeps two maps in step: sources_ holds the lent and parked copies under the id of their source,
 * and sourceOf_ leads from the id of a copy back to that source. A copy enters through Lend, moves
 * to the parked queue with Park and back with TakeParked, until GiveUpOld or GiveUpAll strikes it
 * out. An entry of sourceOf_ must not outlive its source's entry, as the lookups through at()
 * would throw.
 */
#include "resource/CopyStock.h"

#include <algorithm>
#include <utility>

namespace game {

namespace {

std::uint64_t IdOf(const engine::SceneObject& object) {
    return engine::Handle<engine::SceneObject>(&object).id();
}

}  // namespace

engine::SceneObject* CopyStock::TakeParked(const Object& source) {
    const auto found = sources_.find(IdOf(source));
    if (found == sources_.end()) return nullptr;
    Copies& copies = found->second;
    // Handles of copies destroyed while parked are dropped on the way, so the loop ends with a
    // living copy or an empty queue.
    while (!copies.parked.empty()) {
        const engine::Handle<Object> copy = copies.parked.front().copy;
        copies.parked.pop_front();
        if (copy) {
            copies.lent.push_back(copy);
            return copy.get();
        }
        sourceOf_.erase(copy.id());  // somebody has destroyed it
    }
    return nullptr;
}

void CopyStock::Lend(const Object& source, const Object& copy) {
    Copies& copies = sources_[IdOf(source)];
    copies.source = &source;
    copies.lent.emplace_back(&copy);
    sourceOf_[IdOf(copy)] = IdOf(source);
}

void CopyStock::Park(const Object& copy, bool onlyClear) {
    // A copy that is already parked is not lent, so parking it twice changes nothing.
    if (!IsLent(copy)) return;
    Copies& copies = sources_.at(sourceOf_.at(IdOf(copy)));
    std::erase(copies.lent, &copy);
    // Appending keeps the longest parked copy in front, which lets GiveUpOld stop at the first one
    // that is still young.
    copies.parked.push_back({&copy, engine::Time::Now()});
    // Once set, the flag stays until the whole entry of the source is erased; a later call with
    // false does not take it back.
    copies.onlyClear |= onlyClear;
}

const CopyStock::Copies* CopyStock::FindCopies(const Object& copy) const {
    const auto source = sourceOf_.find(IdOf(copy));
    return source != sourceOf_.end() ? &sources_.at(source->second) : nullptr;
}

bool CopyStock::IsLent(const Object& copy) const {
    const Copies* copies = FindCopies(copy);
    return copies != nullptr && std::ranges::find(copies->lent, &copy) != copies->lent.end();
}

bool CopyStock::HasSource(const Object& source) const { return sources_.contains(IdOf(source)); }

engine::SceneObject* CopyStock::SourceOf(const Object& copy) const {
    return IsLent(copy) ? FindCopies(copy)->source.get() : nullptr;
}

CopyStock::GivenUp CopyStock::GiveUpOld(engine::Time::Date now) {
    GivenUp result;
    for (auto entry = sources_.begin(); entry != sources_.end();) {
        Copies& copies = entry->second;
        // Lent copies that were destroyed elsewhere go first, since they would otherwise keep the
        // source's entry alive and hold back dropAll.
        std::erase_if(copies.lent, [&](const engine::Handle<Object>& copy) {
            if (!copy) sourceOf_.erase(copy.id());
            return !copy;
        });
        const bool dropAll = copies.onlyClear && copies.lent.empty();
        // With a free time of 60 seconds a copy parked for 61 goes and one parked for exactly 60
        // stays, unless dropAll empties the queue.
        while (!copies.parked.empty() &&
               (dropAll || now - copies.parked.front().since > freeTime_)) {
            result.copies.push_back(copies.parked.front().copy);
            sourceOf_.erase(copies.parked.front().copy.id());
            copies.parked.pop_front();
        }
        if (copies.lent.empty() && copies.parked.empty()) {
            result.sources.push_back(copies.source);
            entry = sources_.erase(entry);
        } else {
            ++entry;
        }
    }
    return result;
}

CopyStock::GivenUp CopyStock::GiveUpAll() {
    GivenUp result;
    for (const auto& [id, copies] : sources_) {
        result.sources.push_back(copies.source);
        for (const Parked& parked : copies.parked) result.copies.push_back(parked.copy);
        for (const auto& copy : copies.lent) result.copies.push_back(copy);
    }
    sources_.clear();
    sourceOf_.clear();
    return result;
}

}  // namespace game
