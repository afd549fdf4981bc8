#include "art/Art.h"

Pictures rewardPictures() { return {}; }
