-- Ten minutes of auto battle with mishaps; soak-long.lua plays eight hours.
include("lib/soak.lua")(10)
