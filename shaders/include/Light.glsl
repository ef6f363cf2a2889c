// The light of the scene. Light is added up as it is in nature and turned into the colours of a
// image at the end; those are roughly its square root.

#include "View.glsl"

// The scene's tint, of its dark and of its bright parts.
uniform mediump vec4 coolColor;  // = 1 1 1 1
uniform mediump vec4 warmColor;  // = 1 1 1 1

mediump float Luminance(mediump vec3 color) { return dot(color, vec3(0.2125, 0.7154, 0.0721)); }

// Light reaches softly around a shape, and its brightest part is broad: this draws simple shapes
// well.
mediump float Facing(mediump vec3 normal, mediump vec3 toLight) {
    return smoothstep(-0.3, 0.8, dot(normal, toLight));
}

mediump vec3 AmbientLight(mediump vec3 normal) {
    return mix(view.sideLight, normal.y > 0.0 ? view.skyLight : view.groundLight, abs(normal.y));
}

// `shadow` is how much of the sun is hidden.
mediump vec3 SceneLight(mediump vec3 normal, mediump float shadow) {
    return AmbientLight(normal) + view.sunLight * Facing(normal, view.sunWay) * (1.0 - shadow);
}

// The point and spot lights whose bits are set.
mediump vec3 LocalLights(vec3 worldPosition, mediump vec3 normal, int bits) {
    mediump vec3 sum = vec3(0);
    for (int i = 0; bits >> i != 0; ++i) {
        if ((bits >> i & 1) == 0) continue;
        vec3 way = view.lights[i].place.xyz - worldPosition;
        float square = dot(way, way) + 1e-4;
        way *= inversesqrt(square);
        float part = min(square * view.lights[i].place.w, 1.0);  // of the range, squared
        float falloff = (1.0 - part) * (1.0 - part) / (1.0 + 8.0 * part);
        float cone = clamp(view.lights[i].light.w - dot(way, view.lights[i].cone.xyz), 0.0, 1.0);
        mediump vec3 light = view.lights[i].light.rgb;
        mediump float strength = falloff * cone;
        sum += light * (strength * Facing(normal, way));
    }
    return sum;
}

// The factor on a surface's colour in so much light.
mediump vec3 Exposure(mediump vec3 light) {
    return sqrt(light) * mix(coolColor.rgb, warmColor.rgb, min(Luminance(light) * 1.5, 1.0));
}

// In the sun and the ambient light alone.
mediump vec3 Lit(mediump vec3 color, mediump vec3 normal) { return color * Exposure(SceneLight(normal, 0.0)); }
