#pragma once

#include "server/records/Written.h"

/// What players write to agree on a call, under their match's "O/U/vc". Two talk with each other: opponents,
/// or in a match of four the two of a side. Each writes only under his own name.
///
///     v, vA, vB    the calls between the two: {a: how many, r: {r1: {i: 1, j: 1}, ...}}
///     v1 to v4     how ready a player's device is; 4 is ready
///     nr/<seat>    how often he was rung for
///     tA, tB       whether that side is talking
namespace CallMarks {

/// An own mark beside the other's.
bool answer(const Written& written);
/// A new call, which has the own mark alone.
bool attempt(const Written& written);
/// How many there were: one more with each.
bool attempts(const Written& written);
/// The count only grows, up to the limit, so nobody rings for ever.
void ring(const Written& written);
/// One of the rest.
bool status(const Written& written);

} // namespace CallMarks
