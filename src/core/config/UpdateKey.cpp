/*
 * Checks signatures against the public key in the build settings, which is looked up anew on each
 * call.
 */
#include "core/config/UpdateKey.h"

#include "core/config/BuildSettings.h"
#include "engine/base/Signature.h"

namespace game {

namespace {

const std::string& Key() { return BuildSettings::Get("update_key"); }

}  // namespace

bool UpdateKey::IsSet() { return !Key().empty(); }

bool UpdateKey::HasSigned(std::string_view text, const std::string& signature) {
    return engine::IsSignedWith(Key(), text, signature);
}

// Without a key the answer is false whatever "allow_http" says; with one, only exactly "1" permits
// plain http.
bool UpdateKey::NeedsHttps() { return IsSet() && BuildSettings::Get("allow_http") != "1"; }

}  // namespace game
