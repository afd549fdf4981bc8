// Renders the board as seen by a player who sits in front of it. The images are for the screens on which
// players choose a match. Lengths are board units.
#include "Art.h"
#include "BoardPlan.h"
#include "RayTracer.h"
#include "Shapes.h"
#include "Wood.h"

#include <QFont>
#include <QFontDatabase>
#include <QFontMetricsF>

#include <stdexcept>

namespace {

/// Returns a font that looks like the letters on old boards and boxes.
QFont boldFont(int pixels) {
    QFont font("C059");
    if (!QFontDatabase::hasFamily(font.family()))
        throw std::runtime_error("the font C059 is missing: install fonts-urw-base35");
    font.setPixelSize(pixels);
    font.setWeight(QFont::Bold);
    return font;
}

constexpr float railHeight = 0.20f, tokenHeight = 0.105f, strikerHeight = 0.095f;

/// Returns the interpolated colour at a position between pixels.
Vec3 interpolatedColour(const QImage& image, float x, float y) {
    const float left = std::floor(x), top = std::floor(y);
    auto pixelAt = [&](int column, int row) {
        column = std::clamp(column, 0, image.width() - 1);
        row = std::clamp(row, 0, image.height() - 1);
        return colour(reinterpret_cast<const QRgb*>(image.constScanLine(row))[column]);
    };
    const int column = int(left), row = int(top);
    return mix(mix(pixelAt(column, row), pixelAt(column + 1, row), x - left),
               mix(pixelAt(column, row + 1), pixelAt(column + 1, row + 1), x - left), y - top);
}

struct DiscOptions {
    QString label = {}; ///< text that is inlaid in the disc's face
    float degrees = 0;  ///< rotation of the face
    float z = 0;        ///< height above the field, for a disc that lies on another disc
};
struct Disc {
    enum Kind { White, Black, Queen, Striker, Gold };
    Kind kind;
    float x, y;
    DiscOptions options = {};
};

struct Photograph {
    const char* file;
    int width, height;
    Camera camera;
    std::vector<Disc> discs;
    bool isCutOut = false; ///< true: the background is transparent, and only has the board's shadow
};

/// A board with discs on a table cloth. The middle of the field is at (0, 0, 0).
class Scene : public RayTracer {
public:
    explicit Scene(const Photograph& photograph)
        : photograph(photograph), fieldImage(drawPicture(boardPictures(), "board/field.jpg")),
          strikerImage(drawPicture(discPictures(), "strikers/sapphire.png")) {
        for (const Disc& disc : photograph.discs) {
            const bool isStriker = disc.kind == Disc::Striker;
            const float halfHeight = (isStriker ? strikerHeight : tokenHeight) / 2;
            const float angle = toRadians(disc.options.degrees);
            // Not exactly 1, because a few pixels of the existing images would change.
            constexpr float axisLength = 0.99999994f;
            const Vec3 right = Vec3{std::cos(angle), std::sin(angle), 0} * axisLength;
            bodies.push_back(
                {.disc = disc,
                 .radius = isStriker ? BoardSheet::StrikerRadius : BoardSheet::TokenRadius,
                 .halfHeight = halfHeight,
                 .centre = {disc.x, disc.y, disc.options.z + halfHeight},
                 .right = right,
                 .ahead = {-right.y, right.x, 0},
                 .label = disc.options.label.isEmpty() ? QImage() : drawLabel(disc.options.label)});
        }
    }

    QImage render() const {
        return RayTracer::render(photograph.width, photograph.height, photograph.camera);
    }

private:
    struct Ray {
        Vec3 origin, direction;
        Vec3 pointAt(float distance) const { return origin + direction * distance; }
    };
    /// A disc in the scene. `right` and `ahead` are the axes of its face.
    struct Body {
        Disc disc;
        float radius, halfHeight;
        Vec3 centre, right, ahead;
        QImage label;
    };

    static constexpr int labelSize = 256;
    static QImage drawLabel(const QString& text) {
        QImage image(labelSize, labelSize, QImage::Format_ARGB32);
        image.fill(Qt::transparent);
        QPainter painter(&image);
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setFont(boldFont(128));
        painter.setPen(Qt::white);
        painter.drawText(image.rect(), Qt::AlignCenter, text);
        return image;
    }

    Hit intersect(Vec3 origin, Vec3 direction, float maxDistance) const override {
        const Ray ray{origin, direction};
        Hit hit{.distance = maxDistance};
        intersectGround(ray, hit);
        intersectRails(ray, hit);
        for (const Body& body : bodies) intersectDisc(body, ray, hit);
        return hit;
    }
    // Each of the following functions changes `hit` if the ray hits an object that is nearer than the hit.

    // --- The field, its pockets, and the cloth round the board

    void intersectGround(const Ray& ray, Hit& hit) const {
        const bool goesUp = ray.direction.z >= 0;
        if (goesUp) return;
        const float distance = -ray.origin.z / ray.direction.z;
        if (distance <= 0 || distance >= hit.distance) return;
        const Vec3 point = ray.pointAt(distance);
        if (std::max(std::abs(point.x), std::abs(point.y)) > boardPlan.frameHalfWidth)
            intersectCloth(ray, hit);
        else if (std::hypot(point.x - pocketCentre(point.x), point.y - pocketCentre(point.y)) <=
                 boardPlan.pocketRadius)
            intersectPocket(ray, distance, hit);
        else
            hit = {.distance = distance,
                   .position = point,
                   .normal = {0, 0, 1},
                   .material = {.colour = fieldColour(point), .gloss = 0.82f}};
    }

    static void intersectCloth(const Ray& ray, Hit& hit) {
        constexpr float clothZ = -0.10f; // the board is raised above the cloth
        const float distance = (clothZ - ray.origin.z) / ray.direction.z;
        if (distance >= hit.distance) return;
        hit = {.distance = distance,
               .position = ray.pointAt(distance),
               .normal = {0, 0, 1},
               .material = {.colour = colour(0x0c1734), .gloss = 0.05f}};
    }

    /// Returns the x or y position of the pocket in the same quarter of the board.
    static float pocketCentre(float xOrY) { return std::copysign(boardPlan.pocketCentre, xOrY); }

    /// Finds the point where a ray hits the wall of a pocket, or the bag below the hole. `entryDistance` is
    /// the distance to the point where the ray enters the pocket.
    void intersectPocket(const Ray& ray, float entryDistance, Hit& hit) const {
        constexpr float depth = 0.30f;
        const Vec3 entry = ray.pointAt(entryDistance), direction = ray.direction;
        const float centreX = pocketCentre(entry.x), centreY = pocketCentre(entry.y);
        const float x = entry.x - centreX, y = entry.y - centreY, radius = boardPlan.pocketRadius;

        // The wall is a cylinder, so the distance to the wall is the solution of a quadratic equation.
        const float a = direction.x * direction.x + direction.y * direction.y,
                    b = x * direction.x + y * direction.y, c = x * x + y * y - radius * radius;
        const float toWall = (-b + std::sqrt(std::max(0.0f, b * b - a * c))) / std::max(a, 1e-6f);
        const float toBag = -depth / direction.z;
        if (toBag < toWall) {
            const Vec3 point = entry + direction * toBag;
            hit = {.distance = entryDistance + toBag,
                   .position = point,
                   .normal = {0, 0, 1},
                   .material = {.colour = fieldColour(point) * 0.35f, .gloss = 0}};
        } else {
            const Vec3 point = entry + direction * toWall;
            const float plywoodLayer = 0.5f + 0.5f * std::sin(point.z * 190);
            const Vec3 wallColour =
                mix(colour(0x5d371c), colour(0xb9834a), plywoodLayer) * smoothstep(-depth * 1.1f, 0, point.z);
            hit = {.distance = entryDistance + toWall,
                   .position = point,
                   .normal = normalized({centreX - point.x, centreY - point.y, 0}),
                   .material = {.colour = wallColour, .gloss = 0.2f}};
        }
    }

    Vec3 fieldColour(Vec3 point) const {
        const float edge = boardPlan.fieldImageHalfWidth, pixels = fieldImage.width() / (2 * edge);
        return interpolatedColour(fieldImage, (point.x + edge) * pixels - 0.5f,
                                  (edge - point.y) * pixels - 0.5f);
    }

    // --- The rails

    static constexpr float railWidth = boardPlan.frameHalfWidth - boardPlan.fieldHalfWidth;
    static constexpr float innerBevel = 0.05f, outerBevel = 0.07f; ///< width and height of the rounded edges

    /// Returns the height of the rails at a position, or -1 beside the rails.
    static float railTop(float x, float y) {
        const float fromInnerEdge = std::max(std::abs(x), std::abs(y)) - boardPlan.fieldHalfWidth,
                    fromOuterEdge = railWidth - fromInnerEdge;
        if (fromInnerEdge <= 0 || fromOuterEdge <= 0) return -1;
        // Returns how far a rounded edge is below the flat top.
        auto bevelDepth = [](float edgeDistance, float bevel) {
            const float t = 1 - clamp01(edgeDistance / bevel);
            return bevel * (1 - std::sqrt(std::max(0.0f, 1 - t * t)));
        };
        return railHeight - bevelDepth(fromInnerEdge, innerBevel) - bevelDepth(fromOuterEdge, outerBevel);
    }

    /// Returns the distance to the point where the ray hits a rail, or `Infinity`.
    static float distanceToRails(const Ray& ray, float maxDistance) {
        // Only the part of the ray between the height of the field and the top of the rails can hit a rail.
        const float toTop = (railHeight - ray.origin.z) / ray.direction.z,
                    toField = -ray.origin.z / ray.direction.z;
        float begin = toTop, end = toField;
        const bool startsBelowTop = ray.origin.z < railHeight;
        if (startsBelowTop && ray.direction.z != 0) begin = 0;
        if (startsBelowTop && ray.direction.z > 0) end = toTop;
        if (end <= 0 || begin >= maxDistance) return Infinity;
        begin = std::max(begin, 0.0f);
        end = std::min(end, maxDistance);

        auto isAboveRails = [&](float distance) {
            const Vec3 point = ray.pointAt(distance);
            return point.z > railTop(point.x, point.y);
        };
        // Searches for the first point inside a rail. Then bisects the last step to find the surface.
        constexpr int steps = 48, bisections = 12;
        float above = begin;
        for (int i = 1; i <= steps; ++i) {
            float inside = mix(begin, end, float(i) / steps);
            if (isAboveRails(inside)) {
                above = inside;
                continue;
            }
            for (int k = 0; k < bisections; ++k) {
                const float middle = (above + inside) / 2;
                (isAboveRails(middle) ? above : inside) = middle;
            }
            return inside;
        }
        return Infinity;
    }

    struct RailPosition {
        float along, across; ///< `across` is 0 at the field
        int railNumber;      ///< 1 to 4
        Vec3 outwards;       ///< direction from the field to the outer edge
    };
    static RailPosition railPositionAt(Vec3 point) {
        const bool isSideRail = std::abs(point.x) > std::abs(point.y); // the left or the right rail
        if (isSideRail)
            return {.along = point.y,
                    .across = std::abs(point.x) - boardPlan.fieldHalfWidth,
                    .railNumber = point.x > 0 ? 1 : 2,
                    .outwards = {std::copysign(1.0f, point.x), 0, 0}};
        return {.along = point.x,
                .across = std::abs(point.y) - boardPlan.fieldHalfWidth,
                .railNumber = point.y > 0 ? 3 : 4,
                .outwards = {0, std::copysign(1.0f, point.y), 0}};
    }

    static Vec3 railNormal(const RailPosition& position) {
        const float innerSlope = std::max(-1.0f, 1 - position.across / innerBevel),
                    outerSlope = 1 - (railWidth - position.across) / outerBevel;
        Vec3 normal{0, 0, 1};
        auto tilt = [&](Vec3 direction, float slope) {
            normal = normalized(normal * std::sqrt(std::max(0.0f, 1 - slope * slope)) + direction * slope);
        };
        if (innerSlope > 0) tilt(position.outwards * -1, innerSlope);
        if (outerSlope > 0) tilt(position.outwards, outerSlope);
        return normal;
    }

    static void intersectRails(const Ray& ray, Hit& hit) {
        const float distance = distanceToRails(ray, hit.distance);
        if (distance >= Infinity) return;
        const Vec3 point = ray.pointAt(distance);
        const RailPosition position = railPositionAt(point);
        const Vec3 normal = railNormal(position);

        // The offsets give each rail a different part of the wood.
        const int rail = position.railNumber;
        const Vec3 wood = woodColour(rosewood, position.along * 0.30f + rail * 7,
                                     position.across * 1.9f + rail * 3, 60 + rail);
        const bool isBrassLine = std::abs(position.across - railWidth * 0.60f) < 0.009f && normal.z > 0.9f;
        hit = {.distance = distance,
               .position = point,
               .normal = normal,
               .material = isBrassLine ? Material{.colour = colour(0xe2ad57), .gloss = 0.75f, .metal = 1}
                                       : Material{.colour = wood * 1.15f, .gloss = 0.85f}};
    }

    // --- Tokens and strikers: cylinders with rounded edges. Positions are relative to the middle of a disc,
    // along its own axes.

    static constexpr float grooveRadii[] = {0.76f, 0.64f, 0.36f}; ///< in a token's face, whose radius is 1

    static float edgeRadius(const Body& body) { return body.halfHeight * 0.62f; }

    /// A position near the rounded edge, relative to the centre of the rounding.
    struct EdgePosition {
        float outwards, upwards;
    };
    static EdgePosition edgePosition(const Body& body, Vec3 point) {
        return {length(point.x, point.y) - (body.radius - edgeRadius(body)),
                std::abs(point.z) - (body.halfHeight - edgeRadius(body))};
    }
    /// Returns the distance to the disc's surface, which is negative inside the disc.
    static float distanceToSurface(const Body& body, Vec3 point) {
        const auto [outwards, upwards] = edgePosition(body, point);
        return length(std::max(outwards, 0.0f), std::max(upwards, 0.0f)) +
               std::min(std::max(outwards, upwards), 0.0f) - edgeRadius(body);
    }
    static Vec3 surfaceNormal(const Body& body, Vec3 point) {
        const auto [outwards, upwards] = edgePosition(body, point);
        const float axisDistance = std::max(length(point.x, point.y), 1e-5f);
        const Vec3 up{0, 0, std::copysign(1.0f, point.z)},
            sideways{point.x / axisDistance, point.y / axisDistance, 0};
        Vec3 normal = up;
        if (outwards > 0) normal = upwards > 0 ? normalized(sideways * outwards + up * upwards) : sideways;

        const bool hasGrooves = point.z > 0 && body.disc.kind != Disc::Striker;
        if (!hasGrooves) return normal;
        float slope = 0;
        const float radius = length(point.x, point.y) / body.radius;
        for (float groove : grooveRadii)
            slope += (radius - groove) / 0.03f * bellCurve(radius, groove, 0.03f);
        return normalized(normal + sideways * (-0.55f * slope));
    }

    void intersectDisc(const Body& body, const Ray& ray, Hit& hit) const {
        // Only the part of the ray inside a sphere round the disc can hit the disc.
        const Vec3 fromCentre = ray.origin - body.centre;
        const float radius = body.radius * 1.05f, b = dot(fromCentre, ray.direction),
                    c = dot(fromCentre, fromCentre) - radius * radius - body.halfHeight * body.halfHeight;
        const float discriminant = b * b - c;
        if (discriminant <= 0) return;
        const float begin = std::max(0.0f, -b - std::sqrt(discriminant)),
                    end = std::min(-b + std::sqrt(discriminant), hit.distance);

        // Each step is as long as the distance to the surface, so it can't go through the surface.
        for (float distance = begin; distance < end;) {
            const Vec3 position = fromCentre + ray.direction * distance;
            const Vec3 point{dot(position, body.right), dot(position, body.ahead), position.z};
            const float toSurface = distanceToSurface(body, point);
            if (toSurface > 0.0006f) {
                distance += toSurface;
                continue;
            }
            const Vec3 normal = surfaceNormal(body, point);
            hit = {.distance = distance,
                   .position = ray.pointAt(distance),
                   .normal = body.right * normal.x + body.ahead * normal.y + Vec3{0, 0, normal.z},
                   .material = body.disc.kind == Disc::Striker ? strikerMaterial(body, point)
                                                               : tokenMaterial(body, point)};
            return;
        }
    }

    Material strikerMaterial(const Body& body, Vec3 point) const {
        const float x = point.x / body.radius, y = point.y / body.radius,
                    radius = length(point.x, point.y) / body.radius;
        const bool isSide = point.z <= 0 || radius > 0.97f;
        if (isSide) return {.colour = colour(0xf2c060), .gloss = 0.7f, .metal = 0.8f};
        const float middle = strikerImage.width() / 2.0f;
        const bool isMetalRim = radius > 0.81f;
        return {.colour = interpolatedColour(strikerImage, middle + x * middle * 0.985f,
                                             middle - y * middle * 0.985f),
                .gloss = 0.9f,
                .metal = isMetalRim ? 0.6f : 0.15f};
    }

    struct TokenStyle {
        Wood wood;
        uint32_t inlayColour;
        float inlayMetal; ///< how metallic the inlay is, 0 to 1
    };
    static const TokenStyle& tokenStyle(Disc::Kind kind) {
        static const Wood redWood{.lightColour = colour(0xc8101e),
                                  .darkColour = colour(0x66040c),
                                  .veinColour = colour(0x9c0a16),
                                  .veinStrength = 0.5f,
                                  .fibreStrength = 0.4f,
                                  .poreStrength = 0.1f,
                                  .gloss = 0.9f};
        static const TokenStyle white{boxwood, 0xb98a48, 0}, black{ebony, 0xd9aa5e, 0.8f},
            queen{redWood, 0xf0bf62, 0.7f};
        return kind == Disc::White ? white : kind == Disc::Black ? black : queen;
    }

    static Material tokenMaterial(const Body& body, Vec3 point) {
        const float x = point.x / body.radius, y = point.y / body.radius,
                    radius = length(point.x, point.y) / body.radius;
        const bool isFace = point.z > 0;
        float brightness = 1; // the grooves in the face are darker
        if (isFace) {
            float grooves = 0;
            for (float groove : grooveRadii) grooves += bellCurve(radius, groove, 0.025f);
            brightness = 1 - 0.45f * grooves;
        }
        if (body.disc.kind == Disc::Gold)
            return {.colour = colour(0xffb432) * brightness, .gloss = 0.8f, .metal = 0.5f};
        const TokenStyle& style = tokenStyle(body.disc.kind);
        const Vec3 wood = woodColour(style.wood, x * 0.22f + 4 + body.disc.x, y * 0.22f + 2, 9) * brightness;
        if (!isFace) return {.colour = wood, .gloss = style.wood.gloss};

        const float band = smoothstep(0.66f, 0.68f, radius) * smoothstep(0.74f, 0.72f, radius);
        const float middle =
            body.label.isNull() ? smoothstep(0.17f, 0.15f, radius) : labelOpacity(body, x, y);
        const float inlay = std::max(band, middle);
        return {.colour = mix(wood, colour(style.inlayColour), inlay),
                .gloss = mix(style.wood.gloss, 0.7f, inlay),
                .metal = style.inlayMetal * inlay};
    }

    static float labelOpacity(const Body& body, float x, float y) {
        constexpr float scale = labelSize / 1.30f; // the label is 1.3 times as wide as the face's radius
        const int column = int(labelSize / 2 + x * scale), row = int(labelSize / 2 - y * scale);
        return body.label.valid(column, row) ? qAlpha(body.label.pixel(column, row)) / 255.0f : 0;
    }

    // --- Light

    /// The lamp hangs over the board, so distant points are dark.
    float lampBrightness(Vec3 position) const override {
        const float distance = std::hypot(position.x + 0.3f, position.y - 0.4f);
        return std::exp(-distance * distance / 26);
    }

    bool hasTransparentBackground() const override { return photograph.isCutOut; }
    float backgroundShadow(const Hit& hit) const override {
        if (hit.distance >= Infinity) return 0;
        const Vec3 point = hit.position;
        const bool isCloth =
            point.z < 0 && std::max(std::abs(point.x), std::abs(point.y)) > boardPlan.frameHalfWidth;
        return isCloth ? boardShadow(point) : -1;
    }
    /// Returns the darkness of the board's shadow at a point of the cloth.
    static float boardShadow(Vec3 point) {
        auto beyondBoard = [](float v) {
            return std::max(0.0f, std::abs(v) - boardPlan.frameHalfWidth + 0.15f);
        };
        const float distance = std::hypot(beyondBoard(point.x - 0.08f), beyondBoard(point.y + 0.22f));
        return 0.85f * smoothstep(0.85f, 0, distance) * smoothstep(1.3f, 0, distance);
    }

    const Photograph& photograph;
    QImage fieldImage, strikerImage;
    std::vector<Body> bodies;
};

// --- Images for the interface

constexpr float designPixel = 2;   // a pixel of the app's design, in pixels of the image
constexpr int samplesPerPixel = 2; // in each direction

/// Draws an image on top of a soft shadow. Unlike `withShadow`, this draws no shadow inside `mask`, because
/// it would be visible through a transparent image.
QImage withOuterShadow(const QImage& image, const FloatImage& mask, const DropShadow& shadow) {
    const FloatImage blurred = mask.blurred(shadow.blur);
    FloatImage opacity(mask.width(), mask.height());
    opacity.fill([&](int x, int y) {
        return shadow.opacity * blurred.clampedAt(x, y - int(shadow.down)) * (1 - mask.at(x, y));
    });
    QImage result =
        singleColourImage(opacity, shadow.rgb).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter(&result).drawImage(0, 0, image);
    return result;
}

/// Draws a picture frame that looks like the board's rails. The frame hides the corners of the image below
/// it.
QImage makePictureFrame() {
    constexpr float margin = 20 * designPixel, cornerRadius = 36 * designPixel, frameWidth = 12 * designPixel,
                    brassWidth = 3 * designPixel;
    const int size = int(2 * (margin + cornerRadius) + 100 * designPixel);
    // Returns the frame's outer edge, or a smaller shape inside.
    auto outline = [&](float inset) {
        const float left = margin + inset, width = size - 2 * left;
        return roundedRect(left, left, width, width, cornerRadius - inset);
    };
    const Path outerEdge = outline(0), innerEdge = outline(frameWidth);
    Relief relief(size, size, samplesPerPixel);
    relief.addLayer(outerEdge.subtracted(innerEdge),
                    {.bevel = 5 * designPixel, .bevelHeight = 4 * designPixel},
                    {.colour = colour(0x6d2b12), .gloss = 0.8f, .glow = 0.05f});
    relief.addLayer(outline(frameWidth - brassWidth).subtracted(innerEdge),
                    {.thickness = 0.5f, .bevel = designPixel, .bevelHeight = designPixel},
                    {.colour = colour(0xf0bd66), .gloss = 0.7f, .metal = 0.6f, .glow = 0.25f});
    const QImage frame =
        relief.render({.shadow = 0, .ambientOcclusion = 0.3f, .reflections = 1.1f, .dithering = false});

    // Adds the shadow that the frame throws on the image inside.
    const FloatImage inside = relief.mask(innerEdge).resized(size, size);
    FloatImage innerShadow = inside.blurred(7 * designPixel);
    innerShadow.replaceEach([&](float fromEdge, int x, int y) {
        return inside.at(x, y) * 0.75f * std::pow(1 - fromEdge, 1.2f) * 1.6f;
    });
    QImage image =
        singleColourImage(innerShadow, 0x0a0402).convertToFormat(QImage::Format_ARGB32_Premultiplied);
    QPainter(&image).drawImage(0, 0, frame);
    return withOuterShadow(image, relief.mask(outerEdge).resized(size, size),
                           {.down = margin * 0.28f, .blur = margin * 0.36f, .opacity = 0.6f});
}

/// Draws a player's base line from above, as the background for the choice of boards, tokens and strikers.
QImage makeBaseLine() {
    constexpr int width = 1240, height = 480;
    constexpr float middleX = width / 2.0f, middleY = height / 2.0f;
    constexpr float left = middleX - 530, right = middleX + 530, circleRadius = 78;
    constexpr uint32_t black = 0x24110a, red = 0xa3161b, gold = 0xc98f3c;
    Relief relief(width, height, samplesPerPixel);
    relief.addLayer(relief.mask(rect(0, 0, width, height)), {}, [](float x, float y) {
        return Material{.colour = woodColour(birch, x / 520, y / 520 * 0.55f + 3, 5), .gloss = birch.gloss};
    });
    auto paintInk = [&](const Path& path, uint32_t rgb) {
        relief.paint(path, {.colour = colour(rgb), .gloss = 0.8f});
    };
    const Path thickLine = line({left, middleY + circleRadius}, {right, middleY + circleRadius}, 15),
               thinLine = line({left, middleY - circleRadius}, {right, middleY - circleRadius}, 6);
    paintInk(thickLine, black);
    paintInk(thinLine, black);
    for (float x : {left, right}) {
        paintInk(circle(x, middleY, circleRadius + 8), black);
        paintInk(circle(x, middleY, circleRadius - 6), red);
        const FloatImage goldenRing = relief.mask(ring(x, middleY, circleRadius * 0.68f, 4));
        relief.paint(goldenRing * 0.8f, {.colour = colour(gold), .gloss = 0.8f});
    }
    return relief.render({.exposure = 0.92f, .shadow = 0, .ambientOcclusion = 0, .reflections = 0.5f});
}

/// Draws the game's name in gold, with a striker as the letter O.
QImage makeName() {
    constexpr int width = 1400, height = 330, fontSize = 268;
    constexpr float spacing = 6, strikerDiameter = fontSize * 0.80f,
                    baseline = height * 0.5f + fontSize * 0.35f, capitalHeight = fontSize * 0.7f;
    const QFont font = boldFont(fontSize);
    const QFontMetricsF metrics(font);
    auto textWidth = [&](const QString& text) { return float(metrics.horizontalAdvance(text)); };

    // Places the letters next to each other, with room for the striker.
    const float nameWidth = textWidth("CARR") + textWidth("M") + strikerDiameter + 5 * spacing;
    float x = (width - nameWidth) / 2, strikerX = 0;
    Path letters;
    for (QChar letter : QString("CARROM")) {
        if (letter == 'O') {
            strikerX = x + strikerDiameter / 2;
            x += strikerDiameter + spacing;
        } else {
            letters.addText(x, baseline, font, letter);
            x += textWidth(letter) + spacing;
        }
    }
    letters = letters.simplified();
    const Path letterRims = stroked(letters, 16);

    Relief relief(width, height, samplesPerPixel);
    relief.addLayer(letterRims, {.bevel = 7, .bevelHeight = 6},
                    {.colour = colour(0x4a1a0a), .gloss = 0.8f, .glow = 0.04f});
    relief.addLayer(relief.mask(letters), {.thickness = 2, .bevel = 9, .bevelHeight = 8}, [](float, float y) {
        const float t = clamp01((y - (baseline - capitalHeight)) / capitalHeight); // 0 at the top of a letter
        const Vec3 gold = mix(colour(0xffe9a6), colour(0xd98a24), smoothstep(0.1f, 0.95f, t));
        return Material{.colour = gold, .gloss = 0.75f, .metal = 0.35f, .glow = 0.22f};
    });
    QImage image = relief
                       .render({.shadow = 0.4f,
                                .shadowLength = 14,
                                .ambientOcclusion = 0.4f,
                                .reflections = 1.3f,
                                .dithering = false})
                       .convertToFormat(QImage::Format_ARGB32_Premultiplied);

    const float strikerY = baseline - fontSize * 0.35f;
    const QRectF strikerArea(strikerX - strikerDiameter / 2, strikerY - strikerDiameter / 2, strikerDiameter,
                             strikerDiameter);
    QPainter painter(&image);
    painter.setRenderHint(QPainter::SmoothPixmapTransform);
    for (const char* layer : {"strikers/sapphire.png", "strikers/gloss.png"})
        painter.drawImage(strikerArea, drawPicture(discPictures(), layer));
    painter.end();

    const FloatImage mask = relief
                                .mask([&](QPainter& maskPainter) {
                                    maskPainter.drawPath(letterRims);
                                    maskPainter.drawPath(letters);
                                    maskPainter.drawEllipse(strikerArea);
                                })
                                .resized(width, height);
    return withOuterShadow(image, mask, {.down = 12, .blur = 9, .opacity = 0.75f});
}

/// Draws the bright parts of the game's name in white, for a light that moves across the name.
QImage makeNameShine() {
    QImage image = makeName().convertToFormat(QImage::Format_ARGB32);
    for (int y = 0; y < image.height(); ++y)
        for (int x = 0; x < image.width(); ++x) {
            const QRgb pixel = image.pixel(x, y);
            const float shine = smoothstep(0.25f, 0.6f, float(qGray(pixel)) / 255);
            image.setPixel(x, y, qRgba(255, 253, 240, int(shine * float(qAlpha(pixel)))));
        }
    return image;
}

// --- Photographs of the board

struct GameStart {
    bool hasQueen = true;
};
/// Returns the tokens at the start of a game, and the striker.
std::vector<Disc> startPositions(const Disc& striker, const GameStart& start = {}) {
    std::vector<Disc> discs;
    const int count =
        start.hasQueen ? BoardSheet::TokenCount : BoardSheet::TokenCount - 1; // the queen is the last
    for (int i = 0; i < count; ++i) {
        const Disc::Kind kind = i < 9 ? Disc::Black : i < 18 ? Disc::White : Disc::Queen;
        discs.push_back({kind, BoardSheet::StartPositions[i].x, BoardSheet::StartPositions[i].z});
    }
    discs.push_back(striker);
    return discs;
}

/// Draws the icon that desktops show for the game: a corner of the board, large enough to be recognised at 16
/// pixels.
QImage makeDesktopIcon(int size) {
    constexpr int fullSize = 1024;
    static const Photograph photograph{.file = "",
                                       .width = fullSize,
                                       .height = fullSize,
                                       .camera = {.eye = {0.10f, -1.55f, 1.75f},
                                                  .target = {0, -0.01f, 0},
                                                  .viewWidth = 0.48f,
                                                  .lensRadius = 0.01f},
                                       .discs = {{Disc::Queen, 0, 0.20f},
                                                 {Disc::White, -0.29f, 0.02f},
                                                 {Disc::Black, 0.29f, 0.02f},
                                                 {Disc::Striker, 0, -0.25f, {.degrees = 15}}}};
    static const QImage board = Scene(photograph).render();
    QImage icon(fullSize, fullSize, QImage::Format_ARGB32_Premultiplied);
    icon.fill(Qt::transparent);
    QPainter painter(&icon);
    painter.setRenderHint(QPainter::Antialiasing);
    // Fills a rounded square with the photograph. A wide wooden line and a thin golden line surround it.
    painter.setBrush(QBrush(board));
    painter.setPen(QPen(QColor(0x5a2414), 56));
    painter.drawRoundedRect(QRectF(36, 36, 952, 952), 200, 200);
    painter.setBrush(Qt::NoBrush);
    painter.setPen(QPen(QColor(0xe0b050), 10));
    painter.drawRoundedRect(QRectF(62, 62, 900, 900), 176, 176);
    painter.end();
    return icon.scaled(size, size, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
}

} // namespace

Pictures tablePictures() {
    static const Photograph photographs[] = {
        {.file = "chooser/carrom.jpg",
         .width = 1240,
         .height = 560,
         .camera = {.eye = {0.80f, -0.35f, 1.25f},
                    .target = {1.78f, 1.78f, 0},
                    .viewWidth = 0.92f,
                    .lensRadius = 0.035f},
         .discs = {{Disc::Queen, 2.16f, 2.10f},
                   {Disc::White, 1.80f, 1.80f},
                   {Disc::White, 0.98f, 2.30f},
                   {Disc::Black, 2.34f, 1.35f},
                   {Disc::Black, 0.62f, 1.70f},
                   {Disc::White, 2.02f, 0.78f},
                   {Disc::Striker, 1.42f, 1.30f, {.degrees = 25}}}},
        {.file = "chooser/freestyle.jpg",
         .width = 1240,
         .height = 560,
         .camera = {.eye = {0.9f, -0.9f, 1.45f},
                    .target = {1.42f, 0.98f, 0},
                    .viewWidth = 0.92f,
                    .lensRadius = 0.035f},
         .discs = {{Disc::Queen, 1.62f, 1.10f, {.label = "50"}},
                   {Disc::White, 2.08f, 0.82f, {.label = "20"}},
                   {Disc::Black, 1.20f, 0.78f, {.label = "10"}},
                   {Disc::White, 0.70f, 1.45f, {.label = "20"}},
                   {Disc::Black, 2.32f, 1.62f, {.label = "10"}},
                   {Disc::White, 1.55f, 1.95f, {.label = "20"}},
                   {Disc::Black, 0.95f, 2.20f, {.label = "10"}}}},
        {.file = "chooser/discpool.jpg",
         .width = 1240,
         .height = 560,
         .camera = {.eye = {-0.9f, -2.6f, 1.30f},
                    .target = {-0.62f, -0.36f, 0},
                    .viewWidth = 0.95f,
                    .lensRadius = 0.03f},
         .discs = startPositions({Disc::Striker, -0.42f, -1.22f, {.degrees = 15}}, {.hasQueen = false})},
        {.file = "chooser/levels.jpg",
         .width = 1240,
         .height = 560,
         .camera = {.eye = {-0.30f, 0.05f, 1.25f},
                    .target = {-1.70f, 1.80f, 0},
                    .viewWidth = 0.92f,
                    .lensRadius = 0.035f},
         .discs = {{Disc::Queen, -2.18f, 2.18f},
                   {Disc::White, -1.82f, 1.98f},
                   {Disc::White, -1.42f, 1.90f},
                   {Disc::White, -1.05f, 1.95f},
                   {Disc::Striker, -1.72f, 1.25f, {.degrees = 40}}}},
        {.file = "home/board.png",
         .width = 1440,
         .height = 1200,
         .camera = {.eye = {-2.3f, -7.6f, 7.9f},
                    .target = {0.16f, -0.52f, 0},
                    .viewWidth = 0.775f,
                    .lensRadius = 0.004f,
                    .samplesPerPixel = 48},
         .discs = startPositions({Disc::Striker, -0.40f, -BoardSheet::BaseLineDistance, {.degrees = 15}}),
         .isCutOut = true},
        {.file = "home/pairs.jpg",
         .width = 800,
         .height = 600,
         .camera = {.eye = {0.62f, 0.10f, 0.90f},
                    .target = {1.72f, 1.66f, 0.06f},
                    .viewWidth = 0.72f,
                    .lensRadius = 0.03f},
         .discs = {{Disc::White, 1.42f, 1.80f},
                   {Disc::White, 1.45f, 1.79f, {.degrees = 40, .z = tokenHeight}},
                   {Disc::Black, 1.92f, 1.44f},
                   {Disc::Black, 1.90f, 1.46f, {.degrees = 70, .z = tokenHeight}},
                   {Disc::Queen, 2.02f, 2.12f}}},
        {.file = "home/gold.jpg",
         .width = 800,
         .height = 600,
         .camera = {.eye = {0.15f, -2.0f, 1.05f},
                    .target = {0, -0.10f, 0},
                    .viewWidth = 0.72f,
                    .lensRadius = 0.03f},
         .discs = {{Disc::Gold, 0.46f, -0.06f},
                   {Disc::Gold, 0.45f, -0.08f, {.z = tokenHeight}},
                   {Disc::Gold, 0.13f, -0.02f},
                   {Disc::Gold, 0.14f, -0.01f, {.z = tokenHeight}},
                   {Disc::Gold, 0.29f, -0.32f},
                   {Disc::Queen, -0.30f, 0.12f}}},
        {.file = "login/break.jpg",
         .width = 1440,
         .height = 1920,
         .camera = {.eye = {-1.15f, -3.35f, 1.55f},
                    .target = {-0.10f, -0.30f, 0},
                    .viewWidth = 0.80f,
                    .lensRadius = 0.026f,
                    .samplesPerPixel = 64},
         .discs = startPositions({Disc::Striker, -0.44f, -1.27f, {.degrees = 15}})},
    };
    Pictures all{
        {"chooser/name.png", makeName},
        {"login/name-shine.png", makeNameShine},
        {"chooser/base-line.jpg", makeBaseLine},
        {"ui/stretch/picture@2.png", makePictureFrame},
        {"ui/stretch/picture.png",
         [] {
             const QImage large = makePictureFrame();
             return large.scaled(large.size() / 2, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
         }},
    };
    for (int size : {16, 24, 32, 48, 64, 128, 256, 512})
        all.push_back({QString("emblem/%1.png").arg(size), [size] { return makeDesktopIcon(size); }});
    for (const Photograph& photograph : photographs)
        all.push_back({photograph.file, [&photograph] { return Scene(photograph).render(); }});
    return all;
}
