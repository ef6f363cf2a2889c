// The sun's shadow map, which covers a square round the player.

#include "View.glsl"

#ifdef SHADOWS

uniform highp sampler2DShadow shadowMap;

// 1 inside the map, fading to 0 at its edge.
float ShadowCoverage(vec3 inMap) { return 1.0 - smoothstep(0.4, 0.49, length(inMap.xy - 0.5)); }

float ShadowCoverageAt(vec3 worldPosition) {
    return ShadowCoverage((view.worldToShadow * vec4(worldPosition, 1)).xyz);
}

// How much of the sun is hidden: 0 is nothing.
mediump float SunShadow(vec3 worldPosition, vec3 normal) {
    vec3 at = (view.worldToShadow * vec4(worldPosition + normal * view.shadow.y, 1)).xyz;
    at.z = min(at.z, 1.0);
    vec3 tap = vec3(1, 0.4, 0) * view.shadow.z;
    vec3 turned = vec3(-tap.y, tap.x, 0);
    float lit = texture(shadowMap, at + tap) + texture(shadowMap, at - tap) +
                texture(shadowMap, at + turned) + texture(shadowMap, at - turned);
    return (1.0 - lit / 4.0) * view.shadow.x * ShadowCoverage(at);
}

#else

float ShadowCoverageAt(vec3 worldPosition) { return 0.0; }
mediump float SunShadow(vec3 worldPosition, vec3 normal) { return 0.0; }

#endif
