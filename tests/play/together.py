import sys

from pair import Pair

sys.exit(Pair("together").play())
