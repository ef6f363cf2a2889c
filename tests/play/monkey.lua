-- A minute of random taps, drags and keys in the world; monkey-long.lua takes an hour.
include("lib/monkey.lua")(1, 1)
