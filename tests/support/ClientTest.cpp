#include "tests/support/ClientTest.h"

#include <fmt/format.h>

#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <optional>
#include <stdexcept>

#include "app/Client.h"
#include "core/frame/GameStateMgr.h"
#include "engine/Engine.h"
#include "engine/draw/frame/DrawList.h"
#include "engine/input/PointerTarget.h"
#include "engine/system/Input.h"
#include "engine/ui/Label.h"
#include "tests/engine/asset/Pack.h"
#include "tests/net/ServerProcess.h"
#include "ui/framework/notice/NotifyMgr.h"
#include "ui/framework/windows/UIMgr.h"

// The test's folder holds:
//   packed   the packed sample: a link to the shared one, or a copy with the test's files
//   sample   links to the sample's sources, and the test's files
//   package  what the client is given: links into "packed", and its texts with the server's address
//   data     the client's data folder
namespace game {

namespace fs = std::filesystem;
using engine::SceneObject;

namespace {

void Require(bool condition, const std::string& failure) {
    if (!condition) throw std::runtime_error(failure);
}

void TapObject(const SceneObject& object) {
    const auto* target = object.GetInChildren<engine::PointerTarget>();
    const std::optional<engine::Vector2> place =
        target != nullptr ? target->Middle() : std::nullopt;
    Require(place.has_value(), "cannot tap " + object.Name());
    for (const auto phase : {engine::TouchPhase::Began, engine::TouchPhase::Ended}) {
        engine::Input::PostTouch(0, phase, *place);
        ClientTest::RunFrames();
    }
}

/// Also waits for the moment in which a window that opens takes no input.
void WaitForWindow(int window) {
    Require(
        ClientTest::RunUntil([=] { return ClientTest::IsShown(window); }),
        fmt::format("window {} does not open; shown are {}", window, ClientTest::ShownWindows()));
    ClientTest::RunSeconds(0.5f);
}

/// While it lives no triangles are rasterised, which in software is most of a test's time.
struct Unwatched {
    Unwatched() { engine::DrawList::SetEmpty(true); }
    ~Unwatched() { engine::DrawList::SetEmpty(false); }
};

}  // namespace

ClientTest::ClientTest(Stage stage, const Files& files) {
    options.engine.dataFolder = root_ / "data";
    options.engine.packageFolder = root_ / "package";
    options.engine.fixedClock = true;
    options.engine.offscreen = true;
    options.engine.windowless = true;

    fs::create_directory_symlink(SamplePackage(), root_ / "packed");
    if (!files.empty()) Repack(files);
    server_ = std::make_unique<ServerProcess>(root_ / "packed");
    Server("veterans on");  // no story flight and no tutorial
    InstallPackage();

    if (stage == Stage::NotStarted) return;
    Start();
    FinishStartUp();
    if (stage == Stage::InGame) EnterGame();
}

ClientTest::~ClientTest() {
    if (client_) engine::Engine::Stop();
    for (const std::string& error : TakeErrors()) ADD_FAILURE() << "in the client's log: " << error;
}

// ---- the way into the game ----

void ClientTest::Start() {
    engine::Engine::Start(options.engine);
    client_ = std::make_unique<Client>(options);
}

void ClientTest::FinishStartUp() {
    const Unwatched unwatched;
    Require(RunUntil([] { return GameStateMgr::getState() == GameState::Login; }, 30),
            "the start-up does not reach the login");
    WaitForWindow(UINameEnum::LoginInterim);
}

void ClientTest::EnterGame() {
    const Unwatched unwatched;
    if (IsShown(UINameEnum::LoginInterim)) Press({"Return"});
    WaitForWindow(UINameEnum::Login);
    for (const auto& [field, text] : {std::pair("Frame/Name", "ann"), {"Frame/Secret", "secret"}}) {
        Tap(UINameEnum::Login, field);
        Press({"Left Ctrl", "A"});
        Type(text);
    }
    Tap(UINameEnum::Login, "Frame/Enter");
    RunSeconds(0.5f);
    if (!IsShown(UINameEnum::Prepare)) Tap("UIRoot/FirstUI/AnnouncementPanel(Clone)/text/close");
    WaitForWindow(UINameEnum::Prepare);
    Tap(UINameEnum::Prepare, "Enter");
    RunSeconds(1);
    if (IsShown(UINameEnum::CharacterSelect)) {
        Tap(UINameEnum::CharacterSelect, "Enter");
    } else {
        Tap(UINameEnum::CreateCharacter, "Bottom/Create");
    }
    WaitForWindow(UINameEnum::InGameUI);
}

// ---- time ----

void ClientTest::RunFrames(int count) {
    for (int i = 0; i < count; ++i) engine::Engine::RunFrame();
}

void ClientTest::RunSeconds(float seconds) {
    RunFrames(static_cast<int>(std::lround(seconds * kFramesPerSecond)));
}

bool ClientTest::RunUntil(const std::function<bool()>& condition, float seconds) {
    for (long left = std::lround(seconds * kFramesPerSecond); !condition(); --left) {
        if (left == 0) return false;
        RunFrames();
    }
    return true;
}

// ---- the player ----

void ClientTest::Tap(const std::string& path) {
    const SceneObject* object = SceneObject::Find(path);
    Require(object != nullptr, "there is no " + path);
    TapObject(*object);
}

void ClientTest::Tap(int window, const std::string& path) { TapObject(Find(window, path)); }

void ClientTest::Press(const std::vector<std::string>& keys) {
    for (const bool isDown : {true, false}) {
        for (const std::string& key : keys) engine::Input::PostKey(key, isDown);
        RunFrames();
    }
}

void ClientTest::Type(std::string_view text) {
    engine::Input::PostText(text);
    RunFrames();
}

// ---- what can be seen ----

bool ClientTest::IsShown(int window) { return UIMgr::Instance().GetUIStateEx(window); }

std::string ClientTest::ShownWindows() {
    std::string list;
    for (const auto& [number, window] : UIMgr::Instance().GetAllShow()) {
        if (window->IsShow()) list += fmt::format("{} ", number);
    }
    return list;
}

SceneObject& ClientTest::Find(int window, const std::string& path) {
    const BaseUI* loaded = UIMgr::Instance().GetUI(window);
    const engine::Transform* found =
        loaded != nullptr ? loaded->GetTransform().FindChild(path) : nullptr;
    Require(found != nullptr,
            fmt::format("window {} has no {}; shown are {}", window, path, ShownWindows()));
    return found->Owner();
}

std::string ClientTest::Notices() {
    std::string seen;
    const engine::Transform& lines =
        SceneObject::Find("UIRoot/NotifyLv2/Function/Text")->GetTransform();
    for (int frame = 0; frame < 3 * kFramesPerSecond; ++frame) {
        RunFrames();
        for (std::size_t i = 0; i < lines.ChildCount(); ++i) {
            const SceneObject& line = lines.Child(i)->Owner();
            const std::string text = line.Get<engine::Label>()->Content() + ";";
            if (line.ActiveSelf() && seen.find(text) == std::string::npos) seen += text;
        }
    }
    NotifyMgr::Instance().clear();
    return seen;
}

// ---- the surroundings ----

std::string ClientTest::Server(const std::string& order) { return server_->Ask(order); }

const std::string& ClientTest::SamplePackage() {
    static const std::string package = engine::PackSample();
    return package;
}

void ClientTest::Repack(const Files& files) {
    // The packer finds the sources as it knows them, and packs only what the test changes.
    if (fs::is_symlink(root_ / "packed")) {
        fs::remove(root_ / "packed");
        fs::copy(SamplePackage(), root_ / "packed", fs::copy_options::recursive);
        fs::create_directory(root_ / "sample");
        for (const fs::directory_entry& source : fs::recursive_directory_iterator("sample")) {
            const std::string link = root_ / source.path().string();
            if (source.is_directory()) {
                fs::create_directory(link);
            } else {
                fs::create_symlink(fs::absolute(source.path()), link);
            }
        }
    }
    for (const auto& [path, content] : files) {
        fs::remove(root_ / ("sample/" + path));  // the link, not the sample's file
        root_.Write("sample/" + path, content);
    }
    const std::string command = fmt::format("cd {} && {}/tools/pack/pack sample packed --unchecked",
                                            root_.Path(), engine::BuildFolder());
    Require(std::system(command.c_str()) == 0, "the test's files do not pack");
    if (server_) InstallPackage();
}

void ClientTest::InstallPackage() {
    constexpr std::string_view kPlaceholder = "{web}";
    const std::string web = Server("web");
    fs::remove_all(root_ / "package");
    fs::create_directory(root_ / "package");
    for (const fs::directory_entry& entry : fs::directory_iterator(root_ / "packed")) {
        const std::string name = entry.path().filename();
        if (!name.ends_with(".txt")) {
            fs::create_symlink(entry.path(), root_ / ("package/" + name));
            continue;
        }
        std::string text = root_.Read("packed/" + name);
        for (auto at = text.find(kPlaceholder); at != std::string::npos;
             at = text.find(kPlaceholder, at)) {
            text.replace(at, kPlaceholder.size(), web);
        }
        root_.Write("package/" + name, text);
    }
}

void ClientTest::OverrideQueries(const std::string& code) {
    GameDataLoad& queries = GameDataLoad::Instance();
    const LuaTable module = queries.GameDataLoadTab();
    const engine::Value table(module);
    engine::LuaFunction::In(RunScript("return function(_ENV) " + code + "\nend"))
        ->Call({&table, 1});
    queries.SetGameDataLoadTab(module);
}

}  // namespace game
