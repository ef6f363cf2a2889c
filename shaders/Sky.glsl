// A gradient with the sun in it. The fog reaches up to its height, so it hides the horizon first.
#pragma queue 2500
#pragma depth read
#pragma cull off

#include "Vertex.glsl"

uniform vec4 _TopColor;      // = 0.23 0.49 0.83 1
uniform vec4 _HorizonColor;  // = 0.75 0.87 0.95 1
uniform vec4 _GroundColor;   // = 0.42 0.46 0.47 1
uniform vec4 _SunColor;      // = 1 0.95 0.8 1
uniform vec4 _MainColor;     // = 1 1 1 1
uniform float _SunSize;      // = 0.04
uniform float _FogHeight;    // = 20
// With _DISTANCE_FOG_*, in place of `_FogHeight`: the sine of the angle that the fog reaches up to,
// and how much it covers the horizon.
uniform float _SkyFogHeight;  // = 0.5
uniform float _SkyFogRate;    // = 1

VARYING vec3 way;

#ifdef VERTEX
void main() {
    // The image's corners, as far away as can be.
    gl_Position = vec4(position.xy, 1, 1);
    vec4 farPoint = view.clipToWorld * gl_Position;
    way = farPoint.xyz / farPoint.w - view.eye;
}
#else
out vec4 result;
void main() {
    vec3 ray = normalize(way);
    float height = ray.y;
    float low = 1.0 - max(height, 0.0);
    vec3 color = mix(_TopColor.rgb, _HorizonColor.rgb, low * low * low);
    color = mix(color, _GroundColor.rgb, smoothstep(0.0, 0.15, -height));

    float sunny = distance(ray, view.sunWay);
    float disc = smoothstep(_SunSize, _SunSize * 0.8, sunny);
    float halo = exp(-3.5 * sunny) * 0.5;
    color = mix(color, _SunColor.rgb, max(disc, halo) * _SunColor.a) * _MainColor.rgb;

#if defined(_DISTANCE_FOG_LINEAR) || defined(_DISTANCE_FOG_EXP)
    float covered = 1.0 - smoothstep(0.0, max(_SkyFogHeight, 1e-3), height);
    color = mix(color, _DistanceFogColor.rgb, clamp(covered * _SkyFogRate, 0.0, 1.0));
#else
    vec4 fog = DistanceFog(_FogHeight / max(height, 0.001));
    color = color * fog.a + fog.rgb;
#endif
    // Hides the steps that eight bits make of a wide gradient.
    float grain = fract(52.98 * fract(dot(gl_FragCoord.xy, vec2(0.0671, 0.00584))));
    result = vec4(color + (grain - 0.5) / 255.0, 1);
}
#endif
