#pragma once

#include "platform/Reply.h"

/// The app store's own dialog for a review. Devices without such a store don't provide it.
class StoreReview {
public:
    virtual ~StoreReview() = default;
    /// Answers whether the dialog was opened. Stores don't report whether the player has written a review.
    virtual void RequestReview(Reply<bool> launched) = 0;
};
