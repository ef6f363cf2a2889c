/*
 * Keeps one description for each C++ type in a process-wide registry, and uses it to find members
 * by name, call them with boxed values, and fill or copy fields. Make creates the description,
 * SetName enters it in the name index, and lookups walk from a class up through its bases. The
 * registry's lock guards its maps. Members and bases are read without it, so a class has to be
 * filled before other threads use it.
 */
#include "engine/base/Class.h"

#include <cxxabi.h>
#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <mutex>
#include <typeindex>
#include <unordered_map>

#include "engine/base/Log.h"

namespace engine {

namespace {

// Classes are made once and kept for the process.
struct Registry {
    // Recursive because Of keeps it while it calls Make, which takes it again.
    std::recursive_mutex lock;  // workers may be the first to ask for a record's class
    std::unordered_map<std::type_index, Class*> byType;
    std::map<std::string, Class*, std::less<>> byName;
    // What Of answered for each dynamic type. SetName empties it, since a newly described class
    // may fit better.
    std::unordered_map<std::type_index, const Class*> bestFit;
};

Registry& TheRegistry() {
    // Never deleted, so classes can still be looked up while static objects are destroyed at exit.
    static Registry& registry = *new Registry;
    return registry;
}

int Depth(const Class& type) {
    int depth = 0;
    for (const Class* base = type.Base(); base != nullptr; base = base->Base()) ++depth;
    return depth;
}

}  // namespace

// Rebuilds lists and maps at every depth, so that handles nested inside them are led on too. An
// empty handle becomes null without asking `remap`; any other kind of value comes back as it is.
Value Rebound(const Value& value, const Remap& remap) {
    if (const auto* object = value.If<Handle<Object>>()) {
        return *object ? remap(object->get()) : nullptr;
    }
    if (const Args* list = value.If<Args>(); list != nullptr && *list != nullptr) {
        ValueList copy;
        for (const Value& each : **list) copy.push_back(Rebound(each, remap));
        return Value::List(std::move(copy));
    }
    if (const auto* map = value.If<std::shared_ptr<const ValueMap>>()) {
        ValueMap copy;
        for (const auto& [name, each] : **map) copy.emplace_back(name, Rebound(each, remap));
        return std::make_shared<const ValueMap>(std::move(copy));
    }
    return value;
}

std::string Member::Signature() const {
    const TypeRecord* types = invoke.signature->types;
    const std::string result = types[0].name();
    if (kind == Kind::Property || kind == Kind::StaticProperty) return result;
    std::vector<std::string> names;
    // Entry 0 is the result, so the parameters begin at 1.
    for (int i = 1; i <= Parameters(); ++i) names.push_back(types[i].name());
    return fmt::format("({}) -> {}", fmt::join(names, ", "), result);
}

Class& Class::Make(const std::type_info& type, bool isObject) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    Class*& made = registry.byType[type];
    if (made == nullptr) {
        made = new Class;
        made->type_ = &type;
        made->isObject_ = isObject;
        made->name_ = CompilerName(type);
    }
    return *made;
}

const Class& Class::Of(const Object& object) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    // A reference to the map's slot: whatever is assigned to `best` below is also remembered for
    // the next object of this type.
    const Class*& best = registry.bestFit[typeid(object)];
    if (best != nullptr) return *best;
    if (const auto exact = registry.byType.find(typeid(object));
        exact != registry.byType.end() && exact->second->IsDescribed()) {
        return *(best = exact->second);
    }
    for (const auto& [name, type] : registry.byName) {
        // Among the described classes that match, the one with the most bases wins: depth 3 beats
        // depth 1. At equal depth the first by name stays.
        if (type->matches != nullptr && type->matches(object) &&
            (best == nullptr || Depth(*type) > Depth(*best))) {
            best = type;
        }
    }
    if (best == nullptr) best = &Make(typeid(object), true);
    return *best;
}

const Class* Class::Find(std::string_view name) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    const auto found = registry.byName.find(name);
    return found == registry.byName.end() ? nullptr : found->second;
}

std::vector<const Class*> Class::All() {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    std::vector<const Class*> all;
    for (const auto& [name, type] : registry.byName) all.push_back(type);
    return all;
}

void* Class::Cast(void* self, const Class& other) const {
    for (const Class* type = this; type != nullptr; type = type->base_) {
        // Compares before it converts, so `self` is the address for `type` at each step. Without a
        // converter the base shares the address.
        if (type == &other) return self;
        if (type->toBase_ != nullptr) self = type->toBase_(self);
    }
    return nullptr;
}

const Member* Class::FindMember(std::string_view name, Member::Kind kind, int parameters) const {
    for (const Class* type = this; type != nullptr; type = type->base_) {
        for (const Member& member : type->members_) {
            if (member.kind != kind || member.name != name) continue;
            // With 3 parameters and 1 trailing value, calls with 2 or 3 arguments fit.
            const int least = member.Parameters() - static_cast<int>(member.trailing.size());
            if (parameters < 0 || (parameters >= least && parameters <= member.Parameters())) {
                return &member;
            }
        }
    }
    return nullptr;
}

Value Class::Call(void* self, std::string_view method, std::span<const Value> arguments) const {
    const Member* member =
        FindMember(method, Member::Kind::Method, static_cast<int>(arguments.size()));
    if (member == nullptr) {
        throw BadValue(
            fmt::format("{} has no method {} with {} arguments", name_, method, arguments.size()));
    }
    // The member may be inherited, and its functions expect the address of its owner's part.
    self = Cast(self, *member->owner);
    // Cannot go below zero, as FindMember took only a member with at least this many parameters.
    // With 3 parameters, trailing values {a, b} and 2 arguments, 1 is missing and only b is
    // appended.
    const std::size_t missing = static_cast<std::size_t>(member->Parameters()) - arguments.size();
    if (missing == 0) return member->invoke(self, arguments);
    ValueList all(arguments.begin(), arguments.end());
    all.insert(all.end(), member->trailing.end() - static_cast<std::ptrdiff_t>(missing),
               member->trailing.end());
    return member->invoke(self, all);
}

void Class::Fill(void* self, const ValueMap& fields) const {
    for (const auto& [name, value] : fields) {
        const Member* member = FindMember(name, Member::Kind::Property);
        // Only fields have `copy`, so a property that merely has a reader and a writer is refused
        // as well.
        if (member == nullptr || member->copy == nullptr) {
            Log::Error(fmt::format("{} has no field {}", name_, name));
            continue;
        }
        // Caught for each field, so one bad value does not keep the rest from being set.
        try {
            member->assign(Cast(self, *member->owner), std::span(&value, 1));
        } catch (const std::exception& e) {
            Log::Error(fmt::format("{}.{}: {}", name_, name, e.what()));
        }
    }
}

void Class::CopyFields(void* to, const void* from, const Remap& remap) const {
    if (base_ != nullptr) {
        // The cast from const is needed only because converters take a plain `void*`; the source
        // reaches `copy` as const again.
        const auto part = [this](void* self) { return toBase_ ? toBase_(self) : self; };
        base_->CopyFields(part(to), part(const_cast<void*>(from)), remap);
    }
    for (const Member& member : members_) {
        if (member.copy != nullptr) member.copy(member, to, from, remap);
    }
}

std::string Class::CompilerName(const std::type_info& type) {
    int status = 0;
    // The demangler allocates its text with malloc, hence `std::free`. When it fails, the raw name
    // is used.
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), &std::free);
    return status == 0 ? name.get() : type.name();
}

std::string Class::EnumText(const EnumValue& value) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    if (const auto type = registry.byType.find(value.type); type != registry.byType.end()) {
        for (const auto& [name, number] : type->second->enumerators_) {
            // When enumerators share a number, the one added first gives the name.
            if (number == value.number) return name;
        }
    }
    return std::to_string(value.number);
}

void Class::SetName(std::string name) {
    Registry& registry = TheRegistry();
    const std::lock_guard lock(registry.lock);
    name_ = std::move(name);
    described_ = true;
    // Another class described later by the same name takes over this entry.
    registry.byName[name_] = this;
    registry.bestFit.clear();
}

void Class::SetBase(Class& base, void* (*toBase)(void*)) {
    base_ = &base;
    // Engine objects are passed around by their `Object*`, which no cast changes.
    toBase_ = isObject_ ? nullptr : toBase;
}

Member& Class::Add(const char* name, Member::Kind kind, const Callable& callable) {
    // A deque keeps earlier members where they are when it grows. The returned one still lacks its
    // writer, `copy` and trailing values, which the caller can set.
    Member& member = members_.emplace_back();
    member.name = name;
    member.owner = this;
    member.kind = kind;
    member.invoke = callable;
    return member;
}

void Class::AddEnumerator(std::string name, std::int32_t value) {
    enumerators_.emplace_back(std::move(name), value);
}

}  // namespace engine
