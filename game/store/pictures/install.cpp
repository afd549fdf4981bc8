#include "store/pictures/ImageDownloader.h"

void installPictures(App& app) { app.make<ImageDownloader>(); }
