-- Eight hours of auto battle with mishaps. It is no part of ./test: tools/play tests/play/soak-long.lua
include("lib/soak.lua")(8 * 60)
