// The scene's depth, for the image effects of a camera with a `depthTextureMode`.

#ifdef FRAGMENT

uniform highp sampler2D _CameraDepthTexture;  // = 1 1 1 1
uniform vec4 _CameraClipPlanes;               // near, far, and whether the camera is orthographic

// As the depth buffer holds it: 1 where nothing was drawn.
float RawDepth(vec2 at) { return textureLod(_CameraDepthTexture, at, 0.0).r; }

// In world units along the view.
float EyeDepth(float raw) {
    float near = _CameraClipPlanes.x;
    float far = _CameraClipPlanes.y;
    return _CameraClipPlanes.z > 0.0 ? mix(near, far, raw) : near * far / mix(far, near, raw);
}

// 0 at the camera, 1 at the far plane.
float Depth01(float raw) { return EyeDepth(raw) / _CameraClipPlanes.y; }

#endif
