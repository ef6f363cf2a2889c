"""What tools/start makes of its folders. The client is a shell script that prints what it gets."""

import os
import pathlib
import subprocess
import tempfile
import unittest

START = pathlib.Path(__file__).resolve().parents[2] / "tools" / "start"
CLIENT = """#!/bin/sh
echo "$2"
web=$(sed -n 's/^web=//p' "$4/game_config.txt")
echo "$web"
python3 -c 'import sys, urllib.request as r; print(r.urlopen(sys.argv[1]).read().decode())' "$web/hot/own.txt"
while [ -e hold ]; do sleep 0.05; done
"""


class Start(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name).resolve()
        (self.folder / "package").mkdir()
        (self.folder / "package/game_config.txt").write_text("web={web}\n")
        (self.folder / "package/own.txt").write_text("from this package")
        (self.folder / "client").write_text(CLIENT)
        (self.folder / "client").chmod(0o755)

    def start(self, data, *options):
        options = options or ("--package", "package", "--data", data)
        process = subprocess.Popen(
            [START, *options], cwd=self.folder, text=True,
            env={**os.environ, "CLIENT": str(self.folder / "client")},
            stdout=subprocess.PIPE, stderr=subprocess.PIPE)
        return self.enterContext(process)

    def test_client_and_server_get_the_given_package(self):
        data, address, served = self.start("d/").communicate()[0].splitlines()
        self.assertEqual(data, str(self.folder / "d"))
        self.assertRegex(address, r"^http://127\.0\.0\.1:\d+$")
        self.assertEqual(served, "from this package")

    def test_a_data_folder_serves_one_start_however_it_is_spelled(self):
        hold = self.folder / "hold"
        hold.touch()
        first = self.start("d")
        self.addCleanup(hold.unlink, missing_ok=True)
        first.stdout.readline()
        for spelling in ("d", "d/", "./package/../d"):
            second = self.start(spelling)
            self.assertIn("already running", second.communicate(timeout=30)[1])
            self.assertEqual(second.returncode, 1)
        hold.unlink()
        first.communicate()
        again = self.start("d/")
        again.communicate()
        self.assertEqual((first.returncode, again.returncode), (0, 0))

    def test_each_further_client_gets_a_folder_of_its_own(self):
        hold = self.folder / "hold"
        hold.touch()
        self.addCleanup(hold.unlink, missing_ok=True)
        clients = [self.start("d")]
        self.assertEqual(clients[0].stdout.readline().strip(), str(self.folder / "d"))
        for number in (2, 3):
            clients.append(self.start("d", "--join", "d"))
            self.assertEqual(clients[-1].stdout.readline().strip(), str(self.folder / f"d.{number}"))
        refused = self.start("d", "--join", "d", "--data", "d.3")
        self.assertIn("already running", refused.communicate(timeout=30)[1])
        hold.unlink()
        for client in reversed(clients):
            client.communicate(timeout=30)
        late = self.start("d", "--join", "d")
        self.assertIn("No game is running", late.communicate(timeout=30)[1])

    def test_other_users_cannot_read_what_the_server_keeps(self):
        (self.folder / "d.server").mkdir(mode=0o755)
        self.start("d").communicate()
        self.assertEqual((self.folder / "d.server").stat().st_mode & 0o777, 0o700)

    def test_a_copy_of_the_sample_is_packed_and_served(self):
        (self.folder / "copy").mkdir()
        (self.folder / "copy/game_config.txt").write_text("web={web}\n")
        (self.folder / "copy/own.txt").write_text("from the copy")
        client = self.start("d", "--sample", "copy", "--data", "d")
        self.assertIn("from the copy", client.communicate(timeout=60)[0])
        (self.folder / "copy/pack.json").write_text("{")
        broken = self.start("d", "--sample", "copy", "--data", "d")
        output, errors = broken.communicate(timeout=60)
        self.assertIn("copy/pack.json:1: ", errors)
        self.assertNotEqual(broken.returncode, 0)
