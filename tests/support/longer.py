"""The sample in a language whose texts are two fifths longer, in long words."""

import math
import os
import re
import subprocess

from installation import ROOT

FILES = ROOT / "sample/hot_fix_file"
SCRIPTS = FILES / "ResFile/Lua/LuaLogic"

# By their numbers of letters.
WORDS = {len(word): word for word in (
    "Öl", "Tor", "Burg", "Licht", "Wasser", "Laterne", "Werkzeug", "Schlüssel", "Ausrüstung", "Einstellung",
    "Freundschaft", "Einstellungen", "Erfahrungswert", "Geschwindigkeit", "Erfahrungspunkte", "Anmeldebildschirm",
    "Benachrichtigungen", "Laternenwächtergilde", "Ausrüstungsgegenstände")}

# A string of a script, with the key before it.
STRING = re.compile(r'(?P<key>(?:\b\w+ = )?)"(?P<text>(?:[^"\\\n]|\\.)*)"')


def longer(text):
    """The same with a German word for each of its words. Markup and places to fill in stay."""
    def replace(match):
        word = match[0]
        if len(word) == 1 or not word.isalpha():
            return word
        wished = math.ceil(len(word) * 1.4)
        return WORDS[min((length for length in WORDS if length >= wished), default=max(WORDS))]

    return re.sub(r"<.*?>|{.*?}|\\.|[^\W\d_]+", replace, text)


def longer_strings(file, is_text=lambda string: True):
    return STRING.sub(lambda string: f'{string["key"]}"{longer(string["text"])}"' if is_text(string) else string[0],
                      file.read_text())


def is_data_text(string):
    """What has several words, and names and the like of one word."""
    is_name = string["key"] in ("name = ", "title = ", "text = ") and string["text"].isalpha()
    return is_name or re.search(r"\w \w", string["text"])


def translate(sample):
    """Gives a copy of the sample a further language, as docs/scripting.md says."""
    scripts = sample / SCRIPTS.relative_to(FILES.parent)
    tables = [longer_strings(file) for file in (SCRIPTS / "Language/en.velt3d").glob("*.lua")]
    tables.append((ROOT / "tests/support/german.lua").read_text())
    merge = "for id, text in pairs((function()\n%s\nend)()) do all[id] = text end\n"
    (scripts / "Language.velt3d/de.lua").write_text(
        "local all = {}\n" + "".join(merge % table for table in tables) + "return all\n")
    list_file = scripts / "Manager.velt3d/Language.lua"
    list_file.write_text(list_file.read_text().replace(
        'en = "LuaLogic/Language/en",', 'en = "LuaLogic/Language/en", de = "LuaLogic/Language/de",'))
    start = sample / "InternalRes/Text.velt3d/login_language_data.txt"
    start.write_text(longer(start.read_text()))
    for file in (SCRIPTS / "Data.velt3d").glob("[!W]*.lua"):  # the names of windows are no texts
        (scripts / "Data.velt3d" / file.name).write_text(longer_strings(file, is_data_text))


def play(script, folder, *options):
    """Plays it with the package in the folder. Nothing is rasterised."""
    file = folder / f"{script}.lua"
    file.write_text("isBlind = true " + (ROOT / f"tests/play/{script}.lua").read_text())
    result = subprocess.run(
        [ROOT / "tools/start", "--data", folder / script, "--package", folder / "package", "--clock", "fixed",
         "--offscreen", "--play", file, *options], env=os.environ | {"LANG": "de_DE.UTF-8", "GALLIUM_NOOP": "1"})
    assert result.returncode == 0, f"{script}.lua fails with longer texts"
