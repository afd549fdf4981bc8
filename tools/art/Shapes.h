// Paths that many images share. Angles are in degrees.
#pragma once

#include "Maths.h"

#include <QPainterPath>
#include <QTransform>

#include <initializer_list>
#include <vector>

using Path = QPainterPath;

inline Path circle(float x, float y, float radius) {
    Path path;
    path.addEllipse(QPointF(x, y), radius, radius);
    return path;
}

struct Rotation {
    float degrees = 0; // clockwise
};

inline Path ellipse(float x, float y, float radiusX, float radiusY, Rotation rotation = {}) {
    Path path;
    path.addEllipse(QPointF(0, 0), radiusX, radiusY);
    return QTransform().translate(x, y).rotate(rotation.degrees).map(path);
}

inline Path rect(float x, float y, float width, float height) {
    Path path;
    path.addRect(x, y, width, height);
    return path;
}

inline Path roundedRect(float x, float y, float width, float height, float cornerRadius) {
    Path path;
    path.addRoundedRect(x, y, width, height, cornerRadius, cornerRadius);
    return path;
}

// Returns the outline of a path, as a shape that can be filled.
inline Path stroked(const Path& path, float width, Qt::PenCapStyle cap = Qt::RoundCap) {
    QPainterPathStroker pen;
    pen.setWidth(width);
    pen.setCapStyle(cap);
    pen.setJoinStyle(Qt::RoundJoin);
    pen.setCurveThreshold(0.0005); // smooth curves, even if one unit of the path is many pixels
    return pen.createStroke(path);
}

// Makes a shape larger by `width` / 2 on all sides. This also rounds its corners.
inline Path widened(const Path& path, float width) { return path.united(stroked(path, width)); }

inline Path line(QPointF from, QPointF to, float width) {
    Path path(from);
    path.lineTo(to);
    return stroked(path, width);
}

inline Path polyline(std::initializer_list<QPointF> points, float width) {
    Path path(*points.begin());
    for (const QPointF* p = points.begin() + 1; p != points.end(); ++p) path.lineTo(*p);
    return stroked(path, width);
}

inline Path ring(float x, float y, float radius, float width) { return stroked(circle(x, y, radius), width); }

// Part of a circle, in degrees. Angles run counter-clockwise from the right, as in `QPainterPath`.
struct ArcAngles {
    float startAngle = 0, sweepAngle;
};
// Returns an arc as a thick line.
inline Path arc(float x, float y, float radius, const ArcAngles& angles, float width) {
    const QRectF bounds(x - radius, y - radius, 2 * radius, 2 * radius);
    Path path;
    path.arcMoveTo(bounds, angles.startAngle);
    path.arcTo(bounds, angles.startAngle, angles.sweepAngle);
    return stroked(path, width);
}

// Returns a leaf along the x axis. `widestAt` is the position of the leaf's widest part, 0 to 1.
inline Path petal(float fromX, float toX, float width, float widestAt = 0.45f) {
    Path path(QPointF(fromX, 0));
    float middle = mix(fromX, toX, widestAt);
    path.cubicTo(mix(fromX, middle, 0.5f), width, middle, width, toX, 0);
    path.cubicTo(middle, -width, mix(fromX, middle, 0.5f), -width, fromX, 0);
    return path;
}

// Returns a star whose first point is at the top. If both radii are equal, the result is a polygon with twice
// as many corners.
inline Path star(int points, float outerRadius, float innerRadius, Rotation rotation = {}) {
    QPolygonF corners;
    for (int i = 0; i < 2 * points; ++i) {
        float angle = toRadians(180.0f * i / points - 90 + rotation.degrees);
        float radius = i % 2 ? innerRadius : outerRadius;
        corners << QPointF(radius * std::cos(angle), radius * std::sin(angle));
    }
    Path path;
    path.addPolygon(corners);
    path.closeSubpath();
    return path;
}

inline Path polygon(std::initializer_list<QPointF> corners) {
    Path path;
    path.addPolygon(QPolygonF(QList<QPointF>(corners)));
    path.closeSubpath();
    return path;
}

// Returns a smooth closed curve through the points.
inline Path smoothShape(std::initializer_list<QPointF> points) {
    std::vector<QPointF> p(points);
    int n = int(p.size());
    Path path(p[0]);
    for (int i = 0; i < n; ++i) {
        QPointF previous = p[(i + n - 1) % n], from = p[i], to = p[(i + 1) % n], next = p[(i + 2) % n];
        path.cubicTo(from + (to - previous) / 6, to - (next - from) / 6, to);
    }
    return path;
}

// Returns a heart in a square of 100 x 100.
inline Path heart() {
    Path p(QPointF(50, 88));
    p.cubicTo(20, 66, 8, 50, 8, 34);
    p.cubicTo(8, 18, 20, 10, 31, 10);
    p.cubicTo(40, 10, 47, 15, 50, 23);
    p.cubicTo(53, 15, 60, 10, 69, 10);
    p.cubicTo(80, 10, 92, 18, 92, 34);
    p.cubicTo(92, 50, 80, 66, 50, 88);
    return p;
}

inline Path joined(std::initializer_list<Path> parts) {
    Path all;
    for (const Path& part : parts) all = all.united(part);
    return all;
}

struct ScaleAndRotation {
    float scale = 1;
    float degrees = 0;
};
// Scales and rotates a shape about the origin, and then moves it by `x` and `y`.
inline Path moved(const Path& path, float x, float y, const ScaleAndRotation& change = {}) {
    return QTransform().translate(x, y).rotate(change.degrees).scale(change.scale, change.scale).map(path);
}

inline Path rotated(const Path& path, float degrees) { return QTransform().rotate(degrees).map(path); }

// Returns the mirror image of a shape in a square of 100 x 100: left and right are exchanged.
inline Path mirrored(const Path& path) { return QTransform(-1, 0, 0, 1, 100, 0).map(path); }

// An offset for `rotatedCopies`: the copies lie between the positions that they have without an offset.
constexpr float HalfStep = 0.5f;
// Returns `count` copies of a shape, rotated about the origin at equal angles. `offset` is a part of the
// angle between two copies.
inline Path rotatedCopies(const Path& path, int count, float offset = 0) {
    Path all;
    all.setFillRule(Qt::WindingFill);
    for (int i = 0; i < count; ++i) all.addPath(QTransform().rotate(360.0 * (i + offset) / count).map(path));
    return all;
}
