#include <fmt/format.h>
#include <gtest/gtest.h>

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Object.h"
#include "tests/TemporaryFolder.h"
#include "tests/engine/asset/Pack.h"

namespace engine {
namespace {

/// Some editors begin a text with it.
const std::string kMark = "\uFEFF";

std::string TextIn(const std::string& file, const char* name) {
    Bundle* bundle = Bundle::OpenFile(file);
    if (bundle == nullptr) return "no bundle";
    const auto* text = bundle->Load<TextAsset>(name);
    std::string bytes(text != nullptr ? text->Bytes() : "no text");
    bundle->Unload(true);
    DeletePending();
    return bytes;
}

TEST(Pack, SourcesBecomeBundlesThatTheClientReads) {
    const TemporaryFolder folder;
    folder.Write("source/game_config.txt", "version=1");
    folder.Write("source/InternalRes/Text.velt3d/deeper/welcome.txt", "hello");
    folder.Write("source/InternalRes/Text.velt3d/bye.lua", kMark + "return 'bye'");
    folder.Write("source/hot_fix_file/Res/Table/ex_res.txt", "60");
    folder.Write("source/server/world.txt", "not for the client");
    EXPECT_EQ(Pack(folder), "packed 3 of 3 files\n");

    EXPECT_EQ(folder.Read("out/game_config.txt"), "version=1");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/Text.velt3d", "welcome"), "hello");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/Text.velt3d", "bye.lua"), "return 'bye'");
    EXPECT_EQ(TextIn(folder / "out/hot_fix_file/Res/Table/ex_res.velt3d", "ex_res"), "60");
    EXPECT_FALSE(std::filesystem::exists(folder / "out/server"));

    // What templates call it by does not tell where the package keeps it.
    Bundle* bundle = Bundle::OpenFile(folder / "out/hot_fix_file/Res/Table/ex_res.velt3d");
    EXPECT_EQ(Bundle::Find("Res/Table/ex_res"), bundle->Load("ex_res"));
    EXPECT_NE(Bundle::Find("Res/Table/ex_res"), nullptr);
    EXPECT_EQ(Bundle::Find("Res/Table/ex"), nullptr);
    bundle->Unload(true);
    DeletePending();
}

TEST(Pack, OnlyWhatHasChangedIsPackedAgain) {
    const TemporaryFolder folder;
    folder.Write("source/InternalRes/a.txt", "1");
    folder.Write("source/InternalRes/b.txt", "1");
    Pack(folder);
    EXPECT_EQ(Pack(folder), "");
    folder.Write("source/InternalRes/a.txt", "22");
    std::filesystem::remove(folder / "source/InternalRes/b.txt");
    EXPECT_EQ(Pack(folder), "packed 1 of 1 files\n");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/a.velt3d", "a"), "22");
    EXPECT_FALSE(std::filesystem::exists(folder / "out/InternalRes/b.velt3d"));
}

TEST(Pack, TemplatesGetRectsColorsAndTextStylesExpanded) {
    const TemporaryFolder folder;
    const auto theme = [&](const std::string& gold) {
        folder.Write("source/theme.json", R"({"colors": {"gold": )" + gold + R"(},
            "textStyles": {"title": {"fontSize": 30, "color": "gold"}}})");
    };
    const struct {
        const char* source;
        const char* expected;  // in the bundle, or in what the packer prints
    } cases[] = {
        {R"({"rect": {"size": [3, 4], "at": [1, 2], "pivot": "left", "anchor": "top"}})",
         R"("anchorMin":[0.5,1.0],"anchorMax":[0.5,1.0],"pivot":[0.0,0.5],)"
         R"("anchoredPosition":[1,2],"sizeDelta":[3,4]})"},
        {R"({"children": [{"components": [{"class": "Mask"}], "rect": "fill"}]})",
         R"("anchorMax":[1.0,1.0],"sizeDelta":[0,0]},{"class":"Mask"})"},
        {R"({"components": [{"text": "gold", "tabs": [{"onColor": "gold 0.5"}]}]})",
         R"({"text":"gold","tabs":[{"onColor":[1,1,0,0.5]}]})"},
        {R"({"components": [{"textStyle": "title", "fontSize": 9}]})",
         R"({"fontSize":9,"color":[1,1,0,1]})"},
        {R"({"children": [{"name": "A", "rect": "up"}]})", "a.json:1: there is no anchor preset"},
        {R"({"rect": {"sise": [1, 1]}})", "rect has no sise"},
        {R"({"components": [{"color": "glod"}]})", "there is no colour glod"},
        {R"({"components": [{"textStyle": "tall"}]})", "there is no text style \"tall\""},
        {R"({"components": [{"color": "gold"}]})", "[1,1,0,1]"},
    };
    // To look at their JSON.
    Bundle::RegisterKind("template", [](const std::string& name, const SharedBytes& bytes) {
        return static_cast<Object*>(&Asset::Make<TextAsset>(name, bytes));
    });
    theme("[1, 1, 0, 1]");
    for (const auto& c : cases) {
        folder.Write("source/InternalRes/a.json", c.source);
        std::string result = Pack(folder);
        if (!result.starts_with("failed"))
            result = TextIn(folder / "out/InternalRes/a.velt3d", "a");
        EXPECT_NE(result.find(c.expected), std::string::npos) << c.source << "\n" << result;
    }

    theme("[0.5, 1, 0, 1]");
    Pack(folder);
    EXPECT_NE(TextIn(folder / "out/InternalRes/a.velt3d", "a").find("[0.5,1,0,1]"),
              std::string::npos);
}

TEST(Pack, AChangedInputRepacksOnlyTheSourcesThatReadIt) {
    const TemporaryFolder folder;
    folder.Write("source/InternalRes/a.module", "one\nshared");
    folder.Write("source/InternalRes/b.module", kMark + "shared");
    folder.Write("source/InternalRes/one.part.lua", "x = 1");
    folder.Write("source/InternalRes/shared.part.lua", "y = 1");
    Pack(folder);
    folder.Write("source/InternalRes/one.part.lua", "x = 22");
    EXPECT_EQ(Pack(folder), "packed 1 of 2 files\n");
    folder.Write("source/InternalRes/shared.part.lua", kMark + "y = 22");
    EXPECT_EQ(Pack(folder), "packed 2 of 2 files\n");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/b.velt3d", "b"), "--@ shared\ny = 22\n");
}

TEST(Pack, ABundleMayNotNeedOneOfALaterPack) {
    const TemporaryFolder folder;
    folder.Write("source/hot_fix_file/Late/part.json", "{}");
    folder.Write("source/hot_fix_file/window.json", R"({"like": {"$asset": "Late/part"}})");
    folder.Write("source/pack.json", R"({"packs": {"Late": 2, "window": 1}})");
    EXPECT_NE(Pack(folder).find("window needs Late/part"), std::string::npos);
    folder.Write("source/pack.json", R"({"packs": {"Late": 2, "window": 2}})");
    EXPECT_EQ(Pack(folder), "");
}

TEST(Pack, SettingsThatTheClientWouldSkipAreErrors) {
    const struct {
        const char* file;
        const char* text;
        const char* told;
    } cases[] = {
        {"game_config.txt", "#@\nversion 1\n", "game_config.txt:2: the client skips this line"},
        {"game_config.txt", "log_url={web}/log?game=1", "game_config.txt:1: the client skips"},
        {"game_config.txt", "#@\r\ndata_ver=ten\r\n", "game_config.txt:2: data_ver is no whole"},
        {"pack.json", "{\"packs\": {\n\"a\": 1.5}}", "pack.json:2: a pack is a whole number"},
        {"pack.json", "{\"packs\": {\n\"a\": -1}}", "pack.json:2: a pack is a whole number"},
        {"pack.json", "{\"packs\": {\n\"a\": 4294967297}}",
         "pack.json:2: a pack is a whole number"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const TemporaryFolder folder;
        folder.Write("source/InternalRes/a.json", "{}");
        folder.Write(std::string("source/") + c.file, c.text);
        const std::string printed = Pack(folder);
        EXPECT_TRUE(printed.starts_with("failed"));
        EXPECT_NE(printed.find(c.told), std::string::npos) << printed;
    }
}

TEST(Pack, AKeyForUpdatesNeedsItsPrivateHalfOutsideThePackage) {
    const TemporaryFolder folder;
    folder.Write("source/game_config.txt", kMark + "data_ver=7\n");
    std::filesystem::copy("sample/keys", folder / "source/keys");
    std::filesystem::copy("sample/keys/test_signing_key.pem", folder / "source/key.pem");
    const std::string known =
        kMark + "update_key=MCowBQYDK2VwAyEAUvPZLbhKYUcy1aFeT8DOL2ASZ1L+OFOs9OrHk2w3cGk=\n";
    const struct {
        std::string settings;
        const char* key;
        const char* result;  // a part of what is printed, or of the table
    } cases[] = {
        {known, "", "name it as signing_key in pack.json"},
        {"update_key=other\n", "keys/test_signing_key.pem", "the present one is MCow"},
        {known, "keys/missing.pem", "missing.pem: cannot be read"},
        {known, "game_config.txt", "is not a private Ed25519 key"},
        {known, "key.pem", "keep it elsewhere"},
        {known, "keys/test_signing_key.pem", "version=7 check="},
        {"", "keys/test_signing_key.pem", " signature="},
        {"", "", "version=7 check="},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.result);
        folder.Write("source/build_settings.txt", c.settings);
        folder.Write("source/pack.json", R"({"signing_key": ")" + std::string(c.key) + "\"}");
        std::string result = Pack(folder);
        if (!result.starts_with("failed")) {
            result = TextIn(folder / "out/hot_fix_file.ver.velt3d", "hot_fix_file.ver");
        }
        EXPECT_NE(result.find(c.result), std::string::npos) << result;
    }
}

TEST(Pack, AnUpdateNeedsTheKeysThatItsClientsKnow) {
    const char* const other =
        "-----BEGIN PRIVATE KEY-----\n"
        "MC4CAQAwBQYDK2VwBCIEIGMgdLSD8Ek4kspWr+nCX4YxDaDvPv9ZWorWzOuUktJx\n"
        "-----END PRIVATE KEY-----\n";
    const std::string known =
        "update_key=MCowBQYDK2VwAyEAUvPZLbhKYUcy1aFeT8DOL2ASZ1L+OFOs9OrHk2w3cGk=\n";
    const std::string changed =
        "update_key=MCowBQYDK2VwAyEA91CjbhhXdZ46gXn0Wm8ba1dP8RQ4KCHCrq9dPcBHeK4=\n";
    const std::string sign = R"({"signing_key": "keys/test_signing_key.pem"})";
    const std::string signOther = R"({"signing_key": "keys/other.pem"})";
    const std::string scramble = R"({"scrambled": true})";
    const std::string fileKey = "file_key=the-key-of-the-test\n";
    const std::string otherFileKey = "file_key=a-key-of-the-test-2\n";
    const struct {
        const char* name;
        std::string settings[2];  // of the old package and of the new one
        std::string pack[2];
        int gameVersion;
        const char* told;  // nothing when it is packed
    } cases[] = {
        {"another key", {known, changed}, {sign, signOther}, 1, "their update_key"},
        {"no key any more", {known, ""}, {sign, "{}"}, 1, "their update_key"},
        {"signed, but unknown to new clients", {known, ""}, {sign, sign}, 1, nullptr},
        {"a first key", {"", known}, {"{}", sign}, 1, nullptr},
        {"clients that are replaced", {known, changed}, {sign, signOther}, 2, nullptr},
        {"scrambled with another key",
         {fileKey, otherFileKey},
         {scramble, scramble},
         1,
         "this file_key"},
        {"scrambled, and clients without a key",
         {"", fileKey},
         {"{}", scramble},
         1,
         "this file_key"},
        {"scrambled for the first time", {fileKey, fileKey}, {"{}", scramble}, 1, nullptr},
        {"no longer scrambled", {fileKey, otherFileKey}, {scramble, "{}"}, 1, nullptr},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const TemporaryFolder folder;
        folder.Write("source/keys/other.pem", other);
        std::filesystem::copy("sample/keys/test_signing_key.pem", folder / "source/keys");
        std::string printed;
        for (const int i : {0, 1}) {
            folder.Write("source/game_config.txt", fmt::format("game_ver={}\ndata_ver={}\n",
                                                               i == 0 ? 1 : c.gameVersion, i + 1));
            folder.Write("source/build_settings.txt", c.settings[i]);
            folder.Write("source/pack.json", c.pack[i]);
            printed =
                Pack(folder, i == 0 ? "" : "--update " + folder / "old" + " " + folder / "update");
            if (i == 0) std::filesystem::rename(folder / "out", folder / "old");
        }
        EXPECT_EQ(printed.starts_with("failed"), c.told != nullptr) << printed;
        if (c.told != nullptr) {
            EXPECT_NE(printed.find(c.told), std::string::npos) << printed;
        }
    }
}

TEST(Pack, AMissingAssetIsReportedAtItsReference) {
    const struct {
        const char* file;
        const char* text;
        const char* told;
    } cases[] = {
        {"a.json", "{\n\"like\": {\"$asset\": \"Part/Buton\"}}",
         "a.json:2: there is no Part/Buton"},
        {"a.material.json", "{\"shader\": \"Unlit\",\n\"textures\": {\"_MainTex\": \"smoke\"}}",
         "a.material.json:2: there is no smoke"},
        {"a.sprites.json",
         "{\"texture\":\n\"sheet\", \"sprites\": {\"x\": {\"at\": [0, 0, 1, 1]}}}",
         "a.sprites.json:2: there is no sheet"},
        {"a.png", "", "a.png: is empty"},
        {"a.png", "\x89PNG\r\n\x1A\n", "a.png: is not a complete PNG"},
        {"a.jpg", "\xFF\xD8\xFF\xDA", "a.jpg: is cut short"},
        {"a.png", "GIF89a", "a.png: is not a PNG or JPEG"},
        {"a.otf", "OTTO\x01\x01", "a.otf: is cut short"},
    };
    for (const auto& c : cases) {
        const TemporaryFolder folder;
        folder.Write(std::string("source/hot_fix_file/") + c.file, c.text);
        const std::string printed = Pack(folder);
        EXPECT_TRUE(printed.starts_with("failed: ")) << c.told;
        EXPECT_NE(printed.find(c.told), std::string::npos) << printed;
    }
}

TEST(Pack, AFailedRunKeepsWhatWorked) {
    const TemporaryFolder folder;
    const std::string window = "out/InternalRes/window.velt3d";
    folder.Write("source/InternalRes/window.json", R"({"like": {"$asset": "InternalRes/part"}})");
    folder.Write("source/InternalRes/part.json", "{}");
    folder.Write("source/InternalRes/bag.txt", "1");
    Pack(folder);
    const std::string before = folder.Read(window);

    folder.Write("source/InternalRes/window.json", R"({"like": {"$asset": "InternalRes/prat"}})");
    folder.Write("source/InternalRes/bag.txt", "22");
    std::filesystem::remove(folder / "source/InternalRes/part.json");
    EXPECT_TRUE(Pack(folder).starts_with("failed: "));
    EXPECT_EQ(folder.Read(window), before);
    EXPECT_NE(folder.Read("out/InternalRes/part.velt3d"), "");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/bag.velt3d", "bag"), "22");

    folder.Write("source/InternalRes/window.json", "{}");
    EXPECT_EQ(Pack(folder), "packed 1 of 2 files\n");
    EXPECT_EQ(folder.Read("out/InternalRes/part.velt3d"), "");
}

TEST(Pack, AnInterruptedRunIsFinishedByTheNextOne) {
    namespace fs = std::filesystem;
    const TemporaryFolder folder;
    const std::string source = folder / "source/InternalRes/a.txt";
    const std::string inTheWay = folder / "out/InternalRes/b.velt3d";
    folder.Write("source/InternalRes/a.txt", "1");
    Pack(folder);
    const fs::file_time_type date = fs::last_write_time(source);
    folder.Write("source/InternalRes/a.txt", "2");
    folder.Write("source/InternalRes/b.txt", "1");
    fs::create_directories(inTheWay + "/x");
    EXPECT_TRUE(Pack(folder).starts_with("failed: "));

    // The old version comes back, with its date.
    folder.Write("source/InternalRes/a.txt", "1");
    fs::last_write_time(source, date);
    fs::remove_all(inTheWay);
    EXPECT_EQ(Pack(folder), "packed 2 of 2 files\n");
    EXPECT_EQ(TextIn(folder / "out/InternalRes/a.velt3d", "a"), "1");

    fs::resize_file(inTheWay, 9);  // a full disk, or a machine that went down
    EXPECT_EQ(Pack(folder), "packed 1 of 2 files\n");
}

TEST(Pack, AnUpdateListsTheFilesThatItCannotContain) {
    const TemporaryFolder folder;
    folder.Write("source/game_config.txt", "version=1\ndata_ver=1\nplatform=0");
    folder.Write("source/InternalRes/a.txt", "1");
    folder.Write("source/InternalRes/b.txt", "1");
    folder.Write("source/hot_fix_file/c.txt", "1");
    Pack(folder);
    std::filesystem::rename(folder / "out", folder / "old");
    const std::string options = "--update " + folder / "old" + " " + folder / "update";

    folder.Write("source/game_config.txt", "version=1\ndata_ver=2\nplatform=0");
    folder.Write("source/hot_fix_file/c.txt", "2");
    EXPECT_NE(Pack(folder, options).find("update from 1 to 2: 1 bundles"), std::string::npos);
    EXPECT_EQ(folder.Read("printed").find("only a new package"), std::string::npos);

    std::filesystem::remove_all(folder / "update");
    folder.Write("source/game_config.txt", "version=1\ndata_ver=2\nplatform=1");
    folder.Write("source/InternalRes/a.txt", "2");
    std::filesystem::remove(folder / "source/InternalRes/b.txt");
    const std::string printed = Pack(folder, options);
    for (const char* told : {"game_config.txt has changed", "InternalRes/a.velt3d has changed",
                             "InternalRes/b.velt3d has been deleted"}) {
        EXPECT_NE(printed.find(told), std::string::npos) << printed;
    }
}

TEST(Pack, CompressesBundlesUnlessAnUpdateGoesToClientsThatCannotReadThem) {
    const TemporaryFolder folder;
    const std::string text(1000, 'x');
    const auto config = [&](int gameVersion, int dataVersion) {
        folder.Write("source/game_config.txt",
                     fmt::format("game_ver={}\ndata_ver={}\n", gameVersion, dataVersion));
    };
    const auto versions = [&](const std::string& package) {
        std::string all;
        for (const char* file : {"InternalRes/a", "hot_fix_file/b", "hot_fix_file.ver"}) {
            const std::string bytes = folder.Read(fmt::format("{}/{}.velt3d", package, file));
            if (!bytes.empty()) all += static_cast<char>('0' + bytes.at(4));
        }
        return all;
    };
    folder.Write("source/InternalRes/a.txt", text);
    folder.Write("source/hot_fix_file/b.txt", text);
    config(1, 1);
    Pack(folder);
    EXPECT_EQ(versions("out"), "222");
    EXPECT_LT(folder.Read("out/hot_fix_file/b.velt3d").size(), 100u);
    EXPECT_EQ(TextIn(folder / "out/hot_fix_file/b.velt3d", "b"), text);
    std::filesystem::rename(folder / "out", folder / "new");
    std::filesystem::copy(folder / "new", folder / "old", std::filesystem::copy_options::recursive);
    for (const char* file : {"old/hot_fix_file/b.velt3d", "old/hot_fix_file.ver.velt3d"}) {
        folder.Write(file, std::string("VELT\1\0\0\0", 8));
    }
    std::filesystem::copy(folder / "old", folder / "out", std::filesystem::copy_options::recursive);

    const struct {
        const char* name;
        const char* updated;
        int gameVersion;
        const char* release;
        const char* update;
    } cases[] = {
        {"their release, packed again by this packer", nullptr, 1, "111", ""},
        {"an update for old clients", "old", 1, "111", "11"},
        {"the same, packed again for its first package", nullptr, 1, "111", ""},
        {"clients that are replaced", "old", 2, "222", "22"},
        {"old clients again", "old", 1, "111", "11"},
        {"a new package, with no update to it", nullptr, 2, "222", ""},
        {"new clients", "new", 1, "222", "2"},  // only the table has changed
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        config(c.gameVersion, 2);
        std::filesystem::remove_all(folder / "update");
        const std::string options =
            c.updated != nullptr
                ? fmt::format("--update {} {}", folder / c.updated, folder / "update")
                : "";
        const std::string printed = Pack(folder, options);
        EXPECT_FALSE(printed.starts_with("failed")) << printed;
        EXPECT_EQ(versions("out"), c.release);
        EXPECT_EQ(versions("update"), c.update);
    }

    // A scrambled release has to be unscrambled to tell.
    folder.Write("source/pack.json", R"({"scrambled": true})");
    folder.Write("source/build_settings.txt", "file_key=the-key-of-the-test");
    Pack(folder);
    std::filesystem::rename(folder / "out", folder / "scrambled");
    config(1, 3);
    Pack(folder, fmt::format("--update {} {}", folder / "scrambled", folder / "next"));
    EXPECT_EQ(folder.Read("out/hot_fix_file/b.velt3d"),
              folder.Read("scrambled/hot_fix_file/b.velt3d"));
    EXPECT_LT(folder.Read("out/hot_fix_file/b.velt3d").size(), 100u);

    // Its own key does that, also when the next release has another one.
    folder.Write("old/build_settings.txt", "file_key=the-key-of-the-test");
    Pack(folder, fmt::format("--update {} {}", folder / "old", folder / "scrambled-update"));
    std::filesystem::rename(folder / "out", folder / "scrambled-old");
    folder.Write("source/pack.json", "{}");
    folder.Write("source/build_settings.txt", "file_key=a-key-of-the-test-2");
    config(1, 4);
    Pack(folder, fmt::format("--update {} {}", folder / "scrambled-old", folder / "plain-update"));
    EXPECT_EQ(versions("out"), "111");
}

TEST(Pack, OfFiveLayersATileDropsTheOneThatLeavesNoSeamOrNamesTheSeam) {
    const TemporaryFolder folder;
    std::string layers;
    for (const std::string layer : {"grass", "moss", "sand", "rock", "soil"}) {
        folder.Write("source/hot_fix_file/ResFile/" + layer + ".jpg", "");
        std::filesystem::copy_file("sample/hot_fix_file/ResFile/Textures/Ground/grass.jpg",
                                   folder / "source/hot_fix_file/ResFile/" + layer + ".jpg",
                                   std::filesystem::copy_options::overwrite_existing);
        layers += "layer " + layer + " ResFile/" + layer + "\n";
        if (layer != "grass") layers += "paint " + layer + " its" + layer + "\n";
    }
    const auto pack = [&](const std::string& shapes) {
        folder.Write("source/hot_fix_file/ResFile/Scenes/Small.map",
                     "scene 1\nsize 32 32\nsun ffffff\nsky ffffff\nfigures ffffff\n"
                     "fog 000000 20 62\nwalk all\n" +
                         shapes + layers);
        return Pack(folder);
    };
    // The soil crosses the border at 32. The patches are smaller than it, then larger.
    EXPECT_EQ(pack("shape itsmoss box 2 2 12 12\nshape itssand box 14 2 24 12\n"
                   "shape itsrock box 2 14 12 24\nshape itssoil box 26 20 38 26\n"),
              "packed 39 of 39 files\n");
    const std::string printed = pack(
        "shape itsmoss box 0 0 28 8\nshape itssand box 0 8 28 16\n"
        "shape itsrock box 0 16 28 24\nshape itssoil box 29 27 60 29\n");
    EXPECT_NE(printed.find("Small.map: soil ends in a straight line at 32 28, "), std::string::npos)
        << printed;
}

TEST(Pack, ErrorsNameFileAndLine) {
    const TemporaryFolder folder;
    folder.Write("source/InternalRes/good.txt", "");
    folder.Write("source/theme.json", "{\"colors\": {\n\"gold\": 7}}");
    folder.Write("source/InternalRes/bar.json", "{}");
    folder.Write("source/InternalRes/twice.json", "{\"children\": [],\n\"children\": []}");
    folder.Write("source/InternalRes/button.json", "{\"children\": [\n{\"components\": {}}]}");
    folder.Write("source/InternalRes/window.json", "{\n\"name\": \"a\",\n}");
    folder.Write("source/InternalRes/sheet.sprites.json",
                 "{\"texture\": \"a\", \"sprites\":\n[1e999]}");
    folder.Write(
        "source/InternalRes/frame.sprites.json",
        "{\"texture\": \"a\", \"sprites\": {\"b\": {\"at\": [0, 0, 1, 1],\n\"boder\": 1}}}");
    folder.Write("source/InternalRes/what.xyz", "");
    folder.Write("source/InternalRes/bag.lua", "local gold = 1\nif gold = 2 then end");
    const std::string printed = Pack(folder);
    EXPECT_TRUE(printed.starts_with("failed: ")) << printed;
    EXPECT_NE(printed.find("source/InternalRes/window.json:3: "), std::string::npos) << printed;
    EXPECT_NE(printed.find("sheet.sprites.json:2: number overflow"), std::string::npos) << printed;
    EXPECT_NE(printed.find("frame.sprites.json:2: a sprite has no"), std::string::npos) << printed;
    EXPECT_NE(printed.find("twice.json:2: the object has this key"), std::string::npos) << printed;
    const std::size_t theme = printed.find("source/theme.json:2: a colour is");
    EXPECT_NE(theme, std::string::npos) << printed;
    EXPECT_EQ(printed.find("theme.json", theme + 20), std::string::npos) << "once is enough";
    EXPECT_NE(printed.find("bag.lua:2: 'then' expected"), std::string::npos) << printed;
    EXPECT_NE(printed.find("source/InternalRes/what.xyz: "), std::string::npos) << printed;
    EXPECT_TRUE(std::filesystem::exists(folder / "out/InternalRes/good.velt3d"));
    // It fails until the fault is gone.
    EXPECT_TRUE(Pack(folder).starts_with("failed: "));
    std::filesystem::remove(folder / "source/theme.json");
    EXPECT_NE(Pack(folder).find("button.json:2: must be a list"), std::string::npos);
}

}  // namespace
}  // namespace engine
