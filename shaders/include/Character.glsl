// Adds to Surface.glsl: the light of characters, the rim of one that is hit, and the light that
// flows over enchanted equipment.
#define CHARACTER

#include "Transform.glsl"
#include "Light.glsl"

// Global. While there is no direction, characters stand in the light of the scene.
uniform mediump vec4 _MainLightAdjust;  // towards the main light
uniform mediump vec4 _SecLightAdjust;   // towards the fill light
uniform mediump vec4 _mLightColor;
uniform mediump vec4 _mAmbientLightColor;
uniform mediump vec4 _WorldSpaceLightColorForCharacter;

instanced vec4 _RimColor;  // = 0 0 0 1
instanced float _RimArea;  // = 10

// Bands that run up the body.
uniform vec4 _FlowColor;      // = 1 1 1 1
uniform float _FlowSpeed;     // = 1
uniform float _FlowStrength;  // = 0

mediump vec3 CharacterLight(mediump vec3 normal, mediump float shadow) {
    if (_MainLightAdjust.xyz == vec3(0)) return SceneLight(normal, shadow);
    mediump vec3 key = _mLightColor.rgb * _mLightColor.rgb * _WorldSpaceLightColorForCharacter.rgb;
    mediump vec3 ambient = _mAmbientLightColor.rgb * _mAmbientLightColor.rgb;
    mediump float fill = max(dot(normal, _SecLightAdjust.xyz), 0.0);
    return mix(ambient, vec3(Luminance(ambient)), 0.35) * (0.6 + 0.2 * normal.y + 0.3 * fill) +
           key * Facing(normal, _MainLightAdjust.xyz) * (1.0 - shadow);
}

// What is added to the lit colour.
mediump vec3 CharacterGlow(vec3 at, mediump vec3 normal, vec3 rest) {
    float edge = clamp(1.0 - dot(normal, normalize(view.eye - at)), 1e-3, 1.0);
    // A pulse starts and ends with an infinite area, of either sign.
    float rim = _RimArea > 0.0 && _RimArea < 100.0 ? pow(edge, _RimArea) : 0.0;
#ifdef VERTEX_LIGHT
    // The narrow rim of a body at rest would be a fleck on each vertex that it meets: only a flash shows.
    rim *= clamp(1.0 - _RimArea / 10.0, 0.0, 1.0);
#endif
    float band = abs(fract(rest.y * 0.8 + rest.x * 0.3 - view.time * _FlowSpeed) * 2.0 - 1.0);
    return _RimColor.rgb * rim * 1.5 + _FlowColor.rgb * (_FlowStrength * band * band * band * band);
}
