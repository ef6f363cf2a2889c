#pragma once

#include <string>
#include <string_view>

#include "core/config/BuildSettings.h"
#include "engine/base/Text.h"
#include "tests/TemporaryFolder.h"

// The other side of `FileDecrypt`: what the packer does to the files of a game.
namespace game {

inline const std::string kFileKey = "the-key-of-the-test";

/// The client keeps the first key that it sees, so all tests use this one.
inline void UseFileKey() {
    const TemporaryFolder folder;
    folder.Write("settings", "file_key=" + kFileKey);
    BuildSettings::Read(folder / "settings");
}

/// Every character with its partner of the repeating key.
template <class Text>
Text Masked(Text text, const Text& key) {
    for (std::size_t i = 0; i < text.size(); ++i) text[i] ^= key[i % key.size()];
    return text;
}

inline std::string ScrambledText(std::u16string_view plain) {
    const std::u16string own = u"k9\u00e9#";
    const std::u16string key = own + engine::ToUtf16(kFileKey);
    return engine::ToUtf8(u"wuk" + own + Masked(std::u16string(plain), key));
}

}  // namespace game
