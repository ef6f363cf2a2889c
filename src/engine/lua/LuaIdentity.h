#pragma once

struct lua_State;

namespace engine {

class Lua;
class Object;

/// For an object that a pool lends again. Scripts get it as a new userdata from now on, and what
/// they have kept of it is no longer current. It still reaches the object.
void Renew(const Lua& lua, const Object& object);

/// False for the userdata of an object that has been renewed since.
bool IsCurrent(lua_State* state, int index);

}  // namespace engine
