/*
 * Creates the popup queue and registers its clearing for data deletion.
 */
#include "shared/Ranks.h"
#include "shell/queue/HomePopupQueue.h"

void installQueue(App& app) {
    app.make<HomePopupQueue>();
    steps<DataDeletion>().add(DataDeletion::Popups, [] { homePopupQueue().ClearQueue(); });
}
