#include "art/Art.h"

Pictures piggyPictures() { return {}; }
