#pragma once

#include <string>

#include "engine/base/Value.h"
#include "net/web/HttpEvent.h"

namespace game {

/// One call to the account service: a path for each type, and values that travel as a JSON object
/// in the order in which they were pushed.
class HttpMessage {
public:
    /// Some paths end in `param`: a name, or a query.
    explicit HttpMessage(HttpEventType type, const std::string& param = {});

    /// Each key once. Returns the key and the value's text, which signs are made of.
    std::string PushValue(const std::string& key, engine::Value value);
    const engine::ValueMap& GetDic() const { return values_; }

    /// The reply comes as an `HttpEvent`. Only feedback tickets send `s`, in place of the values.
    void SendMessage(const std::string& s = {}) const;

    HttpEventType etype;
    std::string apiPath;

private:
    engine::ValueMap values_;
};

}  // namespace game
