// A corpse that burns away as `_Cutoff` rises from 0 to 1.
#pragma queue 2450

#include "Character.glsl"
#include "Surface.glsl"

instanced float _Cutoff;  // = 0
uniform vec4 _EdgeColor;  // = 1 0.55 0.15 1

#ifdef FRAGMENT
void main() {
    vec3 waves = sin(restPosition.yzx * 9.0 + 2.0 * sin(restPosition * 13.0));
    float left = 0.5 + 0.16 * (waves.x + waves.y + waves.z) - _Cutoff;
    if (left < 0.0) discard;
    float edge = (1.0 - smoothstep(0.02, 0.09, left)) * min(_Cutoff * 20.0, 1.0);
    result = vec4(mix(Finished(SurfaceColor().rgb), _EdgeColor.rgb, edge), 1);
}
#endif
