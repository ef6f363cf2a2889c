#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <utility>

#include "script/hotfix/HotfixObject.h"
#include "script/hotfix/ILMethod.h"

namespace game {

/// Finds methods of the hot-update module. Without a module there are none, and that is reported.
class ILMethodHelper {
public:
    /// A method of a class as such. Its handle is kept by the two names alone and goes on in its
    /// own load of the module when another takes over. Throws for a class that the module does not
    /// have; a method that is missing gives a handle that cannot be called.
    static std::shared_ptr<IStaticMethod> GetILStaticMethod(const std::string& className,
                                                            const std::string& funcName,
                                                            std::int16_t paramCount);

    /// A method of an object; null when its class has none. The caller keeps the handle.
    static std::shared_ptr<IInstanceMethod> GetILInstanceMethod(const HotfixObject& instance,
                                                                const std::string& funcName,
                                                                std::int16_t paramCount);

    /// The handles that are kept, by class and method.
    using Methods = std::map<std::string, std::map<std::string, std::shared_ptr<IStaticMethod>>>;
    static const Methods& Known() { return staticMethods_; }
    static void SetKnown(Methods methods) { staticMethods_ = std::move(methods); }

private:
    static inline Methods staticMethods_;
};

}  // namespace game
