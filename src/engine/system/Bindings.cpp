/*
 * Gives scripts their names for the engine's device, preferences, input, web request and window
 * code. DescribeSystem registers each enum and class under a script name; where a class has no
 * function of a fitting shape, a small free function here stands in. Those for web requests build
 * a WebCall, start it and return a shared WebRequest, whose state the script then reads through
 * properties. Nothing is kept here: the answers come from the described classes at the time of the
 * call.
 */
#include "engine/system/Bindings.h"

#include <algorithm>

#include "engine/lua/Describe.h"
#include "engine/system/Device.h"
#include "engine/system/Input.h"
#include "engine/system/Preferences.h"
#include "engine/system/WebRequest.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

std::shared_ptr<WebRequest> Get(std::string address) {
    return WebRequest::Start(WebCall::Get(std::move(address)));
}
std::shared_ptr<WebRequest> Post(std::string address, std::string body, std::string contentType) {
    return WebRequest::Start(
        WebCall::Post(std::move(address), std::move(body), std::move(contentType)));
}
// Turns a script table into name and value pairs, both as text, so a number in the table goes out
// in its text form.
std::shared_ptr<WebRequest> PostForm(std::string address, const LuaTable& fields) {
    std::vector<std::pair<std::string, std::string>> texts;
    for (const auto& [name, value] : fields.Entries()) {
        texts.emplace_back(name.Text(), value.Text());
    }
    // Pairs sort by name and then by value, so {b=2, a=1} is sent as a=1, b=2 whatever order the
    // table yields.
    std::sort(texts.begin(), texts.end());  // the same request each time
    return WebRequest::Start(WebCall::PostForm(std::move(address), texts));
}

// The three parts of an answer are members of one struct, not of WebRequest, so these functions
// reach through Answer() to make each a property of its own.
int Status(const WebRequest& request) { return request.Answer().status; }
std::string Text(const WebRequest& request) { return request.Answer().bytes; }
std::string Error(const WebRequest& request) { return request.Answer().error; }

}  // namespace

void DescribeSystem() {
    Describe<Reachability>("Reachability")
        .Enumerator("None", Reachability::None)
        .Enumerator("Mobile", Reachability::Mobile)
        .Enumerator("LocalNetwork", Reachability::LocalNetwork);
    Describe<Orientation>("Orientation")
        .Enumerator("Unknown", Orientation::Unknown)
        .Enumerator("Portrait", Orientation::Portrait)
        .Enumerator("PortraitUpsideDown", Orientation::PortraitUpsideDown)
        .Enumerator("LandscapeLeft", Orientation::LandscapeLeft)
        .Enumerator("LandscapeRight", Orientation::LandscapeRight)
        .Enumerator("FaceUp", Orientation::FaceUp)
        .Enumerator("FaceDown", Orientation::FaceDown);
    // SetPaths, Override, Cutout, LowMemory and NeverSleep are left out, so this description gives
    // scripts no way to change the paths or to fake an answer.
    Describe<Device>("Device")
        .Static<&Device::PersistentPath>("PersistentPath")
        .Static<&Device::DataPath>("DataPath")
        .Static<&Device::Model>("Model")
        .Static<&Device::Id>("Id")
        .Static<&Device::Network>("Network")
        .Static<&Device::Turned>("Turned")
        .Static<&Device::Language>("Language")
        .Static<&Device::OpenUrl>("OpenUrl");
    // The value beside each getter has the type of what it reads: a whole number, a float or a
    // text.
    Describe<Preferences>("Preferences")
        .Static<&Preferences::Has>("Has")
        .Static<&Preferences::GetInt>("GetInt", 0)
        .Static<&Preferences::GetFloat>("GetFloat", 0.0f)
        .Static<&Preferences::GetString>("GetString", "")
        .Static<&Preferences::SetInt>("SetInt")
        .Static<&Preferences::SetFloat>("SetFloat")
        .Static<&Preferences::SetString>("SetString")
        .Static<&Preferences::Delete>("Delete")
        .Static<&Preferences::DeleteAll>("DeleteAll");

    Describe<TouchPhase>("TouchPhase")
        .Enumerator("Began", TouchPhase::Began)
        .Enumerator("Moved", TouchPhase::Moved)
        .Enumerator("Stationary", TouchPhase::Stationary)
        .Enumerator("Ended", TouchPhase::Ended)
        .Enumerator("Canceled", TouchPhase::Canceled);
    Describe<Touch>("Touch")
        .Property<&Touch::finger>("finger")
        .Property<&Touch::position>("position")
        .Property<&Touch::delta>("delta")
        .Property<&Touch::phase>("phase");
    // Scripts get the reading side alone. The Post functions, Ignore and NextFrame stay with the
    // engine, which decides when a frame's input changes.
    Describe<Input>("Input")
        .Static<&Input::Touches>("Touches")
        .Static<&Input::MousePosition>("MousePosition")
        .Static<&Input::MouseHeld>("MouseHeld")
        .Static<&Input::MouseDown>("MouseDown")
        .Static<&Input::MouseUp>("MouseUp")
        .Static<&Input::MouseDelta>("MouseDelta")
        .Static<&Input::Wheel>("Wheel")
        .Static<&Input::KeyHeld>("KeyHeld")
        .Static<&Input::KeyDown>("KeyDown")
        .Static<&Input::KeyUp>("KeyUp")
        .Static<&Input::Typed>("Typed");

    // IsDone is named twice, once for waiting on a request and once as the property isDone for a
    // script that looks by itself.
    Describe<WebRequest>("WebRequest")
        .Awaited<&WebRequest::IsDone>()
        .Static<&Get>("Get")
        .Static<&Post>("Post", "text/plain")
        .Static<&PostForm>("PostForm")
        .Property<&WebRequest::IsDone>("isDone")
        .Property<&WebRequest::Progress>("progress")
        .Property<&Status>("status")
        .Property<&Text>("text")
        .Property<&Error>("error")
        .Method<&WebRequest::Cancel>("Cancel");

    Describe<Window>("Window")
        .Static<&Window::Width>("Width")
        .Static<&Window::Height>("Height")
        .Static<&Window::IsMinimized>("IsMinimized")
        .Static<&Window::IsFullScreen>("IsFullScreen")
        .Static<&Window::SetFullScreen>("SetFullScreen")
        .Static<&Window::SetSize>("SetSize");
}

}  // namespace engine
