// What every shader gets from the engine: the camera and the light of the scene.

precision highp float;
precision highp int;

layout(std140) uniform View {
    mat4 worldToClip;
    mat4 clipToWorld;
    vec3 eye;        // where the camera stands
    float time;      // game time in seconds
    vec3 sunWay;     // towards the sun
    vec3 sunLight;   // this and the next three add up, see Light.glsl
    vec3 skyLight;
    vec3 sideLight;
    vec3 groundLight;
    vec3 fogColor;
    vec4 fogShape;
} view;

// How much is to be seen through so much fog: 1 is all.
float Clearness(float far) {
    return exp2(-far * (view.fogShape.x + view.fogShape.y * far)) *
           clamp(view.fogShape.z - view.fogShape.w * far, 0.0, 1.0);
}

vec3 AddFog(vec3 color, vec3 worldPosition) {
    return mix(view.fogColor, color, Clearness(distance(view.eye, worldPosition)));
}
