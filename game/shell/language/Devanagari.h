#pragma once

/// Characters of the Hindi script (Devanagari) that are drawn at another position than in the text, or that
/// merge with another letter.
namespace Devanagari {

constexpr char32_t Nukta = U'\u093C', Virama = U'\u094D', ShortI = U'\u093F', Ra = U'\u0930';

} // namespace Devanagari
