// Dimensions of the board in its images, in board units.
#pragma once

#include "board/BoardSheet.h"

struct BoardPlan {
    float rail = BoardSheet::FieldHalfWidth;
    float frame = 3.06f; // outer edge of the frame, and of the image frame.png
    float field = 2.80f; // edge of the image field.jpg, which is hidden under the frame
    float pocketCentre = BoardSheet::PocketPositions[1].x;
    float pocketRadius = BoardSheet::PocketRadius + 0.01f;
    float baseLine = BoardSheet::BaseLineDistance;
    float baseReach = BoardSheet::SliderRange; // distance of the end circles from the middle of the base line
    float baseCircle = 0.165f;
};

inline constexpr BoardPlan plan;
