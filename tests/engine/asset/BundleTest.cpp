#include <gtest/gtest.h>
#include <zstd.h>

#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Device.h"
#include "tests/TemporaryFolder.h"

namespace engine {
namespace {

using namespace std::string_literals;

/// Two texts and a template, byte by byte.
const std::string kBytes =
    "VELT\1\0\0\0"
    "\7\0UI/Menu"
    "\3\0\0\0"
    "\3\0bye\4\0text\3\0\0\0"
    "\4\0menu\x08\0template\2\0\0\0"
    "\7\0welcome\4\0text\5\0\0\0"
    "bye{}hello"s;

std::string TextOf(Object* asset) {
    const auto* text = dynamic_cast<TextAsset*>(asset);
    return text != nullptr ? std::string(text->Bytes()) : "no text";
}

TEST(Bundle, AssetsAreMadeOnceAndAgainAfterTheirEnd) {
    Bundle* bundle = Bundle::OpenMemory(kBytes, "menu");
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(bundle->Names(), (std::vector<std::string>{"bye", "menu", "welcome"}));
    EXPECT_EQ(bundle->Load("missing"), nullptr);

    const Handle<Object> first = bundle->Load("welcome");
    EXPECT_EQ(TextOf(first.get()), "hello");
    EXPECT_EQ(bundle->Load("welcome"), first.get());
    DestroyNow(first.get());
    EXPECT_EQ(TextOf(bundle->Load("welcome")), "hello");
    EXPECT_TRUE(bundle->Load<SceneObject>("menu")->IsTemplate());
    bundle->Unload(true);
    EXPECT_EQ(Asset::Count(), 0u);
    DeletePending();
}

TEST(Bundle, WhatWasHandedOutOutlivesItsBundle) {
    Bundle* bundle = Bundle::OpenMemory(kBytes, "menu");
    const Handle<Object> kept = bundle->Load("welcome");
    bundle->Unload(false);
    DeletePending();
    EXPECT_EQ(TextOf(kept.get()), "hello");

    bundle = Bundle::OpenMemory(kBytes, "menu");
    const Handle<Object> taken = bundle->Load("welcome");
    bundle->Unload(true);
    EXPECT_FALSE(taken);
    EXPECT_TRUE(kept);
    DestroyNow(kept.get());
    DeletePending();
}

TEST(Bundle, OpensOnlyOnceAtATime) {
    Bundle* bundle = Bundle::OpenMemory(kBytes, "menu");
    LogCapture log;
    EXPECT_EQ(Bundle::OpenMemory(kBytes, "menu"), nullptr);
    EXPECT_EQ(log.Take().size(), 1u);
    bundle->Unload(false);
    bundle->Unload(false);  // does no harm
    bundle = Bundle::OpenMemory(kBytes, "menu");
    ASSERT_NE(bundle, nullptr);
    bundle->Unload(false);
    DeletePending();
}

TEST(Bundle, DamagedOnesAreRefusedWithOneLine) {
    const auto isRefused = [](std::string bytes) {
        LogCapture log;
        Bundle* bundle = Bundle::OpenMemory(std::move(bytes), "damaged");
        if (bundle != nullptr) bundle->Unload(true);
        return bundle == nullptr && log.Take().size() == 1;
    };
    for (std::size_t size = 0; size < kBytes.size(); ++size) {
        EXPECT_TRUE(isRefused(kBytes.substr(0, size))) << "cut to " << size;
    }
    EXPECT_TRUE(isRefused(kBytes + "x"));
    EXPECT_TRUE(isRefused("VELT\1\0\0\0\0\0\xff\xff\xff\xff"s)) << "more entries than bytes";
    EXPECT_TRUE(isRefused("VELT\3\0\0\0\0\0\0\0\0\0"s)) << "a later version";
    std::string unsorted = kBytes;
    unsorted.replace(unsorted.find("bye"), 3, "zoo");
    EXPECT_TRUE(isRefused(unsorted));

    LogCapture log;
    EXPECT_EQ(Bundle::OpenFile("/no/such/file"), nullptr);
    EXPECT_EQ(Bundle::OpenFile("/tmp"), nullptr);
    EXPECT_EQ(log.Take().size(), 2u);
    DeletePending();
}

std::string Stream(const std::string& text) {
    std::string stream(ZSTD_compressBound(text.size()), '\0');
    stream.resize(ZSTD_compress(stream.data(), stream.size(), text.data(), text.size(), 1));
    return stream;
}

/// A bundle of texts called "a", "b" and so on: the size that each claims, and what is stored of
/// it.
std::string Compressed(const std::vector<std::pair<std::uint32_t, std::string>>& texts) {
    const auto number = [](std::uint32_t value) {
        return std::string(reinterpret_cast<const char*>(&value), sizeof(value));
    };
    std::string head = "VELT\2\0\0\0\1\0T"s + number(static_cast<std::uint32_t>(texts.size()));
    std::string contents;
    char name = 'a';
    for (const auto& [size, stored] : texts) {
        head += "\1\0"s + name++ + "\4\0text"s + number(size) +
                number(static_cast<std::uint32_t>(stored.size()));
        contents += stored;
    }
    return head + contents;
}

TEST(Bundle, ReadsCompressedAssetsAndThoseBesideThem) {
    const std::string text(100'000, 'x');
    const SharedBytes file = Compressed({{100'000, Stream(text)}, {5, "plain"}, {0, ""}});
    for (const bool isPrepared : {false, true}) {
        SCOPED_TRACE(isPrepared);
        Bundle::Ready ready = isPrepared ? Bundle::Prepare(file) : Bundle::Ready();
        EXPECT_EQ(ready.size(), isPrepared ? 3u : 0u);
        Bundle* bundle = Bundle::OpenMemory(file, "texts", std::move(ready));
        ASSERT_NE(bundle, nullptr);
        const Handle<Object> first = bundle->Load("a");
        EXPECT_EQ(TextOf(first.get()), text);
        DestroyNow(first.get());
        EXPECT_EQ(TextOf(bundle->Load("a")), text) << "made again";
        EXPECT_EQ(TextOf(bundle->Load("b")), "plain");
        EXPECT_EQ(TextOf(bundle->Load("c")), "");
        bundle->Unload(true);
        DeletePending();
    }
}

TEST(Bundle, DamagedStreamsCostTheirAssetAndForgedSizesTheBundle) {
    const std::string text(1000, 'x');
    const std::string stream = Stream(text);
    const struct {
        const char* name;
        std::uint32_t size;
        std::string stored;
        bool isOpened;
    } cases[] = {
        {"cut short", 1000, stream.substr(0, stream.size() - 1), true},
        {"longer than it says", 999, stream, true},
        {"shorter than it says", 1001, stream, true},
        {"followed by something", 1000, stream + "x", true},
        {"no stream", 1000, "text", true},
        {"nothing", 1000, "", true},
        {"larger than its content", 1, stream, false},
        {"without a bound", 0xFFFFFFFF, stream, false},
        {"above the bound with its neighbour", (256 << 20) - 999, stream, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const SharedBytes file = Compressed({{c.size, c.stored}, {1000, stream}});
        for (const bool isPrepared : {false, true}) {
            LogCapture log;
            Bundle::Ready ready = isPrepared ? Bundle::Prepare(file) : Bundle::Ready();
            Bundle* bundle = Bundle::OpenMemory(file, "texts", std::move(ready));
            ASSERT_EQ(bundle != nullptr, c.isOpened);
            if (bundle != nullptr) {
                EXPECT_EQ(bundle->Load("a"), nullptr);
                EXPECT_EQ(TextOf(bundle->Load("b")), text);
                bundle->Unload(true);
            }
            EXPECT_EQ(log.Take().size(), 1u);
        }
    }
    DeletePending();
}

TEST(Bundle, RequestsFinishWithTheNextFrameOrWhenRead) {
    const auto request = Bundle::OpenMemoryAsync(kBytes, "menu");
    EXPECT_FALSE(request->IsDone());
    Time::NextFrame();
    EXPECT_TRUE(request->IsDone());
    Bundle* bundle = request->Get();
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(request->Get(), bundle);
    bundle->Unload(false);

    const auto early = Bundle::OpenMemoryAsync(kBytes, "menu");
    ASSERT_NE(early->Get(), nullptr);
    EXPECT_TRUE(early->IsDone());
    early->Get()->Unload(false);
    DeletePending();
}

TEST(Bundle, AnAssetThatNeedsItselfIsLeftOut) {
    Bundle::RegisterKind(
        "loop", [](const std::string&, const SharedBytes&) { return Bundle::Find("Loop/loop"); });
    Bundle* bundle =
        Bundle::OpenMemory("VELT\1\0\0\0\4\0Loop\1\0\0\0\4\0loop\4\0loop\0\0\0\0"s, "loop");
    LogCapture log;
    EXPECT_EQ(bundle->Load("loop"), nullptr);
    EXPECT_EQ(log.Take().size(), 1u);
    bundle->Unload(true);
    DeletePending();
}

TEST(Bundle, ScriptsReadTexts) {
    const TemporaryFolder folder;
    folder.Write("Menu.velt3d", kBytes);
    Device::SetPaths(folder.Path(), folder / "package");
    Lua lua;
    lua.ExposeClasses("Core");
    const ValueList results =
        lua.Run("local bundle = Core.Bundle.OpenFile('" + folder / "Menu.velt3d" + R"(')
        local text = bundle:Load("welcome").bytes
        bundle:Unload(true)
        return text
    )",
                "test");
    EXPECT_EQ(results, (ValueList{"hello"}));
    DeletePending();
}

}  // namespace
}  // namespace engine
