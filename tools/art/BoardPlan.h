// Dimensions of the board in its images, in board units.
#pragma once

#include "board/BoardSheet.h"

struct BoardPlan {
    float fieldHalfWidth = BoardSheet::FieldHalfWidth;
    float frameHalfWidth = 3.06f;      // outer edge of the frame, and of the image frame.png
    float fieldImageHalfWidth = 2.80f; // edge of the image field.jpg, which is hidden under the frame
    float pocketCentre = BoardSheet::PocketPositions[1].x;
    float pocketRadius = BoardSheet::PocketRadius + 0.01f;
    float baseLineDistance = BoardSheet::BaseLineDistance;
    float baseLineHalfLength = BoardSheet::SliderRange; // the base line ends in the middle of its end circles
    float baseCircleRadius = 0.165f;
};

inline constexpr BoardPlan boardPlan;
