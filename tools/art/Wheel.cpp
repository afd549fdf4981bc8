#include "art/Art.h"

Pictures wheelPictures() { return {}; }
