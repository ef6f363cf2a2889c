// What every shader gets from the engine: the camera and the light of the scene.

// Positions, texture coordinates, distances, times and powers need all bits. Colours, light, and
// directions of length 1 are declared `mediump`: half floats on phones, with 11 bits and up to 65504.
precision highp float;
precision highp int;
precision mediump sampler2D;

struct LocalLight {
    vec4 place;  // position, and 1 / range²
    vec4 light;  // w: the offset of the cone
    vec4 cone;   // the axis, scaled so that dot(axis, ray) + offset is 0 at the cone's edge
};

layout(std140) uniform View {
    mat4 worldToClip;
    mat4 clipToWorld;
    mat4 worldToShadow;
    vec3 eye;        // where the camera stands
    float time;      // game time in seconds
    mediump vec3 sunWay;    // towards the sun
    mediump vec3 sunLight;  // this and the next three add up, see Light.glsl
    mediump vec3 skyLight;
    mediump vec3 sideLight;
    mediump vec3 groundLight;
    mediump vec3 fogColor;
    vec4 fogShape;
    vec4 shadow;     // strength, offset along the normal, size of the filter
    LocalLight lights[4];
} view;
