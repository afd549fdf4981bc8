/*
 * Answers each request at once with an empty address, whatever picture was asked for.
 */
#include "store/pictures/ImageDownloader.h"

void ImageDownloader::getCachedWWW(const std::string&, Reply<std::string> done) { done(""); }
