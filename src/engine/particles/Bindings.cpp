/*
 * Makes particle systems, lines and trails known to Lua, and converts two of their value types.
 * The two Bind specialisations translate ranges and ramps to and from a Lua stack slot or a Value,
 * and both send what they read through a private Of, which checks its form and throws BadValue.
 * The describing functions then pair the script names with C++ members. The specialisations have
 * to stay above them, because C++ allows no specialisation of a template after a use that would
 * instantiate it.
 */
#include "engine/particles/Bindings.h"

#include <fmt/format.h>

#include <cstring>

#include "engine/lua/Describe.h"
#include "engine/particles/LineRenderer.h"
#include "engine/particles/ParticleSystem.h"
#include "engine/particles/TrailRenderer.h"

namespace engine {

/// Templates and scripts write a range as one number, or as a list of two.
template <>
struct Bind<ParticleSystem::Range> {
    using Range = ParticleSystem::Range;
    using List = Bind<std::vector<float>>;

    // Looks only at the kind of value and not at the number of entries. A list that passes here
    // can still make Get throw, since its length is checked in Of.
    static bool Fits(lua_State* state, int index) {
        return Bind<float>::Fits(state, index) || List::Fits(state, index);
    }
    // A lone number is wrapped into a list of one, so that Of handles both ways of writing: 3
    // becomes {3}, and then a range from 3 to 3.
    static Range Get(lua_State* state, int index) {
        return Of(List::Fits(state, index) ? List::Get(state, index)
                                           : std::vector{Bind<float>::Get(state, index)});
    }
    // The same choice as in Get, for a Value: what holds Args is read as a list, and everything
    // else is asked for a number.
    static Range From(const Value& value) {
        return Of(value.Is<Args>() ? List::From(value) : std::vector{value.Number<float>()});
    }
    // Writes both ends even if they are equal, so a range given as 3 is read back as {3, 3}.
    static void Push(lua_State* state, Range range) { List::Push(state, {range.min, range.max}); }
    static Value To(Range range) { return List::To({range.min, range.max}); }
    static std::string Name() { return "{number}"; }

private:
    // With one entry, front and back are the same element, so {5} gives 5 to 5, while {1, 4} gives
    // 1 to 4. The empty list must be refused first, because front and back are undefined on it.
    // The ends are kept in the order given.
    static Range Of(const std::vector<float>& ends) {
        if (ends.empty() || ends.size() > 2) throw BadValue("expected a number, or a list of two");
        return {ends.front(), ends.back()};
    }
};

/// A ramp is a list of keys, each a list of the time and the numbers then.
template <class T>
struct Bind<Ramp<T>> {
    using Key = typename Ramp<T>::Key;
    using Rows = std::vector<std::vector<float>>;
    // Counts the floats in a key, so a key of a time and one number needs rows of 2. This holds
    // only while Key consists of nothing but floats; a member of another type would break the
    // copies below.
    static constexpr std::size_t kNumbers = sizeof(Key) / sizeof(float);

    static bool Fits(lua_State* state, int index) { return Bind<Rows>::Fits(state, index); }
    static Ramp<T> Get(lua_State* state, int index) { return Of(Bind<Rows>::Get(state, index)); }
    static Ramp<T> From(const Value& value) { return Of(Bind<Rows>::From(value)); }
    static void Push(lua_State* state, const Ramp<T>& ramp) {
        Bind<Rows>::Push(state, RowsOf(ramp));
    }
    static Value To(const Ramp<T>& ramp) { return Bind<Rows>::To(RowsOf(ramp)); }
    static std::string Name() { return "{{number}}"; }

private:
    // Builds the keys in the order of the rows and doesn't sort them. One row of the wrong length
    // rejects the whole ramp, and an empty list gives a ramp made from no keys.
    static Ramp<T> Of(const Rows& rows) {
        std::vector<Key> keys;
        for (const std::vector<float>& row : rows) {
            if (row.size() != kNumbers) {
                throw BadValue(fmt::format("expected keys of {} numbers", kNumbers));
            }
            // Copies the row over the new key byte by byte, so the order of the numbers in a row
            // is the order of the members in Key. The length check above keeps this from reading
            // past the end of the row.
            std::memcpy(&keys.emplace_back(), row.data(), sizeof(Key));
        }
        return Ramp<T>(std::move(keys));
    }
    // The reverse of Of: each key becomes one row of kNumbers floats, in the order of its members.
    static Rows RowsOf(const Ramp<T>& ramp) {
        Rows rows;
        for (const Key& key : ramp.Keys()) {
            // The row is created with its full length, because memcpy writes into existing
            // elements and can't make a vector grow.
            std::memcpy(rows.emplace_back(kNumbers).data(), &key, sizeof(Key));
        }
        return rows;
    }
};

namespace {

// The strings are what scripts use, and they are independent of the C++ names: renaming a member
// leaves scripts working, while changing a string breaks those that use it. The enums and small
// structs come first, then the class that is put together from them.
void DescribeParticleSystem() {
    Describe<EmitterShape::Kind>("EmitterKind")
        .Enumerator("Cone", EmitterShape::Kind::Cone)
        .Enumerator("Sphere", EmitterShape::Kind::Sphere)
        .Enumerator("Hemisphere", EmitterShape::Kind::Hemisphere)
        .Enumerator("Circle", EmitterShape::Kind::Circle)
        .Enumerator("Box", EmitterShape::Kind::Box);
    Describe<EmitterShape>("EmitterShape")
        .Field<&EmitterShape::kind>("kind")
        .Field<&EmitterShape::radius>("radius")
        .Field<&EmitterShape::innerRadius>("innerRadius")
        .Field<&EmitterShape::angle>("angle")
        .Field<&EmitterShape::size>("size");

    using P = ParticleSystem;
    Describe<P::Space>("ParticleSpace")
        .Enumerator("Local", P::Space::Local)
        .Enumerator("World", P::Space::World);
    Describe<P::Facing>("ParticleFacing")
        .Enumerator("Camera", P::Facing::Camera)
        .Enumerator("Upright", P::Facing::Upright)
        .Enumerator("Flat", P::Facing::Flat)
        .Enumerator("Stretched", P::Facing::Stretched);
    Describe<P::Burst>("ParticleBurst")
        .Field<&P::Burst::time>("time")
        .Field<&P::Burst::count>("count");
    Describe<P::Sheet>("ParticleSheet")
        .Field<&P::Sheet::columns>("columns")
        .Field<&P::Sheet::rows>("rows")
        .Field<&P::Sheet::cycles>("cycles")
        .Field<&P::Sheet::randomStart>("randomStart");
    // A Field names a data member, whereas a Property here names a member function that supplies
    // the value. The names may differ, as CycleTime appears to scripts as `time`.
    Describe<P>("ParticleSystem")
        .Extends<Renderer>()
        .Field<&P::duration>("duration")
        .Field<&P::loop>("loop")
        .Field<&P::prewarm>("prewarm")
        .Field<&P::startDelay>("startDelay")
        .Field<&P::playAutomatically>("playAutomatically")
        .Field<&P::simulationSpeed>("simulationSpeed")
        .Field<&P::seed>("seed")
        .Field<&P::rate>("rate")
        .Field<&P::ratePerUnit>("ratePerUnit")
        .Field<&P::bursts>("bursts")
        .Field<&P::maxParticles>("maxParticles")
        .Field<&P::shape>("shape")
        .Field<&P::space>("space")
        .Field<&P::lifetime>("lifetime")
        .Field<&P::speed>("speed")
        .Field<&P::size>("size")
        .Field<&P::rotation>("rotation")
        .Field<&P::spin>("spin")
        .Field<&P::color>("color")
        .Field<&P::otherColor>("otherColor")
        .Field<&P::gravity>("gravity")
        .Field<&P::drag>("drag")
        .Field<&P::orbit>("orbit")
        .Field<&P::noise>("noise")
        .Field<&P::noiseFrequency>("noiseFrequency")
        .Field<&P::sizeOverLife>("sizeOverLife")
        .Field<&P::colorOverLife>("colorOverLife")
        .Field<&P::facing>("facing")
        .Field<&P::aspect>("aspect")
        .Field<&P::stretch>("stretch")
        .Field<&P::pivot>("pivot")
        .Field<&P::sheet>("sheet")
        .Property<&P::IsEmitting>("isEmitting")
        .Property<&P::CycleTime>("time")
        .Property<&P::ParticleCount>("particleCount")
        .Method<&P::Play>("Play")
        .Method<&P::Stop>("Stop")
        .Method<&P::Clear>("Clear")
        .Method<&P::Restart>("Restart")
        .Method<&P::Emit>("Emit")
        .Method<&P::Simulate>("Simulate")
        .Method<&P::IsAlive>("IsAlive", true);
}

// The widths and colours are described once, on RibbonRenderer. Lines and trails extend it and add
// only what is their own, so a new field for both belongs in the first block.
void DescribeRibbons() {
    Describe<RibbonRenderer>("RibbonRenderer")
        .Extends<Renderer>()
        .Field<&RibbonRenderer::startWidth>("startWidth")
        .Field<&RibbonRenderer::endWidth>("endWidth")
        .Field<&RibbonRenderer::widthMultiplier>("widthMultiplier")
        .Field<&RibbonRenderer::startColor>("startColor")
        .Field<&RibbonRenderer::endColor>("endColor")
        .Field<&RibbonRenderer::widthOverLength>("widthOverLength")
        .Field<&RibbonRenderer::colorOverLength>("colorOverLength");
    Describe<LineRenderer>("LineRenderer")
        .Extends<RibbonRenderer>()
        .Field<&LineRenderer::positions>("positions")
        .Field<&LineRenderer::useWorldSpace>("useWorldSpace");
    Describe<TrailRenderer::Alignment>("TrailAlignment")
        .Enumerator("Camera", TrailRenderer::Alignment::Camera)
        .Enumerator("Blade", TrailRenderer::Alignment::Blade);
    Describe<TrailRenderer>("TrailRenderer")
        .Extends<RibbonRenderer>()
        .Field<&TrailRenderer::time>("time")
        .Field<&TrailRenderer::minVertexDistance>("minVertexDistance")
        .Field<&TrailRenderer::alignment>("alignment")
        .Field<&TrailRenderer::emitting>("emitting")
        .Method<&TrailRenderer::Clear>("Clear");
}

}  // namespace

void DescribeParticles() {
    DescribeParticleSystem();
    DescribeRibbons();
}

}  // namespace engine
