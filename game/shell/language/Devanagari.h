#pragma once

/// Signs of the script that stand elsewhere than they are typed, or are part of their letter.
namespace Devanagari {

constexpr char32_t Nukta = U'\u093C', Virama = U'\u094D', ShortI = U'\u093F', Ra = U'\u0930';

} // namespace Devanagari
