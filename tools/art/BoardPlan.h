// The board's measures in board units, as the match plays them. Change them here and make the pictures again.
#pragma once

struct BoardPlan {
    float rail = 2.71f;         // inner face of the rails
    float frame = 3.20f;        // outer edge of the frame, and of frame.png
    float field = 2.80f;        // edge of field.jpg, hidden under the frame
    float pocketCentre = 2.5f;  // both x and z
    float pocketRadius = 0.27f;
    float baseLine = 1.75f;     // from the centre
    float baseReach = 1.35f;    // centres of the end circles
    float baseCircle = 0.165f;
    float token = 0.17f;
    float striker = 0.21f;
};

inline constexpr BoardPlan plan;
