#pragma once

#include "platform/Reply.h"

/// The store's own sheet for a review, on a machine that has one.
class StoreReview {
public:
    virtual ~StoreReview() = default;
    /// Answers whether it was launched. What the player made of it, no store tells.
    virtual void RequestReview(Reply<bool> launched) = 0;
};
