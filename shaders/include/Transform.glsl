// The attributes of a vertex, and its way into the world.

#include "View.glsl"

// Where the properties that are declared `instanced` arrive.
flat VARYING vec4 passedValues0;
flat VARYING vec4 passedValues1;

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

// Per instance.
layout(location = 9) in mat3x4 objectRows;   // the rows of a matrix, each in a column here
layout(location = 12) in vec4 objectValues;  // first bone, a bit for each local light, takes shadows
layout(location = 13) in vec4 lightmapPlace;
layout(location = 14) in vec4 instanceValues0;
layout(location = 15) in vec4 instanceValues1;

// For a fragment shader that reads instanced properties.
void PassInstanceValues() {
    passedValues0 = instanceValues0;
    passedValues1 = instanceValues1;
}

#ifdef SKINNED

// 256 bones in each row of the texture, three texels each.
uniform highp sampler2D boneRows;  // the default precision tears figures far from the origin

mat3x4 BoneRows(float bone) {
    int index = int(objectValues.x + bone);
    ivec2 at = ivec2((index & 255) * 3, index >> 8);
    return mat3x4(texelFetch(boneRows, at, 0), texelFetch(boneRows, at + ivec2(1, 0), 0),
                  texelFetch(boneRows, at + ivec2(2, 0), 0));
}

mat3x4 RowsToWorld() {
#ifdef ONE_BONE
    return BoneRows(bones.x);  // the packer puts the strongest first
#else
    // The first weight makes up for what the others lack: a sum beside 1 would move the vertex.
    vec3 others = weights.yzw;
    mat3x4 rows = BoneRows(bones.x) * (1.0 - others.x - others.y - others.z);
    // Most vertices have only one, and each costs three texels.
    for (vec3 bone = bones.yzw; others != vec3(0); bone = bone.yzz) {
        rows += BoneRows(bone.x) * others.x;
        others = vec3(others.yz, 0);
    }
    return rows;
#endif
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

#else

#define instanceValues0 passedValues0
#define instanceValues1 passedValues1

#endif
