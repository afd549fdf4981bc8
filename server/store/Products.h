#pragma once

#include "server/records/PlainRequest.h"

/// Sells products for money: answers the clients' requests for the shop, and credits purchases.
namespace Products {

/// `catalogue` returns one of the shop's catalogues, and `catalogues` returns several. The request contains
/// their ids.
PlainHandler catalogue, catalogues;
/// Returns the shop's products and prices for `TestStore`, which replaces a phone's app store. Returns HTTP
/// status 404 if the request doesn't prove that it knows the store's key.
PlainHandler prices;

} // namespace Products
