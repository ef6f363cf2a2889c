#include "localserver/web/PackageFiles.h"

#include <filesystem>
#include <fstream>
#include <iterator>

namespace game::server {

void AddPackageFiles(WebServer& web, const std::string& packageFolder) {
    web.OnGet("/hot/(.+)",
              [folder = std::filesystem::path(packageFolder)](const httplib::Request& request) {
                  const auto path =
                      std::filesystem::path(request.matches[1].str()).lexically_normal();
                  const bool isInside = path.is_relative() && *path.begin() != "..";
                  std::ifstream file;
                  if (isInside && std::filesystem::is_regular_file(folder / path)) {
                      file.open(folder / path, std::ios::binary);
                  }
                  if (!file.is_open()) throw WebError(404, "no such file");
                  return std::string(std::istreambuf_iterator(file), {});
              });
}

}  // namespace game::server
