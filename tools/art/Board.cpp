#include "Art.h"
#include "BoardParts.h"
#include "Wood.h"

namespace {

// Returns the brightness of a pocket's net, seen from above. The net gets narrower towards its bottom.
float netThread(float angle, float r) {
    float fall = 2.1f * std::log(std::max(r, 0.02f));
    auto thread = [&](float turn) {
        float t = (angle * 14 / (2 * float(M_PI)) + turn * fall) * 1.0f;
        return std::abs(t - std::round(t));
    };
    return 1 - smoothstep(0.09f, 0.17f, std::min(thread(1), thread(-1)));
}

struct BoardLook {
    Wood field, frame;
    uint32_t ink, gold;
    Vec3 petals, spots; // stain colours of the rosette's petals and of the base circles
};

const Wood maple{.lightColour = colour(0xecd9b4),
                 .darkColour = colour(0xb99a6a),
                 .veinColour = colour(0xdcc090),
                 .veinStrength = 0.5f,
                 .fibreStrength = 0.45f,
                 .poreStrength = 0.3f,
                 .gloss = 0.75f};

// Printed shapes must not look like tokens, and least of all like the queen. So the boards have no strong red
// and no dark discs.
const BoardLook classic{birch, rosewood, 0x24110a, 0xc98f3c, {0.56f, 0.27f, 0.16f}, {0.80f, 0.54f, 0.38f}};
const BoardLook inWalnut{maple, walnut, 0x1c1a14, 0xb89a55, {0.26f, 0.42f, 0.36f}, {0.58f, 0.70f, 0.66f}};

QImage makeField(const BoardLook& look) {
    const int size = int(2 * boardPlan.fieldImageHalfWidth * boardPixels);
    Relief relief(size, size, 2);
    QTransform place = QTransform().translate(size / 2.0, size / 2.0).scale(boardPixels, boardPixels);
    auto shape = [&](const Path& path) { return relief.mask(place.map(path)); };
    auto unit = [&](float px) { return (px - size / 2.0f) / boardPixels; };

    Path all;
    all.addRect(0, 0, size, size);
    relief.addLayer(relief.mask(all), {}, [&](float px, float py) {
        float x = unit(px), y = unit(py);
        // The wood is a little darker towards the edges, as on a board that has been used for years.
        float worn = smoothstep(1.2f, 3.6f, std::sqrt(x * x + y * y));
        return Material{.colour =
                            woodColour(look.field, y * 0.55f + 3, x * 0.55f, 5) * mix(1.0f, 0.80f, worn),
                        .gloss = look.field.gloss};
    });

    const Material black{.colour = colour(look.ink), .gloss = 0.8f};
    auto ink = [&](const Path& path, uint32_t rgb, float strength) {
        relief.paint(shape(path) * strength, {.colour = colour(rgb), .gloss = 0.8f});
    };

    // Draws the rosette as inlaid pieces of stained wood. Each petal has a thin dark outline.
    auto veneer = [&](const Path& path, Vec3 tint) { relief.tint(shape(path), tint); };
    const Path leaf = petal(0.20f, 0.835f, 0.17f, 0.55f), heart = petal(0.30f, 0.70f, 0.070f, 0.55f);
    const Vec3 walnutTint{0.36f, 0.21f, 0.13f}, honey{1.02f, 0.72f, 0.36f};
    veneer(circle(0, 0, 0.90f), {0.93f, 0.82f, 0.66f});
    veneer(rotatedCopies(leaf, 8, HalfStep), walnutTint);
    ink(rotatedCopies(stroked(leaf, 0.010f), 8, HalfStep), look.ink, 0.8f);
    ink(rotatedCopies(heart, 8, HalfStep), look.gold, 0.55f);
    for (int i = 0; i < 8; ++i) { // one by one, because later petals cover earlier petals
        QTransform turn = QTransform().rotate(45 * i);
        ink(turn.map(leaf), 0xe2b06c, 1);
        veneer(turn.map(leaf), look.petals);
        ink(stroked(turn.map(leaf), 0.011f), look.ink, 0.9f);
        ink(turn.map(heart), 0xe9bd78, 1);
        veneer(turn.map(heart), honey);
    }
    ink(rotatedCopies(circle(0.785f, 0, 0.018f), 16, HalfStep), look.ink, 0.85f);
    ink(ring(0, 0, 0.910f, 0.030f), look.ink, 0.95f);
    ink(ring(0, 0, 0.865f, 0.010f), look.ink, 0.8f);
    ink(circle(0, 0, 0.21f), 0xe2b777, 1);
    ink(ring(0, 0, 0.21f, 0.011f), look.ink, 0.9f);
    veneer(star(8, 0.15f, 0.06f), look.petals);

    relief.paint(shape(baseLines()), black);
    veneer(baseCircles(boardPlan.baseCircleRadius * 0.70f), look.spots);
    relief.paint(shape(baseRings(boardPlan.baseCircleRadius + 0.005f, 0.024f)), black);
    ink(baseRings(boardPlan.baseCircleRadius * 0.70f, 0.007f), look.ink, 0.45f);
    relief.paint(shape(cornerArrows()), black);

    QImage picture = relief.render({.shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f});

    drawLightAndPockets(picture);
    return picture;
}

QImage makeFrame(const BoardLook& look) {
    return renderRails([&](const RailPoint& at) {
        const float width = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;
        Vec3 c = woodColour(look.frame, at.along * 0.30f + at.railNumber * 7,
                            at.across * width * 1.9f + at.railNumber * 3, 60 + at.railNumber) *
                 at.brightness;
        // Draws a thin brass inlay round the frame.
        float string = 1 - smoothstep(0.006f, 0.009f, std::abs(at.across - 0.60f) * width);
        Material m{.colour = c, .gloss = look.frame.gloss * 0.55f};
        if (string > 0)
            m = {.colour = mix(c, colour(0xe2ad57), string),
                 .gloss = mix(m.gloss, 0.75f, string),
                 .metal = string};
        return m;
    });
}

// Draws the shadow of the whole board on the table. The image is 8 board units wide.
QImage makeBoardShadow() {
    const int size = 256;
    const float unit = size / 8.0f, c = size / 2.0f;
    FloatImage board(size, size);
    board.fill([&](int x, int y) {
        float u = std::abs(x + 0.5f - c - 0.07f * unit), v = std::abs(y + 0.5f - c - 0.14f * unit);
        return std::max(u, v) < boardPlan.frameHalfWidth * unit ? 1 : 0;
    });
    FloatImage far = board.blurred(0.16f * unit), near = board.blurred(0.05f * unit);
    far.replaceEach([&](float v, int x, int y) { return 1 - (1 - 0.6f * v) * (1 - 0.4f * near.at(x, y)); });
    return singleColourImage(far, 0x02050c);
}

} // namespace

Path onFourSides(const Path& side) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (int i = 0; i < 4; ++i) all.addPath(QTransform().rotate(90 * i).map(side));
    return all;
}

Path baseLines() {
    const float near = boardPlan.baseLineDistance + boardPlan.baseCircleRadius,
                far = boardPlan.baseLineDistance - boardPlan.baseCircleRadius;
    Path side;
    const float reach =
        boardPlan.baseLineHalfLength - 0.07f; // the thick line ends inside the base line's circles
    side.addPath(line({-reach, near}, {reach, near}, 0.034f));
    side.addPath(line({-boardPlan.baseLineHalfLength, far}, {boardPlan.baseLineHalfLength, far}, 0.014f));
    return onFourSides(side);
}

Path baseCircles(float r) {
    Path side;
    for (float x : {-boardPlan.baseLineHalfLength, boardPlan.baseLineHalfLength})
        side.addPath(circle(x, boardPlan.baseLineDistance, r));
    return onFourSides(side);
}

Path baseRings(float r, float width) {
    Path side;
    for (float x : {-boardPlan.baseLineHalfLength, boardPlan.baseLineHalfLength})
        side.addPath(ring(x, boardPlan.baseLineDistance, r, width));
    return onFourSides(side);
}

Path cornerArrows() {
    const float tip = 2.18f, heart = 1.06f, r = 0.27f;
    Path side;
    side.addPath(line({tip, tip}, {heart, heart}, 0.016f));
    auto head = [&](QPointF at, float degrees, float size) {
        Path arrow;
        arrow.moveTo(size, 0);
        arrow.quadTo(size * 0.1f, size * 0.10f, -size * 0.55f, size * 0.46f);
        arrow.quadTo(-size * 0.2f, 0, -size * 0.55f, -size * 0.46f);
        arrow.quadTo(size * 0.1f, -size * 0.10f, size, 0);
        side.addPath(QTransform().translate(at.x(), at.y()).rotate(degrees).map(arrow));
    };
    head({tip, tip}, 45, 0.085f);
    Path arc;
    const float cx = heart + r * 0.7071f, open = 52; // half the angle of the arc's gap, in degrees
    arc.arcMoveTo(cx - r, cx - r, 2 * r, 2 * r, -45 + open);
    arc.arcTo(cx - r, cx - r, 2 * r, 2 * r, -45 + open, 360 - 2 * open);
    side.addPath(stroked(arc, 0.016f));
    for (float turn : {-1.0f, 1.0f}) {
        float at = (45 + turn * open) * float(M_PI) / 180;
        head({cx + r * std::cos(at), cx + r * std::sin(at)}, 45 + turn * open - turn * 90, 0.075f);
    }
    return onFourSides(side);
}

void drawLightAndPockets(QImage& field, const Pockets& pockets) {
    const int size = field.width();
    auto unit = [&](float px) { return (px - size / 2.0f) / boardPixels; };
    parallelFor(size, [&](int py) {
        auto* row = reinterpret_cast<QRgb*>(field.scanLine(py));
        for (int px = 0; px < size; ++px) {
            float x = unit(px + 0.5f), y = unit(py + 0.5f);
            Vec3 c = colour(row[px]);
            float lamp = std::exp(-((x + 1.3f) * (x + 1.3f) + (y + 1.6f) * (y + 1.6f)) / 5.5f);
            c = c * mix(0.80f, 1.11f, lamp) + Vec3{1.0f, 0.93f, 0.80f} * (0.045f * lamp);

            float cx = std::copysign(boardPlan.pocketCentre, x),
                  cy = std::copysign(boardPlan.pocketCentre, y);
            float dx = x - cx, dy = y - cy, r = std::sqrt(dx * dx + dy * dy), R = boardPlan.pocketRadius;
            float facing =
                (dx * 0.6f + dy * 0.8f) / std::max(r, 1e-4f); // 1 on the side of the hole that faces the lamp
            // Darkens the worn edge of the pocket, and adds a narrow chamfer.
            c = c * mix(0.45f, 1.0f, smoothstep(R, R + 0.06f, r));
            float chamfer =
                smoothstep(R - 0.012f, R - 0.004f, r) * (1 - smoothstep(R + 0.006f, R + 0.014f, r));
            if (pockets.ringWidth > 0) {
                float t = (r - R) / pockets.ringWidth,
                      over = smoothstep(1.05f, 0.95f, t) * smoothstep(-0.05f, 0.05f, t);
                // The metal ring is rounded, so its inner half is dark where its outer half is bright.
                float shine = 0.5f + 0.5f * facing * (t < 0.5f ? 1 : -1) * std::abs(2 * t - 1);
                shine =
                    0.25f + 0.55f * shine +
                    0.5f * std::exp(-(t - 0.5f) * (t - 0.5f) * 40) * smoothstep(0.2f, 1.0f, std::abs(facing));
                c = mix(c, pockets.litEdge * shine, over);
            }
            c = mix(c, mix(pockets.shadedEdge, pockets.litEdge, smoothstep(-0.2f, 1.0f, facing)),
                    chamfer * 0.85f);
            if (r < R) {
                // The viewer is above the middle of the board, so the bottom of a pocket appears shifted
                // towards the middle.
                float deep = R * 0.80f, sx = dx + std::copysign(0.030f, cx),
                      sy = dy + std::copysign(0.030f, cy);
                float s = std::sqrt(sx * sx + sy * sy), wall = smoothstep(deep - 0.006f, deep + 0.004f, s);
                float ply = 0.5f + 0.5f * std::sin((s - deep) * 330);
                Vec3 side = mix(colour(0x4d2c16), colour(0xb07a42), ply) *
                            (0.10f + 0.75f * smoothstep(-0.5f, 1.0f, facing));
                float q = s / deep, thread = netThread(std::atan2(sy, sx), q);
                float lit = (0.10f + 0.45f * smoothstep(-0.9f, 1.0f, facing)) * smoothstep(0.05f, 1.0f, q);
                Vec3 bag = mix(colour(0x0a0605), pockets.netColour, thread * lit);
                Vec3 inside = mix(bag, side, wall);
                inside = inside * mix(0.55f, 1.0f, smoothstep(-0.05f, 0.18f, r * facing + 0.12f));
                c = mix(c, inside, 1 - smoothstep(R - 0.008f, R - 0.002f, r));
            }
            auto byte = [&](float v, int k) {
                return int(clamp01(linearToSrgb(v) + (randomAt(px, py, k) - 0.5f) / 255) * 255 + 0.5f);
            };
            row[px] = qRgb(byte(c.x, 1), byte(c.y, 1), byte(c.z, 1));
        }
    });
}

QImage renderRails(const std::function<Material(const RailPoint&)>& stuff,
                   const std::vector<Layer>& ornaments, float string) {
    const int size = int(2 * boardPlan.frameHalfWidth * boardPixels);
    Relief relief(size, size, 2);
    auto unit = [&](float px) { return (px - size / 2.0f) / boardPixels; };
    const float in = boardPlan.fieldHalfWidth, out = boardPlan.frameHalfWidth, width = out - in;

    Path rails;
    rails.addRoundedRect(0, 0, size, size, 0.13 * boardPixels, 0.13 * boardPixels);
    Path hole;
    hole.addRoundedRect((out - in) * boardPixels, (out - in) * boardPixels, 2 * in * boardPixels,
                        2 * in * boardPixels, 0.05 * boardPixels, 0.05 * boardPixels);
    FloatImage wood = relief.mask(rails.subtracted(hole));
    relief.addLayer(wood, {}, [&](float px, float py) {
        float x = unit(px), y = unit(py), ax = std::abs(x), ay = std::abs(y);
        bool upright = ax > ay;
        int rail = upright ? (x > 0 ? 1 : 2) : (y > 0 ? 3 : 4);
        float along = upright ? y : x, across = (upright ? ax : ay) - in;
        float mitre = mix(0.35f, 1.0f, smoothstep(0.0f, 0.009f, std::abs(ax - ay)));
        return stuff({x, y, along, across / width, rail, mitre});
    });
    relief.setHeights([&](float px, float py) {
        float x = unit(px), y = unit(py);
        float corner = 0.13f, qx = std::abs(x) - (out - corner), qy = std::abs(y) - (out - corner);
        float edge =
            corner -
            (std::sqrt(std::max(qx, 0.0f) * std::max(qx, 0.0f) + std::max(qy, 0.0f) * std::max(qy, 0.0f)) +
             std::min(std::max(qx, qy), 0.0f));
        float inner = std::max(std::abs(x), std::abs(y)) - in;
        auto round = [](float d, float r) {
            float t = 1 - clamp01(d / r);
            return std::sqrt(1 - t * t * 0.985f) * r;
        };
        float t = clamp01(inner / width);
        float top = round(edge, 0.085f) + round(inner, 0.065f) + 0.018f * std::sin(t * float(M_PI));
        float beside = std::abs(inner - width * string);
        top -= 0.004f * (1 - smoothstep(0.008f, 0.014f, beside)) * smoothstep(0.003f, 0.009f, beside);
        return top * boardPixels;
    });
    const QTransform place = QTransform().translate(size / 2.0, size / 2.0).scale(boardPixels, boardPixels);
    for (const Layer& o : ornaments) relief.addLayer(relief.mask(place.map(o.path)), o.profile, o.material);
    QImage picture =
        relief.render({.exposure = 1.05f, .shadow = 0, .ambientOcclusion = 0.2f, .reflections = 1.6f});

    // Adds the rails' shadow to the image of the rails. The app draws that image over the tokens, so the
    // shadow also falls on tokens near the rails.
    FloatImage solid = wood.resized(size / 4, size / 4);
    auto moved = [&](float by) {
        FloatImage m(size / 4, size / 4);
        float step = by * boardPixels / 4;
        return m.fill([&](int x, int y) { return solid.interpolatedAt(x - step * 0.62f, y - step * 0.80f); });
    };
    FloatImage cast = moved(0.10f).blurred(0.045f * boardPixels / 4),
               soft = moved(0.12f).blurred(0.17f * boardPixels / 4);
    FloatImage contact = solid.blurred(0.05f * boardPixels / 4);
    FloatImage shadow(size, size);
    shadow.fill([&](int x, int y) {
        float u = (x + 0.5f) / 4 - 0.5f, v = (y + 0.5f) / 4 - 0.5f;
        float light = (1 - 0.50f * cast.interpolatedAt(u, v)) * (1 - 0.42f * soft.interpolatedAt(u, v)) *
                      (1 - 0.45f * contact.interpolatedAt(u, v));
        return 1 - light;
    });
    Path inside;
    inside.addRect((out - in) * boardPixels - 8, (out - in) * boardPixels - 8, 2 * in * boardPixels + 16,
                   2 * in * boardPixels + 16);
    QImage under(size, size, QImage::Format_ARGB32_Premultiplied);
    under.fill(Qt::transparent);
    QPainter painter(&under);
    painter.setClipPath(inside);
    painter.drawImage(0, 0, singleColourImage(shadow, 0x140804));
    painter.setClipping(false);
    painter.drawImage(0, 0, picture);
    return under;
}

Pictures boardPictures() {
    return {
        {"board/shadow.png", makeBoardShadow},
        {"board/field.jpg", [] { return makeField(classic); }},
        {"board/frame.png", [] { return makeFrame(classic); }},
        {"board/walnut/field.jpg", [] { return makeField(inWalnut); }},
        {"board/walnut/frame.png", [] { return makeFrame(inWalnut); }},
    };
}
