"""What the packer tells about a game that no source by itself gives away. It asks the client and the
local server, so both have to be built."""

import json
import pathlib
import shutil
import subprocess
import tempfile
import unittest

ROOT = pathlib.Path(__file__).resolve().parents[2]
PACK = ROOT / "out/build/tools/pack/pack"
TABLES = "hot_fix_file/ResFile/Lua/LuaLogic/Data.velt3d"

BUTTON = """{
    "rect": "center",
    "components": [{"class": "Image"}],
    "children": [{"name": "Caption", "rect": "fill",
                  "components": [{"class": "Label", "text": "OK"}]}]
}"""
WINDOW = """{
    "children": [
        {"name": "Ok", "like": {"$asset": "UI/Button"}, "components": [
            {"class": "InputField", "label": {"$object": "Ok/Caption", "$component": "Label"}}
        ]}
    ]
}"""


class Pack(unittest.TestCase):
    def setUp(self):
        folder = tempfile.TemporaryDirectory()
        self.addCleanup(folder.cleanup)
        self.folder = pathlib.Path(folder.name)

    def write(self, path, text):
        file = self.folder / "source" / path
        file.parent.mkdir(parents=True, exist_ok=True)
        file.write_text(text)

    def pack(self):
        packed = subprocess.run([PACK, "source", "out"], cwd=self.folder, text=True,
                                stdout=subprocess.DEVNULL, stderr=subprocess.PIPE)
        self.assertEqual(packed.returncode != 0, packed.stderr != "")
        return packed.stderr.splitlines()

    def test_a_template_that_the_client_does_not_take(self):
        self.write("hot_fix_file/UI/Button.json", BUTTON)
        self.write("hot_fix_file/UI/Window.json", WINDOW)
        self.assertEqual(self.pack(), [])
        cases = [
            ("Button", '"text"', '"txet"', "Button.json:5: Label has no field txet"),
            ("Button", '"class": "Image"', '"class": "Imaeg"', "Button.json:3: there is no component class Imaeg"),
            ("Button", '"children"', '"childern"', "Button.json:4: an object has no childern"),
            ("Window", '"Ok/Caption"', '"Ok/Capiton"', "Window.json:4: there is no object Ok/Capiton"),
            ("Window", '"UI/Button"', '"UI/Window"', "Window.json:1: it needs itself"),
            # What is made of a changed template no longer fits it.
            ("Button", '"name": "Caption"', '"name": "Text"', "Window.json:4: there is no object Ok/Caption"),
        ]
        sources = {"Button": BUTTON, "Window": WINDOW}
        for name, old, new, told in cases:
            with self.subTest(told):
                self.write(f"hot_fix_file/UI/{name}.json", sources[name].replace(old, new))
                faults = self.pack()
                self.assertTrue(any(told in fault for fault in faults), faults)
                self.write(f"hot_fix_file/UI/{name}.json", sources[name])
                self.assertEqual(self.pack(), [])

    def test_a_world_that_the_local_server_does_not_take(self):
        for path in ("server", TABLES, "hot_fix_file/ResFile/Lua/LuaLogic/Define.velt3d"):
            shutil.copytree(ROOT / "sample" / path, self.folder / "source" / path)
        scenes = self.folder / "source/hot_fix_file/ResFile/Scenes"
        scenes.mkdir()
        world = json.loads((ROOT / "sample/server/world.json").read_text())
        # The maps' sources are read where they are, and not packed.
        world["mapSources"] = str(ROOT / "sample/hot_fix_file/ResFile/Scenes/{}.map")
        self.write("server/world.json", json.dumps(world, indent=1))
        self.assertEqual(self.pack(), [])
        maps = (self.folder / "source" / TABLES / "Maps.lua").read_text()
        for old, new, told in [
            ("to = 1003, at", "to = 1033, at", "map 1002: the portal at 496, 208 leads to the map 1033"),
            ("arrival = {448, 488, 0}", "arrival = {4, 4, 0}", "map 1001: the arrival at 4, 4"),
        ]:
            with self.subTest(told):
                self.write(f"{TABLES}/Maps.lua", maps.replace(old, new))
                line = maps[: maps.index(old)].count("\n") + 1
                faults = self.pack()
                self.assertTrue(any(f"Maps.lua:{line}: {told}" in fault for fault in faults), faults)


if __name__ == "__main__":
    unittest.main()
