// The water of a tile. Two layers of waves drift over each other; `_ColorControl` gives the colour by
// the angle of view, from straight down at its left to flat at its right, where its alpha blends into
// `_horizonColor`. The water is clear where `_DeepTex` says that it is shallow.
#pragma queue 2900
#pragma blend alpha
#pragma depth read

#include "Vertex.glsl"

uniform sampler2D _DeepTex;       // = 1 1 1 1
uniform sampler2D _BumpMap;       // = 0.5 0.5 1 1
uniform sampler2D _ColorControl;  // = 0.1 0.36 0.44 0.3
uniform vec4 _horizonColor;       // = 0.7 0.84 0.92 1
uniform float _WaveScale;         // = 0.02
uniform vec4 _WaveOffset;
uniform float _RefrDistort;        // = 0.2
uniform float _Alpha;              // = 1
uniform vec4 _SunLightDir;         // = -0.41 0.74 0.18 0
uniform float _WaterSpecStrength;  // = 0.84
uniform float _WaterSpecRange;     // = 46.3

VARYING vec3 worldPosition;
VARYING vec2 tileUv;
VARYING vec4 waveUv;

#ifdef VERTEX

void main() {
    worldPosition = WorldPosition(RowsToWorld());
    tileUv = uv;
    // The offsets wrap at 1, which nobody sees as long as they count whole repeats.
    waveUv = worldPosition.xzzx * _WaveScale * vec4(5, 5, 12, 12) + _WaveOffset;
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}

#else

out mediump vec4 result;

void main() {
    mediump vec2 slope = texture(_BumpMap, waveUv.xy).xy + texture(_BumpMap, waveUv.zw).yx - 1.0;
    vec3 normal = normalize(vec3(slope.x, 1.6, slope.y));
    vec3 toEye = normalize(view.eye - worldPosition);
    float flatness = clamp(1.0 - dot(toEye, normal), 0.02, 0.98);
    mediump vec4 body = textureLod(_ColorControl, vec2(flatness, 0.5), 0.0);
    mediump vec3 color = mix(body.rgb, _horizonColor.rgb, body.a * _horizonColor.a);

    mediump float depth = texture(_DeepTex, tileUv + slope * _RefrDistort * 0.04).r;
    mediump float foam = (1.0 - smoothstep(0.1, 0.16, depth + slope.x * 0.12)) * 0.55;
    vec3 halfway = normalize(toEye + normalize(_SunLightDir.xyz));
    mediump float glint = pow(max(dot(normal, halfway), 0.0), _WaterSpecRange * 4.0) * _WaterSpecStrength;
    mediump float crest = (1.0 - smoothstep(0.01, 0.04, abs(slope.x - slope.y * 0.4 - 0.16))) * 0.2;
    color = mix(color, sqrt(_horizonColor.rgb), max(foam, crest)) + glint;

    mediump float cover = max(mix(0.35, 1.0, max(depth, body.a)) * _Alpha, max(foam, glint));
    result = vec4(AddFog(color, worldPosition), cover * smoothstep(0.0, 0.05, depth));
}

#endif
