/*
 * Answers the client's question for a new version, and serves the package that an order has
 * offered. Until then the usual answer from the data goes out; Offer sets version and file
 * together under the lock, so that no answer mixes two offers. The handlers keep `this` and `web`,
 * so both must outlive them.
 */
#include "localserver/web/InstallPackage.h"

#include <fstream>
#include <sstream>
#include <stdexcept>
#include <utility>

#include "localserver/Control.h"

namespace game::server {

using Json = nlohmann::ordered_json;

InstallPackage::InstallPackage(WebServer& web, Control& control, const Json& data) {
    web.OnPost(std::string(".*") + kPath,
               [this, &web, usual = data.at("answers").value(kPath, Json::object()),
                offer = data.value("package", Json::object())](const httplib::Request&) {
                   const std::scoped_lock lock(mutex_);
                   if (file_.empty()) return usual.dump();
                   Json answer = usual;
                   // The offer's members replace the usual ones, and a null removes one. Version
                   // and address are set last and win over both.
                   answer.merge_patch(offer);
                   answer["maximum_version_number"] = version_;
                   answer["new_download_url"] =
                       web.Address() + "/install/" + file_.filename().string();
                   return answer.dump();
               });
    web.OnGet("/install/(.+)", [this](const httplib::Request& request) { return Serve(request); });
    control.On("package", [this](const std::string& order) {
        Offer(order);
        return "ok";
    });
    control.On("ranges", [this](const std::string&) {
        const std::scoped_lock lock(mutex_);
        return std::exchange(requests_, {});
    });
}

void InstallPackage::Offer(const std::string& order) {
    std::istringstream words(order);
    int version = 0;
    std::string file;
    // The file is the rest of the line, so it may contain spaces: "12 /tmp/a b.apk" gives 12 and
    // "/tmp/a b.apk". An empty order leaves 0 and no file, which withdraws the offer.
    std::getline(words >> version >> std::ws, file);
    if (!order.empty() && !std::filesystem::is_regular_file(file)) {
        throw std::runtime_error("a package needs a version and a file");
    }
    const std::scoped_lock lock(mutex_);
    version_ = version;
    file_ = file;
}

std::string InstallPackage::Serve(const httplib::Request& request) {
    const std::scoped_lock lock(mutex_);
    // Noted before the name is checked, so refused requests count too. A HEAD and then a GET from
    // byte 100 on give "size;bytes=100-;".
    requests_ += request.method == "HEAD" ? "size" : request.get_header_value("Range");
    requests_ += ';';
    if (file_.filename() != request.matches[1].str()) throw WebError(404, "no such package");
    std::ostringstream bytes;
    bytes << std::ifstream(file_, std::ios::binary).rdbuf();
    return std::move(bytes).str();
}

}  // namespace game::server
