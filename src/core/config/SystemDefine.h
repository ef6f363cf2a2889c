#pragma once

namespace game {

/// The kind of device that the client takes itself to run on: a desktop, unless `app` says phone.
class SystemDefine {
public:
    static inline bool IS_VELT_EDITOR = false;
    static inline bool IS_VELT_ANDROID = false;
    static inline bool IS_VELT_IPHONE = false;
    static inline bool IS_VELT_STANDALONE_WIN = true;
    static inline bool IS_VELT_STANDALONE_OSX = false;
    static inline bool IS_VELT_TEMP_TEST = false;

    /// Started with `--developer`: F4 and F5 reload scripts.
    static inline bool isDeveloper = false;

    static void SetPhone() {
        IS_VELT_ANDROID = true;
        IS_VELT_STANDALONE_WIN = false;
    }
};

}  // namespace game
