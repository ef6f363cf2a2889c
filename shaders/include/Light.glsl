// How a surface looks in the light of the scene. Light is added up as it is in nature and turned
// into the colours of a picture at the end; those are roughly its square root.

vec3 Lit(vec3 color, vec3 normal) {
    // The sun reaches softly around a shape, and its brightest part is broad: this draws simple
    // shapes well.
    float sun = smoothstep(-0.3, 0.8, dot(normal, view.sunWay));
    vec3 around = mix(view.sideLight, normal.y > 0.0 ? view.skyLight : view.groundLight,
                      abs(normal.y));
    return color * sqrt(around + sun * view.sunLight);
}
