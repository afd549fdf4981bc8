#include "backend/hub/ServerTimeSyncer.h"

#include "backend/cloud/Cloud.h"

void ServerTimeSyncer::startServerTimeSync() {
    if (serverTimeQuery) return;
    serverTimeQuery = cloud().session.listenToInfo("serverTimeOffset", this, [this](const Snapshot& offset) {
        mServerTimeOffset = offset.as<int64_t>().value_or(mServerTimeOffset);
        isOffsetKnown = true;
        CallBackOnTimeSyne();
    });
}

ServerTimeSyncerOnHome::ServerTimeSyncerOnHome() {
    provide<ServerTime>(*this);
    provide<ServerTimeSyncerOnHome>(*this);
}
