#pragma once

#include <deque>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

#include "engine/base/Object.h"
#include "engine/base/Value.h"

struct lua_State;

namespace engine {

/// Where the handles inside a copied object lead: from the source's parts to the copy's own.
class Remap {
public:
    virtual Object* operator()(Object* original) const = 0;

protected:
    ~Remap() = default;
};

/// A boxed value for a copied object: handles lead where `remap` says, lists are the copy's own.
Value Rebound(const Value& value, const Remap& remap);

/// A type in a signature: its name as script writers read it, and whether what stands at an index
/// of a script's stack suits it.
struct TypeRecord {
    std::string (*name)();
    bool (*fits)(lua_State* state, int index);
};

/// Any function; it is called as the type that it had.
using AnyFunction = void (*)();

/// The types of a function that begins with a receiver, and how scripts and boxed values call it.
struct CallSignature {
    const TypeRecord* types;  // of the result, then of each parameter
    int parameters;
    /// The script's arguments stand from `first` on. Returns the number of results on the stack.
    int (*fromScript)(lua_State* state, int first, AnyFunction function, void* self);
    Value (*fromValues)(AnyFunction function, void* self, std::span<const Value> arguments);
};

/// A function that scripts and calls by name can reach.
struct Callable {
    const CallSignature* signature = nullptr;
    AnyFunction function = nullptr;
    void* (*receiver)(lua_State*) = nullptr;  // takes it from the stack; null for statics

    explicit operator bool() const { return signature != nullptr; }

    /// `self` is the `Object*` of an engine object, else the address of the record or value itself.
    Value operator()(void* self, std::span<const Value> arguments) const {
        return signature->fromValues(function, self, arguments);
    }
};

/// One line of a class description.
struct Member {
    enum class Kind : std::uint8_t { Method, Static, Property, StaticProperty, Constructor };

    std::string name;
    const Class* owner = nullptr;  // whose `self` the functions take
    Kind kind = Kind::Method;
    Callable invoke;  // of a property, its reader
    Callable assign;  // its writer, if it has one
    /// Only of fields, which templates fill and copies take over.
    void (*copy)(const Member& field, void* to, const void* from, const Remap& remap) = nullptr;
    std::vector<Value> trailing;  // stand in for arguments that are left out

    int Parameters() const { return invoke.signature->parameters; }
    /// "(string, integer) -> Transform", for the list of classes that script writers read.
    std::string Signature() const;
};

/// What is known of a C++ class at run time. There is one for each type that is asked for; the
/// lines of `Describe` fill it. Templates, buttons, messages, scripts and the hot-update module all
/// find classes and members here by their exact names.
class Class {
public:
    template <class T>
    static Class& Of() {
        static Class& type = Make(typeid(T), std::is_base_of_v<Object, T>);
        return type;
    }

    /// The described class that fits the object best.
    static const Class& Of(const Object& object);
    /// The class that was described by that name, or null.
    static const Class* Find(std::string_view name);
    /// All described classes, by name.
    static std::vector<const Class*> All();

    /// The described name; of a class that was never described, the compiler's.
    const std::string& Name() const { return name_; }
    bool IsDescribed() const { return described_; }
    const Class* Base() const { return base_; }

    /// Whether this class is `other` or derives from it, as far as the descriptions say.
    bool Is(const Class& other) const {
        for (const Class* type = this; type != nullptr; type = type->base_) {
            if (type == &other) return true;
        }
        return false;
    }

    /// The address of the part that is an `other`, or null. Engine objects keep theirs.
    void* Cast(void* self, const Class& other) const;

    const std::deque<Member>& Members() const { return members_; }

    /// The first member of that name and kind, own ones before inherited ones. `parameters` of -1
    /// takes any number. Trailing values count as given.
    const Member* FindMember(std::string_view name, Member::Kind kind, int parameters = -1) const;

    /// Calls a method by name with boxed arguments. Throws `BadValue` when there is none.
    Value Call(void* self, std::string_view method, std::span<const Value> arguments) const;

    /// Sets authored fields from a template's text. What does not fit is reported and left alone.
    void Fill(void* self, const ValueMap& fields) const;

    /// Copies the authored fields, inherited ones first.
    void CopyFields(void* to, const void* from, const Remap& remap) const;

    /// How the compiler spells a type that nobody need have described.
    static std::string CompilerName(const std::type_info& type);

    /// The name of an enumerator as it was described, else its number.
    static std::string EnumText(const EnumValue& value);

    // Filled by `Describe` and by the component kinds.
    void SetName(std::string name);
    void SetBase(Class& base, void* (*toBase)(void*));
    Member& Add(const char* name, Member::Kind kind, const Callable& callable);
    void AddEnumerator(std::string name, std::int32_t value);
    const std::vector<std::pair<std::string, std::int32_t>>& Enumerators() const {
        return enumerators_;
    }

    /// Makes a new object of this class, where it can be made without arguments.
    std::unique_ptr<Object> (*create)() = nullptr;
    /// Whether an engine object is of this class, whatever the descriptions say.
    bool (*matches)(const Object&) = nullptr;
    /// The hooks that a component class overrides, as flags.
    unsigned hooks = 0;
    /// Copies a plain value out of a script's box.
    Value (*toValue)(const void*) = nullptr;
    /// Whether what `self` stands for is over; only for classes that a routine may wait for.
    bool (*isOver)(void* self) = nullptr;

private:
    Class() = default;
    static Class& Make(const std::type_info& type, bool isObject);

    std::string name_;
    const std::type_info* type_ = nullptr;
    bool isObject_ = false;
    bool described_ = false;
    Class* base_ = nullptr;
    void* (*toBase_)(void*) = nullptr;
    std::deque<Member> members_;  // scripts keep addresses of its entries
    std::vector<std::pair<std::string, std::int32_t>> enumerators_;
};

}  // namespace engine
