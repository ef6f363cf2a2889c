// The light of the scene. Light is added up as it is in nature and turned into the colours of a
// image at the end; those are roughly its square root.

#include "View.glsl"

// The scene's tint, of its dark and of its bright parts.
uniform vec4 coolColor;  // = 1 1 1 1
uniform vec4 warmColor;  // = 1 1 1 1

float Luminance(vec3 color) { return dot(color, vec3(0.2125, 0.7154, 0.0721)); }

// Light reaches softly around a shape, and its brightest part is broad: this draws simple shapes
// well.
float Facing(vec3 normal, vec3 toLight) { return smoothstep(-0.3, 0.8, dot(normal, toLight)); }

vec3 AmbientLight(vec3 normal) {
    return mix(view.sideLight, normal.y > 0.0 ? view.skyLight : view.groundLight, abs(normal.y));
}

// `shadow` is how much of the sun is hidden.
vec3 SceneLight(vec3 normal, float shadow) {
    return AmbientLight(normal) + view.sunLight * Facing(normal, view.sunWay) * (1.0 - shadow);
}

// The point and spot lights whose bits are set.
vec3 LocalLights(vec3 worldPosition, vec3 normal, int bits) {
    vec3 sum = vec3(0);
    for (int i = 0; i < view.lightCount; ++i) {
        vec3 way = view.lights[i].place.xyz - worldPosition;
        float square = dot(way, way) + 1e-4;
        way *= inversesqrt(square);
        float part = min(square * view.lights[i].place.w, 1.0);  // of the range, squared
        float falloff = (1.0 - part) * (1.0 - part) / (1.0 + 8.0 * part);
        float cone = clamp(view.lights[i].light.w - dot(way, view.lights[i].cone.xyz), 0.0, 1.0);
        sum += view.lights[i].light.rgb *
               (falloff * cone * Facing(normal, way) * float(bits >> i & 1));
    }
    return sum;
}

// The factor on a surface's colour in so much light.
vec3 Exposure(vec3 light) {
    return sqrt(light) * mix(coolColor.rgb, warmColor.rgb, min(Luminance(light) * 1.5, 1.0));
}

// In the sun and the ambient light alone.
vec3 Lit(vec3 color, vec3 normal) { return color * Exposure(SceneLight(normal, 0.0)); }
