// The values of a vertex, and its way into the world.

#include "View.glsl"

#ifdef VERTEX

layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec4 tangent;
layout(location = 3) in vec4 color;
layout(location = 4) in vec2 uv;
layout(location = 5) in vec2 uv2;
layout(location = 6) in vec2 uv3;
layout(location = 7) in vec4 bones;
layout(location = 8) in vec4 weights;

// Of the whole object. The rows of a matrix, each in a column here.
layout(location = 9) in mat3x4 objectRows;
layout(location = 12) in vec4 objectValues;  // of a skinned one, the place of its first bone

#ifdef SKINNED

uniform sampler2D boneRows;

mat3x4 BoneRows(float bone) {
    int at = 3 * int(objectValues.x + bone);
    int width = textureSize(boneRows, 0).x;
    return mat3x4(texelFetch(boneRows, ivec2(at % width, at / width), 0),
                  texelFetch(boneRows, ivec2((at + 1) % width, (at + 1) / width), 0),
                  texelFetch(boneRows, ivec2((at + 2) % width, (at + 2) / width), 0));
}

mat3x4 RowsToWorld() {
    // The first weight makes up for what the others lack: a sum beside 1 would move the vertex.
    float first = 1.0 - weights.y - weights.z - weights.w;
    return BoneRows(bones.x) * first + BoneRows(bones.y) * weights.y +
           BoneRows(bones.z) * weights.z + BoneRows(bones.w) * weights.w;
}

#else

mat3x4 RowsToWorld() { return objectRows; }

#endif

vec3 WorldPosition(mat3x4 rows) { return vec4(position, 1) * rows; }

// Stays upright on the surface, however the object is stretched or mirrored.
vec3 WorldNormal(mat3x4 rows) {
    vec3 across = cross(rows[1].xyz, rows[2].xyz);
    mat3 turn = mat3(across, cross(rows[2].xyz, rows[0].xyz), cross(rows[0].xyz, rows[1].xyz));
    return normalize(normal * turn) * sign(dot(rows[0].xyz, across));
}

#endif
