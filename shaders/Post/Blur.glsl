// A blur along one direction.
#include "Blit.glsl"

uniform vec4 offsets;  // from sample to sample, in parts of the image

#ifdef FRAGMENT
void main() { result = Gaussian(offsets.xy); }
#endif
