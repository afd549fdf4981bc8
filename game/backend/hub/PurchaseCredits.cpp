#include "backend/hub/PurchaseCredits.h"

#include "backend/cloud/Cloud.h"
#include "backend/hub/CloudFunctions.h"
#include "platform/Json.h"

void PurchaseCredits::PurchasedCoins(const Json& request, Reply<std::string, int> done) {
    constexpr int Failed = 406;
    auto onReply = [this, done, productId = request.value("skuId", "")](Snapshot reply) {
        auto outcome = outcomeOf(reply);
        bool isNew = outcome.is(FunctionReply::Done);
        if (!isNew && !outcome.is(FunctionReply::AlreadyDone)) {
            // The message after a failed call differs by a space.
            return done(reply.ok() ? "Try After Sometime!" : "Try After Sometime !", Failed);
        }
        onPurchaseCredited(productId);
        done(isNew ? "Purchase Successfully!" : "", outcome.statusCode);
    };
    cloud().call("InAppPurchaseHandler", request, {this, onReply});
}
