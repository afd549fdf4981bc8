#include "art/Art.h"

Pictures chestPictures() { return {}; }
