#include <gtest/gtest.h>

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
    std::string unsorted = kBytes;
    unsorted.replace(unsorted.find("bye"), 3, "zoo");
    EXPECT_TRUE(isRefused(unsorted));

    LogCapture log;
    EXPECT_EQ(Bundle::OpenFile("/no/such/file"), nullptr);
    EXPECT_EQ(Bundle::OpenFile("/tmp"), nullptr);
    EXPECT_EQ(log.Take().size(), 2u);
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
