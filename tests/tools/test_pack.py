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
    "components": [{"class": "Image"}, {"class": "Button", "onClick": [
        {"target": {"$object": "", "$component": "LuaUI"}, "method": "OnClick", "argument": "Ok"}
    ]}, {"class": "LuaUI"}],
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
            ("Button", '"text"', '"txet"', "Button.json:7: Label has no field txet"),
            ("Button", '"class": "Image"', '"class": "Imaeg"', "Button.json:3: there is no component class Imaeg"),
            ("Button", '"OnClick"', '"OnClikc"', "Button.json:4: LuaUI has no method OnClikc"),
            ("Button", '"children"', '"childern"', "Button.json:6: an object has no childern"),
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

    def test_one_of_two_clips_that_the_client_does_not_take(self):
        clip = '{"length": 1,\n"%s": true}'
        self.write("hot_fix_file/Doors.velt3d/Open.clip.json", clip % "loop")
        self.write("hot_fix_file/Doors.velt3d/Shut.clip.json", clip % "lopo")
        faults = self.pack()
        self.assertEqual(len(faults), 1, faults)
        self.assertTrue(faults[0].endswith("Shut.clip.json:2: ClipData has no field lopo"), faults)

    def test_a_text_style_that_the_client_does_not_take(self):
        self.write("hot_fix_file/Title.json", '{"components": [{"class": "Label", "textStyle": "title"}]}')
        for size, faults in ("26", 0), ('"large"', 1):
            self.write("theme.json", '{"textStyles": {\n"title": {"fontSize": %s}}}' % size)
            told = self.pack()
            self.assertEqual(len(told), faults, told)
        self.assertIn("theme.json:2: Label.fontSize", told[0])

    def test_a_world_that_the_local_server_does_not_take(self):
        for path in ("server", TABLES, "hot_fix_file/ResFile/Lua/LuaLogic/Define.velt3d"):
            shutil.copytree(ROOT / "sample" / path, self.folder / "source" / path)
        scenes = self.folder / "source/hot_fix_file/ResFile/Scenes"
        scenes.mkdir()
        world = json.loads((ROOT / "sample/server/world.json").read_text())
        # The maps' sources are read where they are, and not packed.
        world["mapSources"] = str(ROOT / "sample/hot_fix_file/ResFile/Scenes/{}.map")
        self.write("server/world.json", json.dumps(world, indent=1))
        self.write("build_settings.txt", "check_value_mask=1\n")
        self.assertIn("build_settings.txt have no session_keys", "".join(self.pack()))
        (self.folder / "source/build_settings.txt").unlink()
        self.write("server/world.json", "[]")
        self.assertIn("world.json:1: it must be one JSON object", "".join(self.pack()))
        self.write("server/world.json", json.dumps(world, indent=1))
        self.assertEqual(self.pack(), [])
        for table, old, new, told in [
            ("Maps", "to = 1003, at", "to = 1033, at", "map 1002: the portal at 496, 208 leads to the map 1033"),
            ("Maps", "arrival = {448, 488, 0}", "arrival = {4, 4, 0}", "map 1001: the arrival at 4, 4"),
            ("Maps", "id = 2, to", "id = 1, to", "map 1002: the portal at 112, 400 has the id 1"),
            ("Maps", "id = 2, to", "to", "map 1002: the portal at 112, 400 has no id"),
            ("Quests", 'kind = "kill"', 'kind = "kil"', 'quest 2: kind: there is no kind "kil"'),
            ("Items", "price = 4,", 'price = "4",', "item 40057: price: this is no number"),
            ("Actors", "health = 170", "health = 0", "monster 2: health: it would be born dead"),
        ]:
            with self.subTest(told):
                sound = (self.folder / "source" / TABLES / f"{table}.lua").read_text()
                self.write(f"{TABLES}/{table}.lua", sound.replace(old, new, 1))
                line = sound[: sound.index(old)].count("\n") + 1
                faults = self.pack()
                self.write(f"{TABLES}/{table}.lua", sound)
                self.assertEqual(len(faults), 1, faults)
                self.assertIn(f"{table}.lua:{line}: {told}", faults[0])

    def test_what_tables_and_scripts_name_and_the_game_lacks(self):
        data, template = "hot_fix_file/ResFile/Lua/LuaLogic/Data", "hot_fix_file/ResFile/UI/Window/Bag.json"
        script = "hot_fix_file/ResFile/Lua/LuaLogic/Window.velt3d/Bag.lua"
        sources = {
            data + ".velt3d/Actors.lua": 'return {\n {model = "Model/Boar", says = "24/7, and/or"},\n}\n',
            data + ".velt3d/Buffs.lua": 'return {trail = "Effect/Hit" .. "Ice", wound = "Effect/HitIce#Hand"}\n',
            data + "/Windows.velt3d/Bag.lua": 'return {[25] = {name = "Bag"}}\n',
            script: '-- The bag.\nlocal actors = require("LuaLogic/Data/Actors")\n',
            template: '{"components": [\n {"class": "LuaComponent", "filePath": "LuaLogic/Window/Bag.lua"}\n]}\n',
            "hot_fix_file/ResFile/Model/Boar.json": "{}",
            "hot_fix_file/ResFile/Effect/HitIce.json": "{}",
        }
        for path, text in sources.items():
            self.write(path, text)
        self.assertEqual(self.pack(), [])
        for path, old, new, told in [
            (data + ".velt3d/Actors.lua", "Model/Boar", "Model/Baor", "Actors.lua:2: there is no Model/Baor"),
            (data + ".velt3d/Actors.lua", "Model/Boar", "Modle/Boar", "Actors.lua:2: there is no Modle/Boar"),
            (data + ".velt3d/Buffs.lua", "HitIce#", "HitIcy#", "Buffs.lua:1: there is no Effect/HitIcy"),
            (data + "/Windows.velt3d/Bag.lua", '"Bag"', '"Bug"', "Bag.lua:1: there is no Bug"),
            (script, "Data/Actors", "Data/Actor", "Bag.lua:2: there is no LuaLogic/Data/Actor"),
            (template, "Window/Bag", "Window/Bug", "Bag.json:2: there is no LuaLogic/Window/Bug.lua"),
        ]:
            with self.subTest(told):
                self.write(path, sources[path].replace(old, new))
                faults = self.pack()
                self.assertEqual(len(faults), 1, faults)
                self.assertTrue(faults[0].endswith(told), faults)
                self.write(path, sources[path])
                self.assertEqual(self.pack(), [])


if __name__ == "__main__":
    unittest.main()
