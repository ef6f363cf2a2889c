// What every shader gets from the engine: the camera and the light of the scene.

precision highp float;
precision highp int;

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
    vec3 sunWay;     // towards the sun
    vec3 sunLight;   // this and the next three add up, see Light.glsl
    vec3 skyLight;
    vec3 sideLight;
    vec3 groundLight;
    vec3 fogColor;
    vec4 fogShape;
    vec4 shadow;     // strength, offset along the normal, size of the filter
    LocalLight lights[4];
    int lightCount;
} view;
