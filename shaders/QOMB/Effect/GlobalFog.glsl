// The shader of `GlobalFog`. Its passes: 0 distance and height, 1 distance, 2 height.
#include "Blit.glsl"
#include "Depth.glsl"

uniform mat4 _FrustumCornersWS;
uniform vec4 _CameraWS;
uniform vec4 _HeightParams;    // the fog's top, the camera above it, whether it is below, density
uniform vec4 _DistanceParams;  // minus the start distance, the depth from which there is no fog
uniform vec4 _pFogColor;
uniform vec4 _SceneFogParams;
uniform vec4 _SceneFogMode;  // the `FogMode`, and whether the distance is radial

#ifdef FRAGMENT

// The fog gets denser with the depth below its top. Returns the sum of that along the way.
float HeightFog(vec3 way) {
    float eye = -_HeightParams.y;
    float end = _HeightParams.x - _CameraWS.y - way.y;
    float inside = eye > 0.0 && end > 0.0 ? 1.0 : max(max(eye, end), 0.0) / max(abs(way.y), 1e-5);
    return length(way) * inside * (max(eye, 0.0) + max(end, 0.0)) * _HeightParams.w;
}

float Clearness(float far) {
    if (_SceneFogMode.x < 1.5) {
        // A ramp without a length is all zeroes.
        return _SceneFogParams.z == 0.0 ? 1.0 : far * _SceneFogParams.z + _SceneFogParams.w;
    }
    float squared = far * _SceneFogParams.x;
    return exp2(_SceneFogMode.x < 2.5 ? -far * _SceneFogParams.y : -squared * squared);
}

void main() {
    mat4 corners = transpose(_FrustumCornersWS);
    vec4 ray = mix(mix(corners[3], corners[2], uv.x), mix(corners[0], corners[1], uv.x), uv.y);
    float raw = RawDepth(uv);
    vec3 way = ray.xyz * Depth01(raw);

    float far = _DistanceParams.x;
#if PASS == 0 || PASS == 1
    far += _SceneFogMode.y > 0.0 ? length(way) : EyeDepth(raw);
#endif
#if PASS == 0 || PASS == 2
    far += HeightFog(way);
#endif
    float clear = raw >= _DistanceParams.y ? 1.0 : clamp(Clearness(max(far, 0.0)), 0.0, 1.0);
    vec4 source = Source(uv);
    result = vec4(mix(_pFogColor.rgb, source.rgb, clear), source.a);
}

#endif
