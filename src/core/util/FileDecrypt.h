#pragma once

#include <string>
#include <string_view>

#include "engine/base/SharedBytes.h"

namespace game {

/// Turns scrambled files back into plain ones: texts, bundles in an old and a new form, and the
/// package's configuration. What is not scrambled, or damaged, comes back as it is. Any thread.
///
/// The key is part of the build settings, "file_key", 19 ASCII characters, together with 4 units
/// at the head of each file. docs/formats.md describes the forms.
class FileDecrypt {
public:
    /// Takes the key from the build settings, and reports a bad one. The readers do it themselves
    /// when nobody did.
    static void Init();

    static std::string DecryptForChat(std::string_view text);
    /// The same with a key of the caller's. Texts are UTF-8 here, so they are their own bytes.
    static std::string DecryptForBytes(std::string_view text, std::string_view secretKey);
    static engine::SharedBytes DecryptForABBytes(engine::SharedBytes data);
    /// Up to its first "@" the text is plain; the rest is a scrambled one.
    static std::string DecryptFileForByte(std::string_view text);
};

}  // namespace game
