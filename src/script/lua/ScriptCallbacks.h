/*
 * Two lists are written as macros that apply another macro, CALLBACK, to each entry, so that one
 * list can yield callback types in one place and listeners in another. An entry has a name, a
 * result and up to five arguments, so CALLBACK has to be variadic: FuncWithNone passes two items,
 * FuncWithGhostIntLong3 seven. The short spellings, such as Int, are looked up where a list is
 * expanded, and the names from `callback` must be visible there. A type with a bare comma, such as
 * a map, would be split into two items and needs an alias first.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"
#include "engine/base/Value.h"

namespace engine {
// A declaration is enough, because the catalogue only names the class inside the shared pointer
// `Table`. Such a pointer can be copied and destroyed while the class is incomplete; whoever looks
// into the table needs the full header. As a result, a null `Table` is how "nothing" comes back.
class LuaTable;
// Passed as a plain pointer, which keeps no object alive beyond the call. In
// FuncWithGameObjectActionParam it comes with a `CallBack`, itself a delegate that takes an
// argument list.
class SceneObject;
// Appears as `Trans`, both as an argument and, in FuncTransWithTransBoolIntVector2, as the result.
// Read the second item of an entry for the result rather than its name: FuncWithTrans gives a
// `MaybeText`. Vectors and colours go by value instead, so their header is included above.
class Transform;
}  // namespace engine

// The one catalogue of signatures in which the core calls its two script layers: name, result,
// arguments. `DefineLuaDelegate` makes callback types of it, for functions of the scripts'
// global tables; `HotfixImpl` listeners, for objects of the hot-update module. The names are known
// to both layers. Of texts and tables nothing may come back; it differs from an empty text.

/// Those whose types stand on this layer or below.
#define GAME_SCRIPT_CALLBACKS(CALLBACK)                                                           \
    CALLBACK(FuncWithInt2, void, Int, Int)                                                        \
    CALLBACK(FuncWithInt, void, Int)                                                              \
    CALLBACK(FuncWithIntString, void, Int, const Text&)                                           \
    CALLBACK(FuncWithIntLong, void, Int, Long)                                                    \
    CALLBACK(FuncVector2WithString, engine::Vector2, const Text&)                                 \
    CALLBACK(FuncStringWithInt, MaybeText, Int)                                                   \
    CALLBACK(FuncColorWithInt, engine::Color, Int)                                                \
    CALLBACK(FuncIntWithString, Int, const Text&)                                                 \
    CALLBACK(FuncBoolWithString, bool, const Text&)                                               \
    CALLBACK(FuncTransWithTransBoolIntVector2, Trans, Trans, bool, Int, engine::Vector2)          \
    CALLBACK(FuncWithInt2Trans, void, Int, Int, Trans)                                            \
    CALLBACK(FuncWithNone, void)                                                                  \
    CALLBACK(FuncStringWithNone, MaybeText)                                                       \
    CALLBACK(FuncWithTrans, MaybeText, Trans)                                                     \
    CALLBACK(FuncTableWithNone, Table)                                                            \
    CALLBACK(FuncBoolWithLong, bool, Long)                                                        \
    CALLBACK(FuncBoolWithNone, bool)                                                              \
    CALLBACK(FuncWithLongInt, void, Long, Int)                                                    \
    CALLBACK(FuncWithLong, void, Long)                                                            \
    CALLBACK(FuncLongWithNone, Long)                                                              \
    CALLBACK(FuncIntWithLong, Int, Long)                                                          \
    CALLBACK(FuncIntWithNone, Int)                                                                \
    CALLBACK(FuncWithInt3, void, Int, Int, Int)                                                   \
    CALLBACK(FuncStringWithStringInt, MaybeText, const Text&, Int)                                \
    CALLBACK(FuncIntWithInt, Int, Int)                                                            \
    CALLBACK(FuncIntWithInt2, Int, Int, Int)                                                      \
    CALLBACK(FuncWithTable, void, Table)                                                          \
    CALLBACK(FuncStringWithIntString, MaybeText, Int, const Text&)                                \
    CALLBACK(FuncWithBool, void, bool)                                                            \
    CALLBACK(FuncWithLong4, void, Long, Long, Long, Long)                                         \
    CALLBACK(FuncBoolWithInt, bool, Int)                                                          \
    CALLBACK(FuncBoolWithIntBool, bool, Int, bool)                                                \
    CALLBACK(FuncListIntWithListInt, std::vector<Int>, const std::vector<Int>&)                   \
    CALLBACK(FuncLongWithInt, Long, Int)                                                          \
    CALLBACK(FuncWithTransformObjectString2, void, Trans, const engine::Value&, const MaybeText&, \
             const MaybeText&)                                                                    \
    CALLBACK(FuncTableWithInt, Table, Int)                                                        \
    CALLBACK(FuncWithGameObjectActionParam, void, engine::SceneObject*, const CallBack&,          \
             const engine::Args&)                                                                 \
    CALLBACK(FuncTableWithTransformBool, Table, Trans, bool)                                      \
    CALLBACK(FuncTableWithTransform, Table, Trans)                                                \
    CALLBACK(FuncWithTableListShort2, void, Table, std::int16_t, std::int16_t)                    \
    CALLBACK(FuncWithObjectsArray, void, const engine::Args&)

/// Those that speak of actors and messages. Whoever fetches or calls one knows the types.
#define GAME_UPPER_SCRIPT_CALLBACKS(CALLBACK)                             \
    CALLBACK(FuncWithGhost, void, Ghost*)                                 \
    CALLBACK(FuncWithGhostInt, void, Ghost*, Int)                         \
    CALLBACK(FuncWithGhostIntBool, void, Ghost*, Int, bool)               \
    CALLBACK(FuncWithGhostInt2, void, Ghost*, Int, Int)                   \
    CALLBACK(FuncWithGhostIntLong, void, Ghost*, Int, Long)               \
    CALLBACK(FuncWithGhostIntString, void, Ghost*, Int, const Text&)      \
    CALLBACK(FuncWithGhostIntLong2, void, Ghost*, Int, Long, Long)        \
    CALLBACK(FuncWithGhostIntLong3, void, Ghost*, Int, Long, Long, Long)  \
    CALLBACK(FuncWithGhostGameObject, void, Ghost*, engine::SceneObject*) \
    CALLBACK(FuncWithByteMsgPacket, void, std::uint8_t, const std::shared_ptr<MsgPacket>&)

namespace game {

// Needed only by the second list, which spells the class without its namespace; code that expands
// that list has to stand where `game::Ghost` is found. The first list does not mention it, so code
// on the lower layers can expand that one without knowing actors.
class Ghost;
// Travels in FuncWithByteMsgPacket as a reference to a shared pointer. A listener that wants the
// packet after the call has to copy the pointer, since the reference alone does not extend its
// life.
class MsgPacket;

/// How the catalogue spells its types.
namespace callback {
using Int = std::int32_t;
using Long = std::int64_t;
using Text = std::string;
using MaybeText = std::optional<std::string>;
using Table = std::shared_ptr<engine::LuaTable>;
using Trans = engine::Transform*;
using CallBack = engine::Delegate<void(const engine::Args&)>;
}  // namespace callback

}  // namespace game
