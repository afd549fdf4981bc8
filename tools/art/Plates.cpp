// Draws frames, buttons and small parts of the controls. `NinePatch.qml` stretches some of these images, but
// not their corners.
#include "Art.h"
#include "Relief.h"
#include "Shapes.h"
#include "Wood.h"

namespace {

constexpr float designPixel = 2; // a pixel of the app's design, in pixels of the image

Material metal(uint32_t rgb) { return {.colour = colour(rgb), .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f}; }

QRgb toRgba(Vec3 light, int alpha) {
    return qRgba(int(linearToSrgb(light.x) * 255), int(linearToSrgb(light.y) * 255),
                 int(linearToSrgb(light.z) * 255), alpha);
}

// --- Plates of enamel in a thin metal frame, in the style of the strikers

struct PlateColours {
    uint32_t top, bottom; // of the enamel
    uint32_t rim;
};

// Lengths are in pixels of the image.
struct PlateShape {
    QRectF bounds;
    float cornerRadius, rimWidth;

    Path outline(float inset = 0) const {
        const QRectF r = bounds.adjusted(inset, inset, -inset, -inset);
        return roundedRect(r.x(), r.y(), r.width(), r.height(), std::max(1.0f, cornerRadius - inset));
    }
};

// `sheen` is the strength of the light along the upper and the lower edge of the enamel.
void addPlate(Relief& relief, const PlateShape& shape, const PlateColours& colours, float sheen) {
    const float rim = shape.rimWidth;
    relief.addLayer(shape.outline(), {.bevel = rim * 0.9f, .bevelHeight = rim * 0.8f}, metal(colours.rim));

    const float top = shape.bounds.top() + rim, height = shape.bounds.height() - 2 * rim;
    const FloatImage enamel = relief.mask(shape.outline(rim)), edgeDistances = distanceToEdge(enamel);
    auto distanceToRim = [&, samples = relief.samplesPerPixel()](float x, float y) { // in pixels
        return edgeDistances.at(int(x * samples), int(y * samples)) / samples;
    };
    relief.addLayer(enamel, {.thickness = -rim * 0.4f}, [&](float x, float y) {
        const float position = clamp01((y - top) / height); // 0 at the top, 1 at the bottom
        const float edgeDistance = distanceToRim(x, y);

        const Vec3 topColour = colour(colours.top), bottomColour = colour(colours.bottom);
        const float shadowOfRim = mix(0.45f, 1.0f, smoothstep(0, rim * 0.9f, edgeDistance));
        const Vec3 enamelColour = mix(topColour, bottomColour, smoothstep(0, 1, position)) * shadowOfRim;

        const float lineAlongEdge = smoothstep(rim * 0.8f, rim * 1.2f, edgeDistance) *
                                    smoothstep(rim * 2.4f, rim * 1.3f, edgeDistance);
        const float upperLight = lineAlongEdge * smoothstep(0.35f, 0.0f, position);
        const float lowerLight = smoothstep(0.45f, 1.05f, position);
        return Material{.colour = enamelColour + Vec3{1, 1, 1} * (0.22f * sheen * upperLight) +
                                  topColour * (0.22f * sheen * lowerLight),
                        .gloss = 0.8f};
    });
}

QImage makeButton(const PlateColours& colours, const QSize& size, const PlateShape& shape,
                  const DropShadow& shadow) {
    Relief relief(size.width(), size.height(), 2);
    addPlate(relief, shape, colours, 0.5f);
    const QImage button =
        relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 0.9f, .dithering = false});
    return withShadow(button, relief.mask(shape.outline()).resized(size.width(), size.height()), shadow);
}

// Draws a button and its shadow. The image is 150 design pixels high, and the button itself 128. `width` is
// the width of the image in design pixels.
QImage makeWideButton(const PlateColours& colours, int width = 240) {
    const QSize size(width * designPixel, 150 * designPixel);
    const QRectF bounds(8 * designPixel, 8 * designPixel, size.width() - 16 * designPixel,
                        size.height() - 22 * designPixel);
    return makeButton(colours, size,
                      {.bounds = bounds, .cornerRadius = 40 * designPixel, .rimWidth = 4 * designPixel},
                      {.down = 6 * designPixel, .blur = 5 * designPixel, .opacity = 0.55f});
}

QImage makeRoundButton(const PlateColours& colours) {
    const int size = 150 * designPixel;
    const float diameter = size - 18 * designPixel;
    return makeButton(colours, {size, size},
                      {.bounds = {9 * designPixel, 7 * designPixel, diameter, diameter},
                       .cornerRadius = diameter / 2,
                       .rimWidth = 4.5f * designPixel},
                      {.down = 5 * designPixel, .blur = 4 * designPixel, .opacity = 0.55f});
}

// A frame with a soft shadow round it. Lengths are in design pixels.
struct Panel {
    float cornerRadius = 30, rimWidth;
    float margin = 20; // width of the shadow on each side
    float shadowOpacity = 0.45f;
    PlateColours colours;
};

QImage makePanel(const Panel& panel) {
    const float stretchedWidth = 64; // the app stretches the middle of the image
    const int size = int((2 * (panel.margin + panel.cornerRadius + 16) + stretchedWidth) * designPixel);
    const float margin = panel.margin * designPixel, width = size - 2 * panel.margin * designPixel;
    const PlateShape shape{.bounds = {margin, margin, width, width},
                           .cornerRadius = panel.cornerRadius * designPixel,
                           .rimWidth = panel.rimWidth * designPixel};
    Relief relief(size, size, 2);
    addPlate(relief, shape, panel.colours, 0);
    const QImage plate =
        relief.render({.shadow = 0, .ambientOcclusion = 0.25f, .reflections = 0.6f, .dithering = false});
    return withShadow(plate, relief.mask(shape.outline()).resized(size, size),
                      {.down = panel.margin * 0.28f * designPixel,
                       .blur = panel.margin * 0.36f * designPixel,
                       .opacity = panel.shadowOpacity});
}

// --- Parts of controls

// The hollow behind text fields, sliders and toggles. Lengths are in design pixels.
struct Hollow {
    int size;
    float cornerRadius;
};
QImage makeHollow(const Hollow& hollow) {
    const int size = int(hollow.size * designPixel);
    const float middle = size / 2.0f, radius = hollow.cornerRadius * designPixel;
    // Returns the distance to the nearest edge, which is negative outside the hollow.
    auto edgeDistance = [&](float x, float y) {
        const float straightPart = middle - 4 - radius; // half the length of an edge without its corners
        // Position relative to the centre of the nearest rounded corner
        const float cornerX = std::abs(x - middle) - straightPart;
        const float cornerY = std::abs(y - middle) - straightPart;
        return radius - std::hypot(std::max(cornerX, 0.0f), std::max(cornerY, 0.0f)) -
               std::min(std::max(cornerX, cornerY), 0.0f);
    };

    const float depth = std::min(1.0f, hollow.size / 90.0f); // small hollows have smaller shadows
    QImage image(size, size, QImage::Format_ARGB32);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float distance = edgeDistance(x + 0.5f, y + 0.5f);
            // The shadow of the edge falls down.
            const float shadowDistance = edgeDistance(x + 0.5f, y + 0.5f - 5 * designPixel * depth);
            const float light = smoothstep(-6 * depth, 22 * depth, shadowDistance);
            const Vec3 ground = mix(colour(0x04081a), colour(0x0d1836), light);
            // A thin line along the edge reflects the light, most of all at the bottom.
            const float edgeLight =
                smoothstep(4.2f, 2.6f, distance) * mix(0.35f, 1.0f, smoothstep(0.2f * size, 0.9f * size, y));
            const int alpha = int(clamp01(distance + 0.5f) * 235);
            image.setPixel(x, y, toRgba(mix(ground, colour(0x6b87c0), edgeLight * 0.8f), alpha));
        }
    return image;
}

// Draws a tray: pale wood in a brass rim. Black and white tokens are both easy to see on this wood.
QImage makeTray() {
    const int width = 360 * designPixel, height = 200 * designPixel;
    const float radius = 24 * designPixel, rim = 4 * designPixel;
    Relief relief(width, height, 2);
    relief.addLayer(roundedRect(1, 1, width - 2, height - 2, radius),
                    {.bevel = rim * 0.9f, .bevelHeight = rim * 0.8f}, metal(0xc8933f));

    const FloatImage floor =
        relief.mask(roundedRect(rim, rim, width - 2 * rim, height - 2 * rim, radius - rim));
    const FloatImage edgeDistances = distanceToEdge(floor);
    auto distanceToRim = [&, samples = relief.samplesPerPixel()](float x, float y) { // in pixels
        return edgeDistances.clampedAt(int(x * samples), int(y * samples)) / samples;
    };
    relief.addLayer(floor, {.thickness = -rim * 0.4f}, [&](float x, float y) {
        const Vec3 wood = mix(woodColour(birch, x / 900, y / 520, 12), birch.lightColour, 0.3f);
        // The rim's shadow is narrow along all edges, and wide at the top left, where the light comes from.
        const float narrowShadow = distanceToRim(x, y) * 2.5f;
        const float wideShadow = distanceToRim(x - 2 * designPixel, y - 5 * designPixel);
        const float light = mix(
            0.34f, 1.0f, smoothstep(-3 * designPixel, 11 * designPixel, std::min(narrowShadow, wideShadow)));
        return Material{.colour = wood * light, .gloss = 0.4f};
    });
    return relief.render({.shadow = 0, .ambientOcclusion = 0.25f, .reflections = 0.6f, .dithering = false});
}

// Draws the filled part of a progress bar or slider.
QImage makeFill(const PlateColours& colours) {
    const int width = 88 * designPixel, height = 44 * designPixel;
    Relief relief(width, height, 3);
    const FloatImage mask = relief.mask(roundedRect(2, 2, width - 4, height - 4, height / 2 - 2));
    relief.addLayer(mask, {.bevel = 9 * designPixel, .bevelHeight = 6 * designPixel}, [&](float, float y) {
        return Material{.colour = mix(colour(colours.top), colour(colours.bottom), y / height),
                        .gloss = 0.8f,
                        .glow = 0.15f};
    });
    return relief.render({.shadow = 0, .ambientOcclusion = 0, .dithering = false});
}

// Draws the knob of sliders and toggles: ivory in a brass ring.
QImage makeKnob() {
    const int size = 96 * designPixel;
    const float x = size / 2.0f, y = x - 4;
    const Path brass = circle(x, y, x - 14), ivory = circle(x, y, x - 27);
    Relief relief(size, size, 3);
    relief.addLayer(brass, {.bevel = 12, .bevelHeight = 9}, metal(0xf4c566));
    relief.addLayer(ivory, {.thickness = -2, .dome = 13},
                    {.colour = colour(0xfff3dc), .gloss = 0.75f, .glow = 0.1f});
    return withShadow(relief.render({.shadow = 0, .ambientOcclusion = 0.4f, .dithering = false}),
                      relief.mask(brass).resized(size, size), {.down = 8, .blur = 7, .opacity = 0.6f});
}

struct ArcColours {
    uint32_t inner, outer;
};
// Draws the left half of the ring in `ProgressRing.qml`. Its ends overlap the other half, so that there is no
// gap.
QImage makeArc(const ArcColours& colours) {
    const int size = 320, overlap = 8;
    const float middle = size / 2.0f, radius = middle * 0.90f, halfWidth = middle * 0.060f;
    const float margin = middle - radius;
    QImage image(size, size, QImage::Format_ARGB32);
    image.fill(Qt::transparent);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size / 2 + overlap; ++x) {
            // Distance from the middle of the line, which is negative inside the ring
            const float distance = std::hypot(x + 0.5f - middle, y + 0.5f - middle) - radius;
            const float line = smoothstep(halfWidth + 0.7f, halfWidth - 0.7f, std::abs(distance));
            // The glow round the line fades out before the edge of the image.
            const float glow = 0.45f * std::exp(-std::max(0.0f, std::abs(distance) - halfWidth) / 3.5f) *
                               smoothstep(margin, margin - 4, distance);

            const Vec3 lineColour = mix(colour(colours.inner), colour(colours.outer),
                                        clamp01(0.5f + distance / halfWidth * 0.5f));
            const float highlight = 0.45f * bellCurve(distance, -halfWidth * 0.25f, halfWidth * 0.4f);
            const int alpha = int((line + glow * (1 - line)) * 255);
            image.setPixel(x, y, toRgba(mix(lineColour, {1, 1, 1}, highlight), alpha));
        }
    return image;
}

// Draws the circle that rotates while the player waits. Its tail fades out.
QImage makeSpinner() {
    const int size = 192;
    const float middle = size / 2.0f, radius = middle - 14;
    QImage image(size, size, QImage::Format_ARGB32);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float dx = x + 0.5f - middle, dy = y + 0.5f - middle;
            // Position along the circle: 0 at the tail, 1 at the head. Both are at the left.
            const float position = std::atan2(dy, dx) / (2 * float(M_PI)) + 0.5f;
            const float line = smoothstep(7.7f, 6.3f, std::abs(std::hypot(dx, dy) - radius));
            const float roundHead = smoothstep(7.7f, 6.3f, std::hypot(dx + radius, dy));
            const float opacity = std::max(line * position * position, roundHead);
            image.setPixel(x, y,
                           toRgba(mix(colour(0xb98236), colour(0xffe2a0), position), int(opacity * 255)));
        }
    return image;
}

// --- Results and prizes

// Draws a satin ribbon with golden hems, for the title of a result. The ribbon's forked ends are folded back
// behind it.
QImage makeRibbon(const PlateColours& colours) {
    // Shapes have the coordinates of the design, which is 1080 x 250.
    const float pixelsPerUnit = 1.5f;
    const int width = 1080 * pixelsPerUnit, height = 250 * pixelsPerUnit;
    const QTransform toPixels = QTransform::fromScale(pixelsPerUnit, pixelsPerUnit);
    const QTransform leftSide, rightSide(-1, 0, 0, 1, 1080, 0);

    Relief relief(width, height, 2);
    Path outline; // of the whole ribbon, for its shadow
    outline.setFillRule(Qt::WindingFill);
    struct Part {
        float brightness, thickness;
    };
    auto addPart = [&](const Path& path, const Part& part) {
        const FloatImage mask = relief.mask(toPixels.map(path));
        const Material hem{
            .colour = colour(colours.rim) * part.brightness, .gloss = 0.7f, .metal = 0.6f, .glow = 0.2f};
        relief.addLayer(
            mask, {.thickness = part.thickness, .bevel = 7, .bevelHeight = 6, .followsSurface = false}, hem);

        const float hemWidth = 8.f * relief.samplesPerPixel();
        FloatImage insideHem = distanceToEdge(mask);
        insideHem.replaceEach([&](float distance, int, int) { return clamp01(distance - hemWidth); });
        relief.addLayer(insideHem, {.thickness = -2, .bevel = 26, .bevelHeight = 7}, [&](float x, float y) {
            const float fromLight = x / width - 0.44f, threads = noise(x * 0.01f, y * 0.9f);
            const float sheen = 0.62f + 0.5f * std::exp(-fromLight * fromLight * 14) + 0.06f * threads;
            const Vec3 satin =
                mix(colour(colours.top), colour(colours.bottom), smoothstep(0.0f, 0.8f, y / height));
            return Material{.colour = satin * sheen * part.brightness, .gloss = 0.5f};
        });
        outline = outline.united(toPixels.map(path));
    };

    const Path forkedEnd = polygon({{12, 84}, {150, 70}, {150, 216}, {18, 228}, {54, 154}});
    const Path shadedFold = polygon({{88, 188}, {148, 178}, {148, 214}});
    for (const QTransform& side : {leftSide, rightSide}) {
        addPart(side.map(forkedEnd), {.brightness = 0.7f, .thickness = 0});
        relief.paint(toPixels.map(side.map(shadedFold)),
                     {.colour = colour(colours.bottom) * 0.15f, .gloss = 0.1f});
    }
    Path band(QPointF(84, 30));
    band.quadTo(540, -14, 996, 30);
    band.lineTo(996, 192);
    band.quadTo(540, 158, 84, 192);
    band.closeSubpath();
    addPart(band, {.brightness = 1, .thickness = 14});
    return withShadow(
        relief.render({.shadow = 0.5f, .ambientOcclusion = 0.4f, .reflections = 0.6f, .dithering = false}),
        relief.mask(outline).resized(width, height), {.down = 12, .blur = 8, .opacity = 0.6f});
}

// Draws a soft round light, to put behind prizes or in front of dark objects.
QImage makeGlow(uint32_t rgb) {
    const int size = 256;
    const float radius = size / 2.0f;
    FloatImage opacity(size, size);
    opacity.fill([&](int x, int y) {
        const float distance = std::hypot(x + 0.5f - radius, y + 0.5f - radius) / radius;
        return std::pow(clamp01(1 - distance), 2.2f);
    });
    return singleColourImage(opacity, rgb);
}

// Draws a sparkle: a point of light with four long beams and four short beams.
QImage makeSparkle() {
    const int size = 192;
    // Returns the light of four beams along the axes. Each beam becomes narrower towards its end.
    auto beams = [](float x, float y, float length) {
        const float alongBeam = std::max(std::abs(x), std::abs(y));
        const float besideBeam = std::min(std::abs(x), std::abs(y));
        const float toEnd = clamp01(1 - alongBeam / length); // 1 in the middle, 0 at the end of the beam
        const float width = 0.008f + 0.15f * toEnd * toEnd * toEnd;
        return clamp01(3 * toEnd) * bellCurve(besideBeam, 0, width);
    };
    FloatImage opacity(size, size);
    opacity.fill([&](int pixelX, int pixelY) {
        // The middle of the image is (0, 0), and its edges are at -1 and 1.
        const float x = (pixelX + 0.5f) / size * 2 - 1, y = (pixelY + 0.5f) / size * 2 - 1;
        const float diagonalX = (x + y) * 0.707f, diagonalY = (x - y) * 0.707f;
        const float glow = 0.8f * std::exp(-(x * x + y * y) * 14);
        return clamp01(glow + beams(x, y, 1) + 0.6f * beams(diagonalX, diagonalY, 0.5f));
    });
    return singleColourImage(opacity, 0xfff8dc);
}

// Draws the rays behind a winner.
QImage makeRays() {
    const int size = 720, rayCount = 16;
    const float radius = size / 2.0f;
    FloatImage opacity(size, size);
    opacity.fill([&](int x, int y) {
        const float dx = x + 0.5f - radius, dy = y + 0.5f - radius;
        const float distance = std::hypot(dx, dy) / radius;
        // The middle of each ray is at a whole number.
        const float angle = std::atan2(dy, dx) / (2 * float(M_PI)) * rayCount;
        const float besideRay = std::abs(angle - std::round(angle)) * 2;
        const float fading = std::pow(clamp01(1 - distance), 1.4f);
        return smoothstep(0.75f, 0.25f, besideRay) * fading * smoothstep(0.0f, 0.25f, distance) * 0.55f;
    });
    return singleColourImage(opacity, 0xffdf9a);
}

} // namespace

Pictures platePictures() {
    constexpr uint32_t brass = 0xe0ac58, steel = 0x5f7ab4, paleGold = 0xf4c566;
    const PlateColours gold{.top = 0xffe08c, .bottom = 0xd08c2a, .rim = 0xfff0c4};
    const PlateColours blue{.top = 0x3a68d0, .bottom = 0x152a70, .rim = brass};
    const PlateColours green{.top = 0x22b573, .bottom = 0x065237, .rim = brass};
    const PlateColours red{.top = 0xe0403f, .bottom = 0x7a0d1b, .rim = brass};
    const PlateColours darkBlue{.top = 0x2f4a8c, .bottom = 0x101c42, .rim = brass};
    const PlateColours ribbonRed{.top = 0xd0262c, .bottom = 0x7a0d1b, .rim = paleGold};

    const Panel panel{.cornerRadius = 48,
                      .rimWidth = 4,
                      .margin = 48,
                      .shadowOpacity = 0.7f,
                      .colours = {.top = 0x22356a, .bottom = 0x16234a, .rim = brass}};
    const Panel card{.rimWidth = 2.5f, .colours = {.top = 0x253a72, .bottom = 0x18274f, .rim = steel}};
    const Panel goldenCard{.rimWidth = 3.5f,
                           .colours = {.top = 0x2f488a, .bottom = 0x1b2c5a, .rim = paleGold}};
    const Panel bossLevelCard{.rimWidth = 4.5f,
                              .colours = {.top = 0x6e1024, .bottom = 0x3a0613, .rim = paleGold}};
    // Draws the panel that shows the stake of a match.
    auto makeStake = [=](uint32_t top, uint32_t bottom) {
        return makePanel({.cornerRadius = 34,
                          .rimWidth = 4.5f,
                          .shadowOpacity = 0.5f,
                          .colours = {.top = top, .bottom = bottom, .rim = paleGold}});
    };

    const Pictures stretchable{
        {"button-gold", [=] { return makeWideButton(gold); }},
        {"button-blue", [=] { return makeWideButton(blue); }},
        {"button-green", [=] { return makeWideButton(green); }},
        {"button-red", [=] { return makeWideButton(red); }},
        {"panel", [=] { return makePanel(panel); }},
        {"card", [=] { return makePanel(card); }},
        {"card-gold", [=] { return makePanel(goldenCard); }},
        {"card-boss-level", [=] { return makePanel(bossLevelCard); }},
        {"stake-purple", [=] { return makeStake(0x6a35d8, 0x2c1070); }},
        {"stake-golden", [=] { return makeStake(0xe09a1e, 0x7a4206); }},
        {"stake-pink", [=] { return makeStake(0xdc2a68, 0x6a0a30); }},
        {"well", [] { return makeHollow({.size = 120, .cornerRadius = 44}); }},
        {"tray", makeTray},
        {"track", [] { return makeHollow({.size = 44, .cornerRadius = 19.5f}); }},
        {"fill-gold", [=] { return makeFill(gold); }},
        {"fill-green", [=] { return makeFill(green); }},
    };
    constexpr int storeButtonWidth = 463;
    Pictures all{
        {"ui/round-gold.png", [=] { return makeRoundButton(gold); }},
        {"ui/round-blue.png", [=] { return makeRoundButton(darkBlue); }},
        {"ui/round-green.png", [=] { return makeRoundButton(green); }},
        {"ui/round-red.png", [=] { return makeRoundButton(red); }},
        // Buttons for the store's cards, in their final size. Stretching so many buttons would take too long.
        {"store/button-gold.png", [=] { return makeWideButton(gold, storeButtonWidth); }},
        {"store/button-blue.png", [=] { return makeWideButton(blue, storeButtonWidth); }},
        {"store/button-green.png", [=] { return makeWideButton(green, storeButtonWidth); }},
        {"ui/knob.png", makeKnob},
        {"ui/arc-green.png", [] { return makeArc({.inner = 0x2fd27c, .outer = 0x9cf5a8}); }},
        {"ui/arc-gold.png", [] { return makeArc({.inner = 0xf0a830, .outer = 0xffe28a}); }},
        {"ui/arc-red.png", [] { return makeArc({.inner = 0xe8322e, .outer = 0xff9a7a}); }},
        {"ui/glow-gold.png", [] { return makeGlow(0xffcf70); }},
        {"ui/ribbon-red.png", [=] { return makeRibbon(ribbonRed); }},
        {"ui/ribbon-blue.png", [=] { return makeRibbon(darkBlue); }},
        {"ui/ribbon-gold.png", [=] { return makeRibbon(gold); }},
        {"ui/rays.png", makeRays},
        {"ui/twinkle.png", makeSparkle},
        {"ui/spinner.png", makeSpinner},
    };
    // The app can't scale stretchable images down when it loads them. So small screens get their own, smaller
    // images.
    for (const auto& [name, draw] : stretchable) {
        all.push_back({"ui/stretch/" + name + "@2.png", draw});
        all.push_back({"ui/stretch/" + name + ".png", [draw = draw] {
                           const QImage large = draw();
                           return large.scaled(large.size() / 2, Qt::IgnoreAspectRatio,
                                               Qt::SmoothTransformation);
                       }});
    }
    return all;
}
