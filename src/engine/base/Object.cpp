#include "engine/base/Object.h"

#include <algorithm>
#include <cstddef>
#include <limits>
#include <utility>
#include <vector>

#include "engine/base/Class.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

// More than a crowded map takes. Growing would move all slots within one frame; memory that is not
// used yet costs nothing.
constexpr std::size_t kReservedSlots = 1 << 18;

// Kept for the whole process and never destroyed: handles may be asked after `main` has returned.
struct Table {
    Table() {
        slots.reserve(kReservedSlots);
        free.reserve(kReservedSlots);
        slots.push_back({nullptr, 0});
    }

    std::vector<detail::ObjectSlot> slots;
    std::vector<std::uint32_t> free;
    std::vector<std::unique_ptr<Object>> pending;  // to be deleted
    std::uint32_t lastInstanceId = 0;
};

Table& TheTable() {
    static Table& table = *new Table;
    return table;
}

detail::ObjectSlot emptySlot{nullptr, 0};

}  // namespace

detail::ObjectSlot* detail::objectSlots = &emptySlot;

Object::Object() {
    Table& table = TheTable();
    if (table.free.empty()) {
        slot_ = static_cast<std::uint32_t>(table.slots.size());
        table.slots.push_back({nullptr, 1});
        detail::objectSlots = table.slots.data();
    } else {
        slot_ = table.free.back();
        table.free.pop_back();
    }
    table.slots[slot_].object = this;
    generation_ = table.slots[slot_].generation;
    table.lastInstanceId = table.lastInstanceId % std::numeric_limits<std::int32_t>::max() + 1;
    instanceId_ = static_cast<int>(table.lastInstanceId);
}

Object::~Object() { ReleaseHandles(); }

void Object::ReleaseHandles() {
    Table& table = TheTable();
    detail::ObjectSlot& slot = table.slots[slot_];
    if (slot.object != this || slot.generation != generation_) return;
    slot.object = nullptr;
    // A slot that has used up its generations is retired, so no old handle ever revives.
    if (++slot.generation != 0) table.free.push_back(slot_);
}

const Class& Object::GetClass() const { return Class::Of(*this); }

std::string Object::Text() const { return GetClass().Name(); }

void Object::Dispose() { Log::Error("this object belongs to its owner alone", this); }

void DestroyNow(Object* object) {
    if (object != nullptr) object->Dispose();
}

void DeleteLater(std::unique_ptr<Object> object) {
    if (!object) return;
    object->ReleaseHandles();
    TheTable().pending.push_back(std::move(object));
}

void DeletePending() {
    // A destructor may add more.
    while (!TheTable().pending.empty()) {
        auto dead = std::exchange(TheTable().pending, {});
        dead.clear();
    }
}

}  // namespace engine
