#include "art/Art.h"

Pictures weekPictures() { return {}; }
