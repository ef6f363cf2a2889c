"""Two clients end the story together. The small client of the server's tests has led both characters to
its last boss."""

import os
import sys

from installation import BUILD, ROOT
from pair import Pair

sys.path.append(str(ROOT / "tests/localserver"))
os.environ["LOCALSERVER"] = str(BUILD / "tools/localserver/localserver")
import client  # noqa: E402

pair = Pair("friends")
data = pair.folder / "data.server"
data.mkdir()
server = client.Server(str(data))
server.order("veterans on")
for name in ("Anwen", "Bran"):
    hero = client.play(server, name, password="secret")
    for order in ("give exp 12000", "give diamonds 1", "quest 10 3", "goto 1004"):
        assert server.order(order) == "ok", order
    hero.close()
    while "players=0" not in server.order("status"):
        pass
server.stop()
sys.exit(pair.play())
