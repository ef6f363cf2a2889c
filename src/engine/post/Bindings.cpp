/*
 * Makes the post-processing classes known to Lua and registers the reader for profile assets.
 * `ReadProfile` fills a profile through the class description that `DescribePost` sets up, so the
 * fields named there serve scripts and assets alike.
 */
#include "engine/post/Bindings.h"

#include "engine/asset/Bundle.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Json.h"
#include "engine/base/Log.h"
#include "engine/lua/Describe.h"
#include "engine/post/CameraBlur.h"
#include "engine/post/PostProcessing.h"

namespace engine {

namespace {

using Profile = PostProcessingProfile;

Profile* NewProfile() { return &Asset::Make<Profile>("new"); }

Object* ReadProfile(const std::string& name, const SharedBytes& bytes) {
    const Value json = ParseJson(bytes.View());
    const auto* fields = json.If<std::shared_ptr<const ValueMap>>();
    // Checked before the profile is made, so that malformed data leaves no half-made asset behind.
    if (fields == nullptr) throw DataError("a profile must be a JSON object");
    // Has to stay in scope until the return, so that it covers the filling below.
    const LogPlace place("profile " + name, {.asset = name});
    Object* profile = &Asset::Make<Profile>(name);
    Class::Of<Profile>().Fill(profile, **fields);
    return profile;
}

}  // namespace

void DescribePost() {
    Describe<Profile>("PostProcessingProfile")
        .Extends<Asset>()
        .Static<&NewProfile>("Create")
        .Method<&Profile::Copy>("Copy")
        .Field<&Profile::bloomIntensity>("bloomIntensity")
        .Field<&Profile::bloomThreshold>("bloomThreshold")
        .Field<&Profile::bloomScatter>("bloomScatter")
        .Field<&Profile::bloomColor>("bloomColor")
        .Field<&Profile::exposure>("exposure")
        .Field<&Profile::contrast>("contrast")
        .Field<&Profile::saturation>("saturation")
        .Field<&Profile::shadowColor>("shadowColor")
        .Field<&Profile::highlightColor>("highlightColor")
        .Field<&Profile::vignetteIntensity>("vignetteIntensity")
        .Field<&Profile::vignetteStart>("vignetteStart")
        .Field<&Profile::vignetteColor>("vignetteColor");
    Describe<PostProcessing>("PostProcessing").Field<&PostProcessing::profile>("profile");
    Describe<CameraBlur>("CameraBlur").Field<&CameraBlur::blurSize>("blurSize");
    // Comes after the descriptions, which `ReadProfile` relies on through `Class::Of`.
    Bundle::RegisterKind("profile", &ReadProfile);
}

}  // namespace engine
