#pragma once

#include <string>
#include <vector>

#include "script/queries/LanguageMnager.h"

namespace game {

class ClientDefine {
public:
    /// The names of the four jobs, read from the language table at the first call.
    static const std::vector<std::string>& JOB_NAME() {
        static const std::vector<std::string> names{
            LanguageMnager::Get(80020), LanguageMnager::Get(80021), LanguageMnager::Get(80022),
            LanguageMnager::Get(80023)};
        return names;
    }
};

}  // namespace game
