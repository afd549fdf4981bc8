#pragma once

#include "server/records/PlainRequest.h"

/// What is sold for money: the shop service, and what a purchase gives.
namespace Products {

/// One catalogue, or several, of the configuration ids asked for. Unknown ones are left out.
PlainAnswerer catalogue, catalogues;
/// What the test store sells, with its prices; 404 where this server doesn't take its receipts.
PlainAnswerer prices;

} // namespace Products
