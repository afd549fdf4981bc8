// The board's measures as the match plays them, and those that only the pictures have. All in board units.
#pragma once

#include "board/BoardSheet.h"

struct BoardPlan {
    float rail = BoardSheet::RailFace;
    float frame = 3.06f; // outer edge of the frame, and of frame.png
    float field = 2.80f; // edge of field.jpg, hidden under the frame
    float pocketCentre = BoardSheet::PocketSpots[1].x;
    float pocketRadius = BoardSheet::PocketRadius + 0.01f;
    float baseLine = BoardSheet::BaseLineAway;
    float baseReach = BoardSheet::SliderRange; // centres of the end circles
    float baseCircle = 0.165f;
};

inline constexpr BoardPlan plan;
