// Functions that all designs of tokens and strikers share. Faces are drawn in a circle of radius 1.
#pragma once

#include "Relief.h"
#include "Shapes.h"

constexpr int tokenSize = 160, strikerSize = 256;

// Return the figures on a token's face, which have a radius of about 0.6.
Path crown();
Path digits(int number);

struct TokenDesign {
    Texture bodyColour; // colour of the token's material
    std::function<Material(float x, float y, float radius)> faceMaterial = {}; // material of the top surface
    std::vector<Layer> ornaments = {};
    float exposure = 1;
};

// Draws a token, seen slightly from the front, so that its side is visible.
QImage renderToken(const TokenDesign& token);

// Returns only the middle of a token's face. The app draws the middle of a numbered token over the image of a
// normal token.
QImage cropToRadius(QImage token, float radius);
