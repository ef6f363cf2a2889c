// The usual surface: a colour, a texture and the colours of the vertices, in the light and the fog
// of the scene. With UNLIT it shines by itself. A shader includes this last and ends in
//
//     void main() { result = vec4(Finished(SurfaceColor().rgb), 1); }
//
// Character.glsl, Scenery.glsl and Specular.glsl add to it when they are included before.

#include "Vertex.glsl"
#include "Light.glsl"
#include "Shadow.glsl"

uniform vec4 _Color;         // = 1 1 1 1
uniform sampler2D _MainTex;  // = 1 1 1 1
uniform vec4 _MainTexPlace;  // = 1 1 0 0
instanced float _IsGrey;     // = 0

VARYING mediump vec4 surfaceColor;
VARYING vec2 surfaceUv;
VARYING vec2 lightmapUv;
VARYING vec3 restPosition;  // in the mesh: patterns on it move with the body

// The light that is not in a lightmap.
mediump vec3 DynamicLight(vec3 at, mediump vec3 normal, mediump float shadow, int lightBits) {
    mediump vec3 light = LocalLights(at, normal, lightBits);
#if defined(LIGHTMAP)
    return light;
#elif defined(CHARACTER)
    return light + CharacterLight(normal, shadow);
#else
    return light + SceneLight(normal, shadow);
#endif
}

#ifdef VERTEX_LIGHT
VARYING mediump vec3 vertexLight;
VARYING mediump vec4 vertexFog;
#else
VARYING vec3 worldPosition;
VARYING mediump vec3 worldNormal;
flat VARYING vec2 lightFlags;  // a bit for each local light; whether it takes shadows
#endif

#ifdef VERTEX

void main() {
    mat3x4 rows = RowsToWorld();
    vec3 at = WorldPosition(rows);
    vec3 facing = WorldNormal(rows);
    PassInstanceValues();
    surfaceColor = color * _Color;
    surfaceUv = uv * _MainTexPlace.xy + _MainTexPlace.zw;
    lightmapUv = uv2 * lightmapPlace.xy + lightmapPlace.zw;
    restPosition = position;
#ifdef VERTEX_LIGHT
    vertexLight = DynamicLight(at, facing, 0.0, int(objectValues.y));
#ifndef LIGHTMAP
    vertexLight = Exposure(vertexLight);
#endif
    vertexFog = FogAt(at);
#if defined(CHARACTER) && !defined(LIGHTMAP) && !defined(UNLIT)
    // Both are added to the lit colour, and each varying costs a software renderer time.
    vec3 glow = CharacterGlow(at, facing, position);
    vertexFog.rgb += mix(glow, vec3(Luminance(glow)), _IsGrey) * vertexFog.a;
#endif
#else
    worldPosition = at;
    worldNormal = facing;
    lightFlags = objectValues.yz;
#endif
    gl_Position = view.worldToClip * vec4(at, 1);
}

#else

out mediump vec4 result;

mediump vec4 SurfaceColor() {
#ifdef NO_MAIN_TEXTURE
    return surfaceColor;
#else
    return texture(_MainTex, surfaceUv) * surfaceColor;
#endif
}

#ifdef LIGHTMAP

uniform sampler2D lightmap;

// Middle grey leaves a colour as it is. The map has the sun in it, so a shadow can only dim it.
mediump vec3 BakedLight(mediump float shadow) {
    mediump vec3 baked = 2.0 * texture(lightmap, lightmapUv).rgb;
    return baked * baked * (1.0 - shadow * vec3(0.7, 0.66, 0.55));
}

#endif

mediump vec3 Shaded(mediump vec3 color) {
#if defined(UNLIT)
    return color;
#elif defined(VERTEX_LIGHT) && defined(LIGHTMAP)
    return color * Exposure(vertexLight + BakedLight(0.0));
#elif defined(VERTEX_LIGHT)
    return color * vertexLight;
#else
    mediump vec3 normal = normalize(gl_FrontFacing ? worldNormal : -worldNormal);
    mediump float shadow = SunShadow(worldPosition, normal) * lightFlags.y;
#ifdef SPECULAR
    vec3 bumped = BumpedNormal(normal, worldPosition, surfaceUv);  // the highlight needs all bits
#else
    mediump vec3 bumped = normal;
#endif
    mediump vec3 light = DynamicLight(worldPosition, bumped, shadow, int(lightFlags.x));
#ifdef LIGHTMAP
    light += BakedLight(shadow) * (1.0 + dot(bumped - normal, view.sunWay));
#endif
#ifdef SPECULAR
    light += Highlight(bumped, worldPosition) * (1.0 - shadow);
#endif
    color *= Exposure(max(light, 0.0));
#ifdef CHARACTER
    color += CharacterGlow(worldPosition, normal, restPosition);
#endif
    return color;
#endif
}

mediump vec3 Finished(mediump vec3 color) {
#ifdef SHADOW_CASTER
    return color;
#else
    color = Shaded(color);
#ifdef SCENERY
    color = Adjusted(color);
#endif
    mediump float grey = _IsGrey;
    color = mix(color, vec3(Luminance(color)), grey);
#ifdef VERTEX_LIGHT
    return color * vertexFog.a + vertexFog.rgb;
#else
    return AddFog(color, worldPosition);
#endif
#endif
}

#endif
