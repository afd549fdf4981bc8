#include "Cities.h"

#include "Art.h"

Pictures cityPictures() {
    return {{"cities/india.jpg", city::makeIndia},
            {"cities/singapore.jpg", city::makeSingapore},
            {"cities/france.jpg", city::makeFrance},
            {"cities/london.jpg", city::makeLondon},
            {"cities/usa.jpg", city::makeUSA}};
}
