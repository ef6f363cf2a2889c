// Fog on surfaces. The fog of `RenderSettings` holds unless a keyword selects another distance fog.

#include "View.glsl"

// With the keywords CUSTOM_FOG_*.
uniform vec4 linearFogColor;
uniform vec4 expFogColor;
uniform vec4 heightFogColor;
uniform vec4 custom_FogParams;        // density twice; distance * z + w is 1 at the start, 0 at the end
uniform vec4 custom_HeightFogParams;  // height * z + w likewise

// With the keywords _DISTANCE_FOG_*, _SECOND_DISTANCE_FOG and _HEIGHT_FOG_*.
uniform vec4 _DistanceFogColor;
uniform vec4 _SceneFogParams;  // density for exp2 of the square and for exp2, start, 1 / length
uniform vec4 _SecDistanceFogColor;
uniform float _SecDistanceFogDensity;
uniform vec4 _HeightFogColor;
uniform vec4 _HeightSceneFogParams;  // densities; height * z + w is 1 at the start, 0 at the end

// A fog is its own colour in rgb, and in a how much of the surface shows through it.
mediump vec4 WithLayer(mediump vec4 fog, mediump vec3 color, mediump float clearness) {
    return vec4(mix(color, fog.rgb, clearness), fog.a * clearness);
}

// A range without length has infinite terms, and gives `otherwise`.
float FogRamp(float at, vec2 terms, float otherwise) {
    return abs(terms.x) < 1e20 ? clamp(at * terms.x + terms.y, 0.0, 1.0) : otherwise;
}

mediump vec4 DistanceFog(float far) {
    mediump vec4 fog = vec4(0, 0, 0, 1);
#if defined(CUSTOM_FOG_LINEAR)
    fog = WithLayer(fog, linearFogColor.rgb, FogRamp(far, custom_FogParams.zw, 1.0));
#endif
#if defined(CUSTOM_FOG_EXP)
    fog = WithLayer(fog, expFogColor.rgb, exp(-custom_FogParams.y * far));
#endif
#if defined(CUSTOM_FOG_EXP2)
    float depth = custom_FogParams.x * far;
    fog = WithLayer(fog, expFogColor.rgb, exp(-depth * depth));
#endif
#if defined(_DISTANCE_FOG_LINEAR)
    float part = clamp((far - _SceneFogParams.z) * _SceneFogParams.w, 0.0, 1.0);
    fog = WithLayer(fog, _DistanceFogColor.rgb, 1.0 - part);
#elif defined(_DISTANCE_FOG_EXP)
    fog = WithLayer(fog, _DistanceFogColor.rgb, exp2(-_SceneFogParams.y * far));
#elif !defined(CUSTOM_FOG_LINEAR) && !defined(CUSTOM_FOG_EXP) && !defined(CUSTOM_FOG_EXP2)
    fog = WithLayer(fog, view.fogColor,
                    exp2(-far * (view.fogShape.x + view.fogShape.y * far)) *
                        clamp(view.fogShape.z - view.fogShape.w * far, 0.0, 1.0));
#endif
#if defined(_SECOND_DISTANCE_FOG)
    float second = 1.0 - exp2(-_SecDistanceFogDensity * far);
    fog = WithLayer(fog, _SecDistanceFogColor.rgb, 1.0 - second * _SecDistanceFogColor.a);
#endif
    return fog;
}

// Linear height fog has no density of its own: it builds up over the first metres before the eye.
float NearFade(float far) { return 1.0 - exp2(-0.12 * far); }

mediump vec4 FogAt(vec3 worldPosition) {
    float far = distance(view.eye, worldPosition);
    mediump vec4 fog = DistanceFog(far);
#if defined(CUSTOM_FOG_HEIGHT)
    float low = FogRamp(worldPosition.y, custom_HeightFogParams.zw, 0.0);
    fog = WithLayer(fog, heightFogColor.rgb, 1.0 - low * NearFade(far) * heightFogColor.a);
#endif
#if defined(_HEIGHT_FOG_LINEAR) || defined(_HEIGHT_FOG_EXP)
    float amount = FogRamp(worldPosition.y, _HeightSceneFogParams.zw, 0.0);
#if defined(_HEIGHT_FOG_LINEAR)
    amount *= NearFade(far);
#else
    amount = 1.0 - exp2(-_HeightSceneFogParams.y * amount * amount * far);
#endif
    fog = WithLayer(fog, _HeightFogColor.rgb, 1.0 - amount * _HeightFogColor.a);
#endif
    return fog;
}

// How much is to be seen at that distance: 1 is all.
mediump float Clearness(float far) { return DistanceFog(far).a; }

mediump vec3 AddFog(mediump vec3 color, vec3 worldPosition) {
    mediump vec4 fog = FogAt(worldPosition);
    return color * fog.a + fog.rgb;
}
