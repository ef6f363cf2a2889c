"""A server in a folder of its own, for each test."""

import tempfile
import unittest

from client import Game, Server, play


class LocalServerTest(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = folder.name
        self.start()

    def start(self, *options, environment=None):
        self.server = Server(self.folder, *options, environment=environment)
        self.addCleanup(self.stop, self.server)
        self.server.order("life off")  # nothing comes unasked

    def stop(self, server):
        if server.process.poll() is None:
            self.assertEqual(server.stop(), 0, "the server ends cleanly")

    def game(self, **options):
        game = Game(self.server.addresses["game"], **options)
        self.addCleanup(game.close)
        return game

    def play(self, name="Ann"):
        game = play(self.server, name)
        self.addCleanup(game.close)
        return game

    def assertFaultless(self):
        self.assertIn("faults=0", self.server.order("status"))
