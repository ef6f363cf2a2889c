/*
 * Turns XOR-scrambled texts and bundles back into plain ones. Input counts as scrambled when it
 * starts with one of the known marks; behind the sign come a few key units of its own, and these
 * joined with a secret key make up the repeating key for the body. Input without a mark or too
 * short for its head is returned unchanged.
 */
#include "core/util/FileDecrypt.h"

#include <cstdint>
#include <memory>
#include <optional>

#include "core/config/AppConst.h"
#include "core/config/BuildSettings.h"
#include "core/util/Debuger.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Text.h"

namespace game {

namespace {

constexpr std::size_t kHead = AppConst::SIGN_LEN + AppConst::DYN_KEY_LEN;

/// Empty when the build has none; then everything counts as plain.
const std::string& FileKey() {
    // Runs once, at the first call, so a bad setting is reported a single time and the empty key
    // then stays for the whole run.
    static const std::string key = [] {
        std::string setting = BuildSettings::Get("file_key");
        if (setting.size() == 19) return setting;
        Debuger::LogError("the build setting file_key must have 19 characters");
        return std::string();
    }();
    return key;
}

/// `plain` has room for all of it.
template <class Unit>
void Unscramble(std::basic_string_view<Unit> scrambled, const std::basic_string<Unit>& key,
                Unit* plain) {
    // With many keys in a row the machine takes many units at once.
    std::basic_string<Unit> keys;
    while (keys.size() < 1024) keys += key;
    // Each step is a whole number of keys, so every part starts at the key's first unit: a key of
    // 23 units is repeated 45 times to 1035. The key must not be empty, or the loop above would
    // not end.
    for (std::size_t at = 0; at < scrambled.size(); at += keys.size()) {
        const std::basic_string_view<Unit> part = scrambled.substr(at, keys.size());
        for (std::size_t i = 0; i < part.size(); ++i) {
            plain[at + i] = static_cast<Unit>(part[i] ^ keys[i]);
        }
    }
}

}  // namespace

void FileDecrypt::Init() { FileKey(); }

std::string FileDecrypt::DecryptForChat(std::string_view text) {
    const bool isScrambled = text.starts_with(AppConst::CompanyName) && !FileKey().empty();
    return isScrambled ? DecryptForBytes(text, FileKey()) : std::string(text);
}

std::string FileDecrypt::DecryptForBytes(std::string_view text, std::string_view secretKey) {
    if (!text.starts_with(AppConst::CompanyName)) return std::string(text);

    // Sign, key and body are counted in UTF-16 units here, not in UTF-8 bytes.
    const std::u16string units = engine::ToUtf16(text);
    if (units.size() < kHead) return std::string(text);
    const std::u16string_view all = units;
    const std::u16string key =
        units.substr(AppConst::SIGN_LEN, AppConst::DYN_KEY_LEN) + engine::ToUtf16(secretKey);
    std::u16string plain(units.size() - kHead, u'\0');
    Unscramble<char16_t>(all.substr(kHead), key, plain.data());
    return engine::ToUtf8(plain);
}

engine::SharedBytes FileDecrypt::DecryptForABBytes(engine::SharedBytes data) {
    const bool isNew = data.View().starts_with(AppConst::CompanyName_En);
    const bool isOld = data.View().starts_with(AppConst::CompanyName);
    if ((!isNew && !isOld) || FileKey().empty()) return data;

    engine::ByteReader reader(data.View());
    if (reader.Left() <= kHead + (isNew ? AppConst::FILE_DATA_LEN : 0)) return data;
    reader.Take(AppConst::SIGN_LEN);
    // The secret key comes first here, while texts put the file's own units first.
    const std::string key = FileKey() + std::string(reader.Take(AppConst::DYN_KEY_LEN));
    // A negative length is beyond every file, too.
    const std::size_t length = isNew ? reader.Read<std::uint32_t>() : reader.Left();
    // Bytes behind the stated length are ignored; too few of them mean damage.
    if (length > reader.Left()) return data;

    const std::shared_ptr<char[]> plain(new char[length]);
    Unscramble<char>(reader.Take(length), key, plain.get());
    return {plain, {plain.get(), length}};
}

std::string FileDecrypt::DecryptFileForByte(std::string_view text) {
    const std::size_t body = text.find('@') + 1;  // 0 without one: then all of it is the body
    return std::string(text.substr(0, body)) + DecryptForChat(text.substr(body));
}

}  // namespace game
