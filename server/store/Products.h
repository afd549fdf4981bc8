#pragma once

#include "server/plain/Plain.h"

/// What is sold for money: the shop service, and what a purchase gives.
namespace Products {

/// Whether a product can give that.
bool isKind(std::string_view name);

/// One catalogue, or several, of the configuration ids asked for. Unknown ones are left out.
PlainAnswerer catalogue, catalogues;
/// What the test store sells, with its prices; 404 where this server doesn't take its receipts.
PlainAnswerer prices;

/// A booster doubles all experience from matches, for the days it was bought for.
/// Adds days to the player's booster.
void addBooster(Change& change, const Caller& caller, int64_t days);
bool hasBooster(Change& change, const std::string& uid);
/// When a stats record is due: games are told that it has run out.
void endBooster(Change& change, const Path& stats);

} // namespace Products
