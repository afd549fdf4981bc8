// Draws London: the clock tower on a hazy, golden evening, and a red bus on the bridge.
#include "Cities.h"

using namespace city;

namespace {

// Image y grows downwards, so the river has the larger value. The bridge, the street lamps and the
// water are placed from these two constants, but the bus (bottom at 606) and the palaces (walls
// down to 640) carry their own numbers and must be moved by hand when the road moves.
constexpr float roadY = 612, waterY = 742; // the road on the bridge, and the river below

// The noise is sampled at image positions, not relative to a wall, so adjoining walls share one
// continuous pattern. The smaller factor for y stretches the blotches to 1.6 times their width.
Vec3 limestone(float x, float y) {
    return mix(colour(0xb08850), colour(0xe8c88c), layeredNoise(x * 0.08f, y * 0.05f, 4, 3));
}

/// The clock tower. Its front and its right side are visible.
class ClockTower {
public:
    explicit ClockTower(Scenery& scenery) : scenery(scenery) {}

    // Later steps paint over earlier ones, so the order matters. The storeys overlap slightly to
    // leave no gaps: the shaft starts at 378 while the storey above it ends at 380, and the belfry
    // ends at 262 while the storey of the dials starts at 258. The dials need their storey to be
    // there first.
    void draw() {
        drawStorey({.top = 378, .bottom = 640, .halfWidth = 47});
        drawShaftWindows();
        drawStorey({.top = 258, .bottom = 380, .halfWidth = 57});
        drawFrontDial();
        drawSideDial();
        drawBelfry();
        drawRoof();
        drawPinnacles();
    }

private:
    static constexpr float x = 474; ///< middle of the front
    static constexpr float dialY = 320;
    static constexpr uint32_t dialInk = 0x1c2440;

    // Borrowed, not owned: the scenery must outlive this object. drawLandmark creates the tower as
    // a temporary that lasts for a single draw call.
    Scenery& scenery;

    /// Returns the visible width of the right side. It looks narrower than the front, because of the
    /// perspective.
    static constexpr float sideWidth(float halfWidth) { return 2 * halfWidth * 0.46f; }

    // The top is the smaller y. halfWidth is measured from the middle of the front and leaves out
    // the right side, which drawStorey adds through sideWidth.
    struct Storey {
        float top, bottom, halfWidth;
    };
    /// Draws the walls of a storey, with a ledge at their top.
    void drawStorey(const Storey& storey) {
        const float left = x - storey.halfWidth, right = x + storey.halfWidth, top = storey.top,
                    height = storey.bottom - storey.top;
        // For the shaft, with a half-width of 47, the front ends at 521 and the side adds 2 * 47 *
        // 0.46 = 43.24, so the tower ends at 564.24.
        const float farRight = right + sideWidth(storey.halfWidth);
        // In these normals, x points right and y points up, unlike image y. The sun of this city
        // has a negative x, so facingRight is turned away from it and facingUp partly towards it.
        const Vec3 facingRight{1, 0.1f, 0.05f}, facingUp{0, 0.7f, 0.7f};
        scenery.paintWall(rect(left, top, 2 * storey.halfWidth, height), limestone);
        scenery.paintWall(
            polygon({{right, top}, {farRight, top}, {farRight, storey.bottom}, {right, storey.bottom}}),
            limestone, facingRight);
        // The ledge covers the first 5 pixels of the front and juts out 3 pixels on both sides, so
        // it has to follow the walls. Its shadow takes the next 4 pixels.
        scenery.paintWall(rect(left - 3, top, 2 * storey.halfWidth + 6, 5), limestone, facingUp);
        const Path shadowOfLedge = rect(left, top + 5, 2 * storey.halfWidth, 4);
        scenery.paint(shadowOfLedge, 0x4a2c18, {.opacity = 0.5f});
    }

    void drawShaftWindows() {
        const Vec3 facingLeft{-0.6f, 0, 0.7f}, facingUp{0, 0.6f, 0.7f};
        for (int column = 0; column < 7; ++column) {
            // A recess of 8.5 and a pillar of 3 fill 11.5 of the 12.2 pixels of a column. The last
            // column starts at 505.2 and its pillar ends at 516.7, inside the front edge at 521.
            const float left = x - 42 + column * 12.2f;
            const Path recess = rect(left, 396, 8.5f, 250), pillar = rect(left + 8.5f, 388, 3, 260);
            scenery.paint(recess, 0x5e3c22, {.opacity = 0.42f});
            scenery.paintWall(pillar, limestone, facingLeft);
            for (int row = 0; row < 4; ++row) {
                const Path window = rect(left + 2, 410 + row * 54, 4.5f, 34);
                // Lights rows 1 and 3 in columns 1 and 4, which makes four lit windows among the
                // 28.
                const bool isLit = row % 2 && column % 3 == 1;
                scenery.paint(window, isLit ? 0xffc060 : 0x3a2418, {.opacity = 0.75f});
            }
        }
        // The ledges share the 54-pixel spacing of the window rows and lie in the gaps between
        // them: row 0 ends at 444, the first ledge is at 450 and row 1 starts at 464. Change both
        // spacings together. The ledges come after the columns because they cross the pillars.
        for (float ledgeY : {450.f, 504.f, 558.f})
            scenery.paintWall(rect(x - 47, ledgeY, 94, 4), limestone, facingUp);
        for (int i = 0; i < 4; ++i) // grooves in the right side
            scenery.paint(rect(x + 51 + i * 10, 392, 5, 250), 0x20120c, {.opacity = 0.35f});
    }

    void drawFrontDial() {
        // Draws the square frame, the golden rim and the lit glass.
        scenery.paint(rect(x - 52, dialY - 52, 104, 104), 0x6a4420, {.opacity = 0.55f});
        scenery.paint(stroked(rect(x - 50, dialY - 50, 100, 100), 2.5f), 0xffcc68);
        // The discs are painted from large to small, and what the next one leaves uncovered
        // becomes a ring: 3 pixels of gold between radius 49 and 46, then 3 pixels of ink down to
        // the glass at 43.
        scenery.paintWall(circle(x, dialY, 49), 0xd9a040);
        scenery.paint(circle(x, dialY, 46), dialInk);
        constexpr float glassRadius = 43;
        scenery.paint(circle(x, dialY, glassRadius), [](float px, float py) {
            // Runs from 0 in the middle to 1 at the edge of the glass, which makes the dial
            // whitest at its centre. The parameters are called px and py because x is the middle
            // of the tower here.
            const float radius = std::hypot(px - x, py - dialY) / glassRadius;
            return mix(colour(0xfff8dc), colour(0xffe0a0), radius) * 1.15f;
        });
        for (int minute = 0; minute < 60; ++minute) {
            const bool isHour = minute % 5 == 0;
            // A minute is 6 degrees. Minute 0 lies at three o'clock rather than twelve, which
            // makes no difference because the ring of marks looks the same after a quarter turn.
            const float angle = minute * float(M_PI) / 30, cosine = std::cos(angle), sine = std::sin(angle);
            const float innerRadius = isHour ? 31 : 39, outerRadius = 41;
            scenery.paint(line({x + cosine * innerRadius, dialY + sine * innerRadius},
                               {x + cosine * outerRadius, dialY + sine * outerRadius}, isHour ? 3 : 0.9f),
                          dialInk);
        }
        scenery.paint(ring(x, dialY, 29, 1), dialInk);
        scenery.paint(ring(x, dialY, 13, 0.9f), dialInk, {.opacity = 0.6f});

        // Draws the hands, which show 10:08.
        const Path hourHand = petal(-9, 25, 4.2f, 0.25f), minuteHand = petal(-9, 39, 2.8f, 0.25f);
        constexpr uint32_t handColour = 0x101830;
        // Clock angles count clockwise from twelve, but the hand is built along the x axis, which
        // points to three, hence the 90 degrees taken off. At 10:08 the hour hand stands at 10 *
        // 30 + 8 * 0.5 = 304 degrees and the minute hand at 8 * 6 = 48.
        scenery.paint(moved(hourHand, x, dialY, {.degrees = 304 - 90}), handColour);
        scenery.paint(moved(minuteHand, x, dialY, {.degrees = 48 - 90}), handColour);
        scenery.paint(circle(x, dialY, 3), handColour);
    }

    /// Draws the clock on the right side of the tower. It looks narrow, because it is seen at an angle.
    void drawSideDial() {
        // The side of this storey starts at x + 57 and is 52.44 wide, which puts the middle of the
        // dial at 557.22. The 57 must match the half-width of the storey that draw() gives to the
        // dials.
        constexpr float middleX = x + 57 + sideWidth(57) / 2;
        // sideWidth(r) / 2 is r * 0.46, so a radius of 47 shrinks to 21.62 across while the height
        // stays almost that of the front dial.
        scenery.paint(ellipse(middleX, dialY, sideWidth(47) / 2, 48), 0x6a4420);
        scenery.paint(ellipse(middleX, dialY, sideWidth(42) / 2, 43), 0xe8b878);
        scenery.paint(line({middleX, dialY}, {middleX + 4, dialY - 32}, 2), 0x2a2030);
        scenery.paint(line({middleX, dialY}, {middleX - 8, dialY + 12}, 2.6f), 0x2a2030);
    }

    /// Draws the storey of the bells, with a row of lit arches.
    void drawBelfry() {
        drawStorey({.top = 226, .bottom = 262, .halfWidth = 54});
        for (int i = 0; i < 7; ++i) {
            // The arches are 10 wide with gaps of 4. They run from 427 to 521, which is centred on
            // the front.
            const float left = x - 47 + i * 14.0f;
            Path arch({left, 258});
            arch.lineTo(left, 242);
            arch.quadTo(left + 1, 236, left + 5, 232);
            arch.quadTo(left + 9, 236, left + 10, 242);
            arch.lineTo(left + 10, 258);
            scenery.paint(arch, colour(0xffc868) * 1.15f);
        }
    }

    // Describes the front face as a trapezium. drawSlates derives the side face from the same
    // half-widths, so both faces taper together.
    struct RoofPart {
        float top, bottom;
        float topHalfWidth, bottomHalfWidth;
    };
    /// Draws slates on the two visible sides of the roof, with golden edges.
    void drawSlates(const RoofPart& roof) {
        auto slate = [](float px, float py) {
            // Darkens one pixel row in five to draw the joints between the slates. This relies on
            // y being positive: std::fmod keeps the sign of its first argument, so negative rows
            // would all count as joints.
            const float joint = std::fmod(py, 5.0f) < 1 ? 0.75f : 1;
            return mix(colour(0x3c4450), colour(0x6a6c70), noise(px * 0.3f, py * 0.2f, 2)) * joint;
        };
        const float topHalfWidth = roof.topHalfWidth, bottomHalfWidth = roof.bottomHalfWidth;
        const QPointF topLeft(x - topHalfWidth, roof.top), bottomLeft(x - bottomHalfWidth, roof.bottom),
            topCorner(x + topHalfWidth, roof.top), bottomCorner(x + bottomHalfWidth, roof.bottom),
            topRight(x + topHalfWidth + sideWidth(topHalfWidth), roof.top),
            bottomRight(x + bottomHalfWidth + sideWidth(bottomHalfWidth), roof.bottom);
        const Path front = polygon({topLeft, topCorner, bottomCorner, bottomLeft}),
                   side = polygon({topCorner, topRight, bottomRight, bottomCorner});
        // Both normals have an upward part because the faces slope back, unlike the upright walls
        // of the storeys.
        const Vec3 facingForward{-0.1f, 0.4f, 0.9f}, facingRight{1, 0.3f, 0};
        scenery.paintWall(front, slate, facingForward);
        scenery.paintWall(side, slate, facingRight);
        // The edges come last because they lie half on the faces. The middle one is the corner
        // shared by the front and the side.
        for (const Path& edge :
             {line(topLeft, bottomLeft, 2), line(topCorner, bottomCorner, 2), line(topRight, bottomRight, 2)})
            scenery.paint(edge, 0xe0a848);
    }

    void drawRoof() {
        drawSlates({.top = 168, .bottom = 226, .topHalfWidth = 27, .bottomHalfWidth = 56});
        for (float middleX : {x - 26, x, x + 26}) { // dormer windows
            const Path dormer = polygon({{middleX - 7, 212},
                                         {middleX, 196},
                                         {middleX + 7, 212},
                                         {middleX + 7, 222},
                                         {middleX - 7, 222}});
            scenery.paintWall(dormer, 0xd0a050);
            scenery.paint(rect(middleX - 3, 210, 6, 11), 0x2a2018);
        }
        // Draws the lit gallery between the two parts of the roof.
        scenery.paintWall(rect(x - 29, 146, 58, 24), limestone);
        const Vec3 facingRight{1, 0, 0};
        scenery.paintWall(rect(x + 29, 146, sideWidth(29), 24), limestone, facingRight);
        for (int i = 0; i < 6; ++i)
            scenery.paint(rect(x - 25 + i * 8.8f, 150, 5.4f, 18), colour(0xffdc90) * 1.3f);
        // The spire stands on top of the gallery at 146, with a base one pixel wider on each side
        // of the front. It tapers to 3 pixels rather than to a point, which leaves a base for the
        // cross.
        drawSlates({.top = 80, .bottom = 146, .topHalfWidth = 1.5f, .bottomHalfWidth = 30});

        // Draws the golden cross on the tip.
        constexpr uint32_t gold = 0xf0b850;
        // The cross is centred on x + 1 because the tip, with its narrow side face, reaches from
        // 472.5 to about 476.9. The post runs down to 84, 4 pixels into the spire, so no gap shows
        // between them.
        scenery.paint(line({x + 1, 48}, {x + 1, 84}, 2.2f), gold);
        scenery.paint(
            joined({circle(x + 1, 67, 4.5f), circle(x + 1, 57, 3), line({x - 6, 52}, {x + 8, 52}, 2)}), gold);
    }

    /// Draws the pinnacles at the three visible corners of the roof.
    void drawPinnacles() {
        // The corners follow the widest storey, with a half-width of 57: 417, 531 and 583.44. The
        // pinnacles overlap the roof and the belfry, so they are painted after both.
        for (float middleX : {x - 57, x + 57, x + (57 + sideWidth(57))}) {
            scenery.paintWall(rect(middleX - 4, 206, 8, 54), limestone);
            scenery.paintWall(polygon({{middleX - 5, 206}, {middleX, 178}, {middleX + 5, 206}}), 0xc89848);
        }
    }
};

void drawLandmark(Scenery& scenery) { ClockTower(scenery).draw(); }

// The walls end at a fixed y of 640, so roofY must be smaller than that.
struct PalaceFront {
    float left, right, roofY;
    float haze; ///< strength of the haze in front of the palace, from 0 to 1
};
/// Draws a long palace front with buttresses and pinnacles.
void drawPalace(Scenery& scenery, const PalaceFront& palace) {
    const auto [left, right, roofY, haze] = palace;
    const Vec3 hazeColour = colour(0xf0bc78);
    // Builds a colour function for a given brightness. The inner function has to copy what it
    // uses, because it is called after the brightness parameter is gone.
    auto stone = [=](float brightness) {
        return [=](float x, float y) { // the haze is denser near the ground
            // With a haze of 0.34 the share of haze grows from 0.34 at the roof to 0.69 at y =
            // 620. The clamp is needed because a haze near 1 plus 0.35 would pass 1.
            return mix(limestone(x, y) * brightness, hazeColour,
                       clamp01(haze + 0.35f * smoothstep(roofY, 620, y)));
        };
    };
    scenery.paint(rect(left, roofY, right - left, 640 - roofY), stone(0.50f));
    for (float ledgeY : {roofY + 2, roofY + 34, roofY + 66})
        scenery.paint(rect(left, ledgeY, right - left, 2), stone(0.9f));
    for (float x = left; x < right; x += 17) {
        // Rows start while y is below 610. A roof at 508 gives three rows, at 515, 547 and 579; a
        // roof at 486 gives four. The ledges above use the same spacing of 32 and lie 5 pixels
        // above the first three rows.
        for (float y = roofY + 7; y < 610; y += 32) {
            Path window({x + 6, y + 22});
            window.lineTo(x + 6, y + 6);
            window.quadTo(x + 7, y + 1, x + 10.5f, y);
            window.quadTo(x + 14, y + 1, x + 15, y + 6);
            window.lineTo(x + 15, y + 22);
            window.closeSubpath();
            const bool isLit = randomAt(int(x), int(y), 4) > 0.72f;
            // Unlit glass fades into the haze like the stone, while lit glass keeps its full
            // colour and stands out even in the hazier palace.
            const Vec3 glass = isLit ? colour(0xffd488) : mix(colour(0x3a2820), hazeColour, haze);
            scenery.paint(window, glass, {.opacity = 0.85f});
            const Path windowBar = rect(x + 10, y, 1, 22);
            scenery.paint(windowBar, stone(0.6f));
        }
        // The buttress takes the first 4.5 pixels of a bay and the window starts at 6, so neither
        // covers the other. The pinnacle rises another 20 pixels from its top.
        const Path buttress = rect(x, roofY - 12, 4.5f, 660 - roofY),
                   pinnacle = polygon({{x - 1, roofY - 12}, {x + 2.2f, roofY - 32}, {x + 5.5f, roofY - 12}});
        scenery.paint(buttress, stone(0.92f));
        scenery.paint(pinnacle, stone(0.75f));
    }
}

/// Draws the square tower at the far end of the palace.
void drawFarTower(Scenery& scenery) {
    constexpr float x = 74, roofY = 372, haze = 0.50f; // `x` is the middle of the tower
    auto stone = [](float brightness) {
        return
            [=](float px, float py) { return mix(limestone(px, py) * brightness, colour(0xf4c880), haze); };
    };
    scenery.paint(rect(x - 27, roofY, 54, 260), stone(0.62f));
    // This wall is drawn without a surface direction, so its side away from the sun is darkened by
    // hand, from a brightness of 0.62 to 0.45.
    const Path shadedPart = rect(x + 8, roofY, 19, 260);
    scenery.paint(shadedPart, stone(0.45f));
    for (float windowY : {392.f, 440.f, 488.f})
        for (float windowX : {x - 19, x - 6, x + 7})
            scenery.paint(roundedRect(windowX, windowY, 9, 34, 4), stone(0.28f));
    for (float cornerX : {x - 27, x + 27}) {
        scenery.paint(rect(cornerX - 4.5f, 350, 9, 282), stone(0.74f));
        scenery.paint(polygon({{cornerX - 5, 350}, {cornerX, 328}, {cornerX + 5, 350}}), stone(0.6f));
    }
    const Path flagpole = rect(x - 0.8f, 322, 1.6f, 52);
    scenery.paint(flagpole, stone(0.4f));
}

/// The red double-decker bus, seen from the side. Its front is on the right.
class Bus {
public:
    explicit Bus(Scenery& scenery) : scenery(scenery) {}

    // The front goes first because the side overlaps it by 4 pixels and hides the seam. The wheels
    // follow the side and the sign: the front wheel reaches left to 235, while the sign extends to
    // 250.
    void draw() {
        const Path ground = rect(left, bottom - 6, right - left + 34, 20);
        scenery.paintShadow(ground, {.opacity = 0.75f, .blur = 7});
        drawFront();
        drawSide();
        drawWindows({.top = top + 22, .height = 36, .left = left + 9, .right = right - 7, .count = 6});
        drawWindows({.top = top + 86, .height = 33, .left = left + 54, .right = right - 7, .count = 5});
        drawRearPlatform();

        const Path sign = roundedRect(left + 112, bottom - 31, 104, 15, 2);
        scenery.paint(sign, 0xe8c47c);
        scenery.paint(stroked(sign, 1), 0x5a0a0e);

        for (float x : {left + 68, right - 42}) { // wheels
            // The larger dark circle, set 2 pixels higher, shows round the tyre as the wheel arch.
            // The tyre reaches down to 623.5, below the road at 612, and the parapet painted later
            // by drawBridge covers that part.
            scenery.paint(circle(x, bottom - 3, 23), 0x26060a);
            scenery.paint(circle(x, bottom - 1, 18.5f), 0x100e12);
            constexpr float bevelWidth = 6;
            scenery.paintBeveled(circle(x, bottom - 1, 10), 0xc01820, bevelWidth);
            scenery.paint(circle(x, bottom - 1, 4), 0xf0d0a0);
        }
        constexpr float headlampX = right + 27, headlampY = bottom - 26;
        // The lamp is a small, strong core under a wide, faint halo. Components above 1 make the
        // core brighter than a plain colour can be.
        scenery.paintGlow(circle(headlampX, headlampY, 5), Vec3{2.6f, 2.2f, 1.5f}, {.blur = 2});
        scenery.paintGlow(circle(headlampX, headlampY, 14), Vec3{0.8f, 0.55f, 0.28f}, {.blur = 14});
    }

private:
    // The front of the bus is not included: it extends up to 35 pixels beyond the right edge.
    static constexpr float left = 34, right = 300, top = 450, bottom = 606; ///< edges of the side
    static constexpr uint32_t red = 0xd8101a;

    Scenery& scenery;

    void drawFront() {
        Path front({right - 4, top + 5});
        front.cubicTo(right + 18, top + 7, right + 30, top + 14, right + 33, top + 34);
        front.lineTo(right + 35, bottom - 5);
        front.lineTo(right - 4, bottom);
        front.closeSubpath();
        const Vec3 facingRight{0.35f, 0.3f, 0.6f};
        scenery.paintWall(front, red, facingRight);
        // Draws a pane between two distances from the roof.
        auto drawPane = [&](float from, float to, uint32_t rgb) {
            // The upper edge falls by 4 pixels and the lower edge rises by 1 towards the far side,
            // so the pane narrows with distance.
            const Path pane = polygon({{right + 4, top + from},
                                       {right + 28, top + from + 4},
                                       {right + 29, top + to},
                                       {right + 4, top + to + 1}});
            scenery.paint(pane, rgb, {.opacity = 0.9f});
        };
        constexpr uint32_t upperWindow = 0xffd8a0, lowerWindow = 0xc8a078, destinationSign = 0x14100c;
        // The distances continue the windows on the side: 22 to 58 matches the upper row, which
        // starts at top + 22 and is 36 high. Move them together.
        drawPane(22, 58, upperWindow);
        drawPane(86, 118, lowerWindow);
        drawPane(66, 79, destinationSign);
        for (float y = top + 126; y < bottom - 14; y += 4) // the radiator grille
            scenery.paint(line({right + 9, y}, {right + 20, y}, 1.5f), 0xe8c8a0, {.opacity = 0.7f});
    }

    void drawSide() {
        // The red darkens only below top + 70, just above the stripe, and goes at most 0.55 of the
        // way to the darker red. The noise changes five times faster in y than in x, which gives
        // faint horizontal streaks.
        auto paintwork = [](float x, float y) {
            return mix(colour(red), colour(0x9c0a14), 0.55f * smoothstep(top + 70, bottom, y)) *
                   mix(0.94f, 1.05f, noise(x * 0.02f, y * 0.1f, 2));
        };
        constexpr float bevelWidth = 13;
        scenery.paintBeveled(roundedRect(left, top, right - left, bottom - top, 17), paintwork, bevelWidth);
        const Path stripe = rect(left + 5, top + 72, right - left - 10, 4.5f),
                   highlight = roundedRect(left + 16, top + 3, right - left - 34, 3, 1.5f);
        scenery.paint(stripe, 0xf8e8c0);
        scenery.paint(highlight, 0xffc8a0, {.opacity = 0.8f, .blur = 0.6f});
    }

    /// Draws the open platform at the rear, with a pole to hold on to.
    void drawRearPlatform() {
        const Path doorway = roundedRect(left + 8, top + 84, 40, bottom - top - 94, 4);
        // The doorway is bright near the ceiling and dark towards the step, as if lit from inside
        // the bus.
        scenery.paint(doorway, [](float, float y) {
            return mix(colour(0xd89850), colour(0x38120e), smoothstep(top + 90, bottom - 20, y));
        });
        const Path pole = rect(left + 28, top + 84, 2.6f, bottom - top - 96);
        scenery.paint(pole, 0xf8e4b8);
    }

    struct WindowRow {
        float top, height, left, right;
        int count;
    };
    void drawWindows(const WindowRow& row) {
        constexpr uint32_t frameColour = 0x5e060e;
        // The count must be above zero. The upper row gives (293 - 43) / 6 = 41.67 and the lower
        // (293 - 88) / 5 = 41, so the windows of the two decks nearly line up. The lower row
        // starts further right to leave room for the rear platform.
        const float step = (row.right - row.left) / row.count;
        const float y = row.top, height = row.height;
        for (int i = 0; i < row.count; ++i) {
            const float x = row.left + i * step;
            const Path pane = roundedRect(x + 2.6f, y, step - 5.2f, height, 5);
            // The frame is stroked before the pane is filled. The pane then hides the inner half
            // of the 3-pixel line and leaves 1.5 pixels visible outside it.
            scenery.paint(stroked(pane, 3), frameColour);
            scenery.paint(pane, [=](float px, float py) {
                // The light is 1 at the top of the window, about 0.37 after 17 pixels and almost 0
                // at the bottom of the upper row, as from lamps on the ceiling.
                const float lamplight = std::exp(-std::pow((py - y) / 17, 2.0f));
                // Diagonal reflections cross the windows at equal distances.
                const float reflection = smoothstep(4, 0, std::abs(std::fmod(px + py * 0.7f, 92.0f) - 24));
                // The reflection is strongest where the diagonal coordinate is 24 past a multiple
                // of 92 and fades out within 4 on both sides. It uses image coordinates, so a
                // streak continues from window to window instead of restarting in each.
                return mix(colour(0x7a4826), colour(0xffe0a0), 0.3f + 0.7f * lamplight) +
                       Vec3{1, 0.9f, 0.7f} * (0.3f * reflection);
            });
            // The row's y is part of the key, so the two decks can differ in which seats are
            // taken.
            const bool hasPassenger = randomAt(i, int(y), 3) >= 0.35f;
            if (!hasPassenger) continue;
            // Keeps the passenger near the middle of the window. With a step of 41 the shoulders
            // stay between about 6.6 and 34.4, inside the pane from 2.6 to 38.4.
            const float passengerX = x + step * mix(0.38f, 0.62f, randomAt(i, 2));
            const Path head = circle(passengerX, y + height - 14, 5.6f),
                       shoulders = roundedRect(passengerX - 9, y + height - 8, 18, 16, 6);
            // The shoulders reach 8 pixels below the pane. Cutting the figure to the pane keeps
            // them off the paintwork.
            scenery.paint(head.united(shoulders).intersected(pane), 0x38201c, {.opacity = 0.88f});
            scenery.paint(rect(x + 2.6f, y + 10, step - 5.2f, 1), frameColour, {.opacity = 0.5f});
        }
    }
};

/// Draws a street lamp with three lanterns on the bridge.
void drawStreetLamp(Scenery& scenery, float x) {
    constexpr uint32_t iron = 0x28302a;
    // The foot ends 2 pixels below the top of the parapet, so a lamp must be drawn after the
    // bridge's upper edge. The post reaches 2 pixels into the foot.
    const Path foot = rect(x - 3.5f, roadY - 20, 7, 22), post = rect(x - 1.6f, roadY - 88, 3.2f, 70),
               crossbar = rect(x - 15, roadY - 76, 30, 2.4f);
    scenery.paintRound(foot, 0x4c5c48);
    scenery.paint(post, iron);
    scenery.paint(crossbar, iron);
    for (float offset : {-14.f, 0.f, 14.f}) {
        // The middle lantern hangs 12 pixels higher than the outer two. The comparison with 0 is
        // exact because the offsets are literals.
        const float lanternX = x + offset, lanternY = offset == 0 ? roadY - 98 : roadY - 86;
        const Path roof = polygon({{lanternX - 6, lanternY - 7},
                                   {lanternX, lanternY - 13},
                                   {lanternX + 6, lanternY - 7}}),
                   glass = polygon({{lanternX - 5, lanternY - 7},
                                    {lanternX + 5, lanternY - 7},
                                    {lanternX + 3.4f, lanternY + 6},
                                    {lanternX - 3.4f, lanternY + 6}});
        scenery.paint(roof, iron);
        scenery.paintGlow(glass, Vec3{1.9f, 1.45f, 0.8f}, {.blur = 0.8f});
        scenery.paintGlow(circle(lanternX, lanternY, 10), Vec3{0.34f, 0.21f, 0.08f}, {.blur = 10});
    }
}

void drawBridge(Scenery& scenery) {
    auto greenIron = [](float x, float y) {
        return mix(colour(0x50664e), colour(0x6c7c58), layeredNoise(x * 0.02f, y * 0.05f, 3, 3));
    };
    // The arches are 285 apart and 126 wide to either side. The pillar at x + 133 is 19 wide, so
    // its middle, x + 142.5, lies halfway to the next arch. A new spacing needs a new pillar
    // offset.
    const float archMiddles[] = {-70, 215, 500, 785};
    // The wall extends past both sides of the image, which keeps its ends out of view, and 10
    // pixels below the water line, where the water painted later covers it.
    Path wall = rect(-10, roadY + 24, imageWidth + 20, waterY - roadY - 14);
    // Cuts real openings, so whatever was painted before the bridge shows through the arches.
    for (float x : archMiddles) wall = wall.subtracted(ellipse(x, waterY + 4, 126, 84));
    scenery.paintWall(wall, [&](float x, float y) {
        return greenIron(x, y) * mix(1.0f, 0.45f, smoothstep(roadY + 20, waterY, y));
    });
    for (float x : archMiddles) {
        // Draws two bright lines round the arch, and the pillar on its right.
        for (auto [distance, width] : {std::pair{0.f, 4.5f}, {11.f, 1.6f}}) {
            // The bounds keep the centre of the opening, (x, waterY + 4), whatever the distance.
            // At distance 0 the radius is 128 against 126 for the opening, so the 4.5-pixel line
            // covers the cut edge.
            const QRectF bounds(x - 128 - distance, waterY - 82 - distance, 256 + 2 * distance,
                                172 + 2 * distance);
            Path arch;
            // Moves to the right end of the arc first. Without this, arcTo would add a straight
            // line from the path's origin. The sweep of 180 degrees then goes over the top to the
            // left end.
            arch.arcMoveTo(bounds, 0);
            arch.arcTo(bounds, 0, 180);
            scenery.paint(stroked(arch, width), colour(0xc8a868) * 0.8f, {.opacity = 0.85f});
        }
        const Path pillar = rect(x + 133, roadY + 20, 19, waterY - roadY + 4);
        scenery.paintWall(pillar, [&](float px, float py) {
            return limestone(px, py) * mix(0.75f, 0.35f, smoothstep(roadY, waterY, py));
        });
    }

    // Draws the parapet, with a row of round holes between two bright edges.
    const Path parapet = rect(-10, roadY, imageWidth + 20, 27);
    const Vec3 facingForward{-0.1f, 0.1f, 1};
    scenery.paintWall(parapet, greenIron, facingForward);
    for (int i = 0; i < 56; ++i) {
        const float x = i * 13.2f, y = roadY + 14;
        scenery.paint(circle(x, y, 4.6f), 0x241c18, {.opacity = 0.8f});
        const Path litEdge = arc(x, y, 4.8f, {.startAngle = 200, .sweepAngle = 130}, 1.1f);
        scenery.paint(litEdge, 0xd8b880, {.opacity = 0.6f});
    }
    const Path upperEdge = rect(-10, roadY - 3, imageWidth + 20, 4.5f),
               lowerEdge = rect(-10, roadY + 25, imageWidth + 20, 3);
    scenery.paint(upperEdge, 0xffdc9c);
    scenery.paint(lowerEdge, 0xd0a870);
    for (float x : {14.f, 366.f, 646.f}) drawStreetLamp(scenery, x);
}

// The glow of the sky and the disc of the sun both use this position. The sunDirection in the
// design is a separate value, so a sun moved to the other side of the tower needs a new direction
// too.
constexpr float sunX = 214, sunY = 330;

/// Returns the colour of the hazy evening sky. Clouds are bright on the side that faces the sun.
Vec3 skyColour(float x, float y) {
    Vec3 sky = gradientColour({{0, 0x4c626c}, {170, 0x98927c}, {360, 0xe8b468}, {560, 0xffdc94}}, y);
    // Dividing by 290 and 250 makes the glow slightly wider than high. It adds 0.75 of the warm
    // colour at the sun and about 0.10 where this distance is 1.
    const float sunDistance = std::hypot((x - sunX) / 290, (y - sunY) / 250);
    sky = sky + colour(0xffb850) * (0.75f * std::exp(-sunDistance * sunDistance * 2));

    constexpr float cloudSize = 210, cloudCover = 0.66f;
    // Compares the cloud here with the cloud a little to the lower left. Where it thins out in
    // that direction, the edge faces the sun and is lit. Both samples need the same size, cover
    // and last argument, or they would come from different clouds.
    const float density = cloudDensity(x, y, cloudSize, cloudCover, 17),
                densityTowardsSun = cloudDensity(x - 14, y + 16, cloudSize, cloudCover, 17);
    // Negative differences are cut to 0, so the far side of a cloud gets no extra light but is not
    // darkened either.
    const float sunlight = std::max(0.0f, (density - densityTowardsSun) * 1.3f);
    const Vec3 cloud =
        mix(colour(0x5c6068), colour(0xe0a470), smoothstep(30, 480, y)) + Vec3{1, 0.72f, 0.4f} * sunlight;
    // Even at a density of 1, the sky keeps a share of 0.28.
    return mix(sky, cloud, 0.72f * density);
}

/// Draws distant birds, each as two arcs.
void drawBirds(Scenery& scenery) {
    const Path wings = arc(-5, 3, 6, {.startAngle = 20, .sweepAngle = 130}, 0.1f)
                           .united(arc(6, 3, 6, {.startAngle = 30, .sweepAngle = 130}, 0.1f));
    struct Bird {
        float x, y, size;
    };
    // The wings are scaled before they are stroked, so small birds keep the same line width of
    // 1.2. The first element names its type, which lets the others be plain braces.
    for (auto [x, y, size] : {Bird{306, 232, 1}, {330, 218, 0.8f}, {290, 212, 0.7f}, {118, 176, 0.7f}})
        scenery.paint(stroked(moved(wings, x, y, {.scale = size}), 1.2f), 0x4a3828, {.opacity = 0.8f});
}

// Paints from far to near. The palace ends at 440, beyond the left edge of the clock tower's shaft
// at 427, so no sky shows between them.
void drawBackground(Scenery& scenery) {
    scenery.fill(skyColour);
    scenery.paint(circle(sunX, sunY, 34), Vec3{2.0f, 1.6f, 1.0f}, {.opacity = 0.85f, .blur = 2.5f});
    scenery.paintGlow(circle(sunX, sunY, 50), Vec3{0.5f, 0.3f, 0.12f}, {.blur = 46});
    drawBirds(scenery);
    drawFarTower(scenery);
    drawPalace(scenery, {.left = 98, .right = 440, .roofY = 508, .haze = 0.34f});
}

// The order matters here: the haze veils the palace but not the bus, the bridge hides the lower
// part of the wheels, and the air has to be in place before the bridge, whose arches reveal it.
void drawForeground(Scenery& scenery) {
    drawPalace(scenery, {.left = 583, .right = 740, .roofY = 486, .haze = 0.10f});
    const Path haze = rect(0, 560, imageWidth, 60);
    scenery.paint(haze, 0xffcc88, {.opacity = 0.45f, .blur = 20});
    Bus(scenery).draw();
    const Path airBelowBridge = rect(0, roadY + 20, imageWidth, waterY - roadY);
    scenery.paint(airBelowBridge, [](float, float y) {
        return mix(colour(0xe0a868), colour(0x7c5c44), smoothstep(640, waterY, y));
    });
    drawBridge(scenery);

    auto waterColour = [](float, float y) {
        return mix(colour(0x9a7c5c), colour(0x141c2c), smoothstep(740, 930, y));
    };
    auto reflection = [](float, float y) { return mix(0.86f, 0.45f, smoothstep(740, 940, y)); };
    constexpr float waveHeight = 1.3f;
    // The water comes after the bridge because it covers the ends of the wall and the pillars,
    // which reach below waterY.
    scenery.paintWater(rect(0, waterY, imageWidth, 300), waterY, waterColour, reflection, waveHeight);
    // Darkens the lowest part of the image, where the app shows the prize.
    scenery.paint(rect(0, 640, imageWidth, 400), 0x0e0e18,
                  {.opacity = [](float, float y) { return 0.62f * smoothstep(640, 860, y); }});
}

} // namespace

// The middle 500 is that of the whole tower, not of its front at 474: the widest storey spans 417
// to 583.44 with its side. The top of 46 leaves a little room above the cross. Designated
// initialisers must keep the order in which the members are declared.
const city::CityDesign city::london{.light = {.sunDirection = {-0.80f, 0.35f, 0.45f},
                                              .sunlight = Vec3{1.35f, 0.95f, 0.52f} * 0.88f,
                                              .skylight = colour(0xa8a098) * 0.46f,
                                              .groundLight = colour(0x8a6040) * 0.42f},
                                    .drawBackground = drawBackground,
                                    .drawLandmark = drawLandmark,
                                    .drawForeground = drawForeground,
                                    .landmarkX = 500,
                                    .landmarkTop = 46,
                                    .landmarkBottom = 440,
                                    .cloth = {.shaded = 0x1e0606, .lit = 0x8c1c16, .embroidery = 0xd2984e}};
