/*
 * Paints a set of widget pictures into one texture in its constructor and offers them as sprites.
 * Frame draws boxes that can be stretched and Icon draws fixed pictures; both go through Add,
 * which takes the next free cell of a grid and asks a function for the colour of each pixel.
 * Shapes are distances that are negative inside, and Over turns a distance into a layer with a
 * soft edge. With one texture for them all, widgets with different pictures can be drawn together.
 */
#pragma once

#include <algorithm>
#include <cmath>
#include <functional>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/ui/Sprite.h"

namespace engine {

/// Pictures for widgets, drawn into one texture.
class Skin {
public:
    Skin() : texture_(Asset::Make<Texture>("skin", kSize, kSize)) {
        // The first cells touch the texture's edge, where filtering would otherwise take in pixels
        // from the opposite side.
        texture_.SetWrap(TextureWrap::Clamp);
        panel = Frame(Rgb(0x2B3A55), Rgb(0x1C2740), Rgb(0xC9A45C), 16, 2);
        button = Frame(Rgb(0xF2B544), Rgb(0xD9822B), Rgb(0x8A4B14), 12, 2);
        quiet = Frame(Rgb(0x4C6288), Rgb(0x3A4D70), Rgb(0x202C45), 12, 2);
        slot = Frame(Rgb(0x141C2E), Rgb(0x1B2539), Rgb(0x46587C), 10, 2);
        plain = Frame(Rgb(0xFFFFFF), Rgb(0xFFFFFF), Rgb(0xFFFFFF), 10, 0);
        glow = Frame({1, 1, 1, 0}, {1, 1, 1, 0.35f}, Rgb(0xFFFFFF), 10, 2);
        // The smaller of two distances joins two shapes, and the larger keeps what they have in
        // common. Bulb and neck together make the glass, and the juice is a disc cut off above 27.
        potion = Icon([](Vector2 p) {
            const float glass =
                std::min(glm::distance(p, {32, 24}) - 18, Box(p - Vector2(32, 46), {5, 10}, 1));
            const float juice = std::max(glm::distance(p, {32, 24}) - 14, p.y - 27);
            return Over(Over(Over(kNothing, Rgb(0xDCE8F2), glass), Rgb(0xE0485A), juice),
                        Rgb(0x9A6B3F), Box(p - Vector2(32, 57), {7, 4}, 2));
        });
        gem = Icon([](Vector2 p) {
            const Vector2 q(std::abs(p.x - 32), p.y - 34);
            const float shape = std::max(q.x * 0.7f + std::abs(q.y) * 0.7f - 17, q.y - 14);
            const Color face = q.y > 4 ? Rgb(0x9BE8F5) : p.x < 32 ? Rgb(0x4FB8E0) : Rgb(0x2C86C2);
            return Over(kNothing, face, shape);
        });
        sword = Icon([](Vector2 p) {
            // Turned by 45 degrees: q.y runs along the diagonal to the upper right and q.x across
            // it, with the origin near the middle of the cell. The blade ends in a point at q.y =
            // 37.
            const Vector2 q((p.x - p.y) * 0.7071f, (p.x + p.y) * 0.7071f - 45);
            const Color blade = q.x > 0 ? Rgb(0xF4F7FA) : Rgb(0xB9C6D6);
            Color color = Over(kNothing, Rgb(0x7A4A2B), Box(q - Vector2(0, -26), {3, 9}, 1));
            color = Over(color, blade,
                         std::max(Box(q - Vector2(0, 10), {5, 27}, 0), std::abs(q.x) + (q.y - 37)));
            return Over(color, Rgb(0xE0B04A), Box(q - Vector2(0, -16), {13, 3}, 2));
        });
        leaf = Icon([](Vector2 p) {
            const float shape =
                std::max(glm::distance(p, {14, 40}) - 34, glm::distance(p, {50, 24}) - 34);
            // Adding 3 to the distance of the leaf ends the vein 3 units inside its edge.
            const float vein = std::abs((p.x - 32) * 0.42f + (p.y - 32) * 0.9f) - 1;
            return Over(Over(kNothing, Rgb(0x6CC04A), shape), Rgb(0x3F8F35),
                        std::max(vein, shape + 3));
        });
        smile = Icon([](Vector2 p) {
            Color color = Over(kNothing, Rgb(0xF9CF4A), glm::distance(p, {32, 32}) - 28);
            for (const float x : {22.0f, 42.0f}) {
                color = Over(color, Rgb(0x5A3A12), glm::distance(p, {x, 39}) - 4);
            }
            // A ring of radius 16 and 4 units thick, of which the part below 25 is the mouth.
            const float mouth = std::abs(glm::distance(p, {32, 32}) - 16) - 2;
            return Over(color, Rgb(0x5A3A12), std::max(mouth, p.y - 25));
        });
        texture_.Apply();
    }

    static Color Rgb(std::uint32_t rgb, float alpha = 1) {
        const auto part = [&](int shift) { return static_cast<float>(rgb >> shift & 0xFF) / 255; };
        return {part(16), part(8), part(0), alpha};
    }

    // With borders, for any size.
    Sprite *panel, *button, *quiet, *slot, *plain, *glow;
    // 64 units wide.
    Sprite *potion, *gem, *sword, *leaf, *smile;

private:
    static constexpr int kSize = 512;
    static constexpr int kCell = 64;
    static constexpr Color kNothing{0, 0, 0, 0};

    /// How far a point is outside a box with round corners around the origin.
    static float Box(Vector2 point, Vector2 half, float radius) {
        // With half sizes of 31 and a radius of 16 the result is 0 at (31, 0), -31 in the middle,
        // and about 6.6 at (31, 31), where the round corner leaves the point outside. The min term
        // measures inside, where the length is 0.
        const Vector2 way = glm::abs(point) - half + radius;
        return glm::length(glm::max(way, Vector2(0))) + std::min(std::max(way.x, way.y), 0.0f) -
               radius;
    }

    /// A colour over another one, as far as the point is inside of it.
    static Color Over(const Color& below, const Color& above, float outside) {
        // The edge is blurred over one unit, which is one pixel of the texture: half the colour on
        // the edge itself, none from 0.5 outside on.
        const float alpha = std::clamp(0.5f - outside, 0.0f, 1.0f) * above.a;
        const float all = alpha + below.a * (1 - alpha);
        // Colours are not multiplied by their alpha, so the mix is divided by the total, which
        // must not be zero. A clear point still keeps the colour above, or filtering would give
        // the shape a dark fringe.
        if (all <= 0) return {above.r, above.g, above.b, 0};
        const auto mix = [&](float a, float b) {
            return (a * alpha + b * below.a * (1 - alpha)) / all;
        };
        return {mix(above.r, below.r), mix(above.g, below.g), mix(above.b, below.b), all};
    }

    /// The points go from 0 to 64, y up.
    Sprite* Icon(const std::function<Color(Vector2)>& draw) { return Add(draw, 0); }

    Sprite* Frame(const Color& top, const Color& bottom, const Color& rim, float radius,
                  float width) {
        const auto draw = [&](Vector2 p) {
            const float outside = Box(p - 32.0f, Vector2(31), radius);
            const float up = p.y / kCell;
            const auto mix = [&](float a, float b) { return a * up + b * (1 - up); };
            const Color face{mix(top.r, bottom.r), mix(top.g, bottom.g), mix(top.b, bottom.b),
                             mix(top.a, bottom.a)};
            const Color edge = Over(kNothing, rim, outside);
            if (width == 0) return edge;
            // The face replaces the rim instead of lying over it. Through the clear face of glow
            // the rim's colour would otherwise show.
            const float inside = std::clamp(0.5f - outside - width, 0.0f, 1.0f);
            const auto blend = [&](float a, float b) { return a * inside + b * (1 - inside); };
            return Color{blend(face.r, edge.r), blend(face.g, edge.g), blend(face.b, edge.b),
                         blend(face.a, edge.a)};
        };
        // The box stands 1 unit inside its cell, so its round corner ends at radius + 1. One unit
        // more keeps the curve out of the part that is stretched.
        return Add(draw, radius + 2);
    }

    Sprite* Add(const std::function<Color(Vector2)>& draw, float border) {
        // Seven cells, 64 + 4 apart, take 476 of the 512 pixels, and an eighth would not fit. Cell
        // 7 thus starts the second row at 0, 68. The gaps keep filtering from reaching a
        // neighbour.
        const int left = cells_ % 7 * (kCell + 4);
        const int bottom = cells_ / 7 * (kCell + 4);
        ++cells_;
        for (int y = 0; y < kCell; ++y) {
            for (int x = 0; x < kCell; ++x) {
                // The half moves the point to the middle of its pixel.
                texture_.SetPixel(left + x, bottom + y, draw(Vector2(x, y) + 0.5f));
            }
        }
        const auto side = static_cast<float>(kCell);
        return &Asset::Make<Sprite>(
            "skin", texture_,
            Rect{static_cast<float>(left), static_cast<float>(bottom), side, side},
            Vector4(border));
    }

    Texture& texture_;
    int cells_ = 0;
};

}  // namespace engine
