#include "engine/draw/frame/DrawState.h"

#include <GLES3/gl32.h>

namespace engine {

void DrawState::Apply() const {
    const auto set = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    set(GL_BLEND, blend != Blend::Off);
    glBlendEquation(blend == Blend::Max ? GL_MAX : GL_FUNC_ADD);
    // The alpha that remains tells how much of a render texture is covered.
    switch (blend) {
        case Blend::Off:
        case Blend::Max:
            break;
        case Blend::Alpha:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE,
                                GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Add:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE, GL_ZERO, GL_ONE);
            break;
        case Blend::Multiply:
            glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
            break;
    }
    set(GL_CULL_FACE, cull != Cull::Off);
    glCullFace(cull == Cull::Front ? GL_FRONT : GL_BACK);
    set(GL_DEPTH_TEST, testsDepth);
    glDepthFunc(isBehind ? GL_GREATER : GL_LEQUAL);
    glDepthMask(writesDepth);
    const bool color = write != Write::Alpha;
    glColorMask(color, color, color, write != Write::Color);
}

}  // namespace engine
