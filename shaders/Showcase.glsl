// A character in a suit's light: a front that runs up the body and lights the pattern `_FluLightTex`.
#include "Character.glsl"
#include "Specular.glsl"
#include "Surface.glsl"

uniform sampler2D _FluLightTex;  // = 1 1 1 1
uniform vec4 _FluLightTexPlace;  // = 1 1 0 0
uniform vec4 _FluColor;          // = 0 0 0 1
uniform float _FrontierSpeed;    // = 0.5
uniform float _FrontierRange;    // = 0.2

#ifdef FRAGMENT
void main() {
    float away = abs(fract(restPosition.y * 0.4 - view.time * _FrontierSpeed) - 0.5);
    float front = 1.0 - smoothstep(0.0, max(_FrontierRange, 1e-3), away);
    vec3 pattern = texture(_FluLightTex, restPosition.xy * _FluLightTexPlace.xy + _FluLightTexPlace.zw).rgb;
    result = vec4(Finished(SurfaceColor().rgb) + _FluColor.rgb * pattern * front, 1);
}
#endif
