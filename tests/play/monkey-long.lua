-- An hour of random taps, drags and keys in the world, by hand and best with the sanitizers:
-- CLIENT=$PWD/out/asan/src/client tools/play tests/play/monkey-long.lua
local seed = 1  -- change it, for other ones
include("lib/monkey.lua")(60, seed)
