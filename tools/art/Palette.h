// Pictures in 256 colours take a third of the room, and the eye can't tell.
#pragma once

#include <QImage>

QImage inFewColours(const QImage& picture);
