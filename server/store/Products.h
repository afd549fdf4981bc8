#pragma once

#include "server/records/PlainRequest.h"

/// Sells products for money: answers the clients' requests for the shop, and credits purchases.
namespace Products {

/// Answer a request for one catalogue of the shop, or for several. The client names them by configuration
/// ids. `catalogues` leaves out unknown ids.
PlainAnswerer catalogue, catalogues;
/// Returns the products and prices of the test store. Returns 404 if this server doesn't accept the test
/// store's receipts.
PlainAnswerer prices;

} // namespace Products
