// Paths that many images share. Angles are in degrees.
#pragma once

#include "Maths.h"

#include <QPainterPath>
#include <QTransform>

#include <initializer_list>
#include <vector>

inline QPainterPath circle(float x, float y, float r) {
    QPainterPath path;
    path.addEllipse(QPointF(x, y), r, r);
    return path;
}

inline QPainterPath ellipse(float x, float y, float rx, float ry, float turn = 0) {
    QPainterPath path;
    path.addEllipse(QPointF(0, 0), rx, ry);
    return QTransform().translate(x, y).rotate(turn).map(path);
}

inline QPainterPath roundedRect(float x, float y, float w, float h, float r) {
    QPainterPath path;
    path.addRoundedRect(x, y, w, h, r, r);
    return path;
}

inline QPainterPath stroked(const QPainterPath& path, float width, Qt::PenCapStyle cap = Qt::RoundCap) {
    QPainterPathStroker pen;
    pen.setWidth(width);
    pen.setCapStyle(cap);
    pen.setJoinStyle(Qt::RoundJoin);
    pen.setCurveThreshold(0.0005); // smooth curves, even if one unit of the path is many pixels
    return pen.createStroke(path);
}

inline QPainterPath line(QPointF a, QPointF b, float width) {
    QPainterPath path(a);
    path.lineTo(b);
    return stroked(path, width);
}

inline QPainterPath ring(float x, float y, float r, float width) { return stroked(circle(x, y, r), width); }

// Returns copies of a shape, turned about the origin at equal angles.
inline QPainterPath rotatedCopies(const QPainterPath& one, int count, float offset = 0) {
    QPainterPath all;
    all.setFillRule(Qt::WindingFill);
    for (int i = 0; i < count; ++i) all.addPath(QTransform().rotate(360.0 * (i + offset) / count).map(one));
    return all;
}

// Returns a leaf along the x axis. `belly` is the position of the leaf's widest part, 0 to 1.
inline QPainterPath petal(float from, float to, float width, float belly = 0.45f) {
    QPainterPath path(QPointF(from, 0));
    float m = mix(from, to, belly);
    path.cubicTo(mix(from, m, 0.5f), width, m, width, to, 0);
    path.cubicTo(m, -width, mix(from, m, 0.5f), -width, from, 0);
    return path;
}

// Returns a star whose first point is at the top. If `outer` and `inner` are equal, the result is a polygon
// with twice as many corners.
inline QPainterPath star(int points, float outer, float inner, float turn = 0) {
    QPolygonF p;
    for (int i = 0; i < 2 * points; ++i) {
        float a = (180.0f * i / points - 90 + turn) * float(M_PI) / 180, r = i % 2 ? inner : outer;
        p << QPointF(r * std::cos(a), r * std::sin(a));
    }
    QPainterPath path;
    path.addPolygon(p);
    path.closeSubpath();
    return path;
}

inline QPainterPath polygon(std::initializer_list<QPointF> corners) {
    QPainterPath path;
    path.addPolygon(QPolygonF(QList<QPointF>(corners)));
    path.closeSubpath();
    return path;
}

// Returns a smooth closed curve through the points.
inline QPainterPath smoothShape(std::initializer_list<QPointF> points) {
    std::vector<QPointF> p(points);
    int n = int(p.size());
    QPainterPath path(p[0]);
    for (int i = 0; i < n; ++i) {
        QPointF a = p[(i + n - 1) % n], b = p[i], c = p[(i + 1) % n], d = p[(i + 2) % n];
        path.cubicTo(b + (c - a) / 6, c - (d - b) / 6, c);
    }
    return path;
}

inline QPainterPath polyline(std::initializer_list<QPointF> points, float width) {
    QPainterPath path(*points.begin());
    for (const QPointF* p = points.begin() + 1; p != points.end(); ++p) path.lineTo(*p);
    return stroked(path, width);
}

// Returns an arc as a thick line. Angles run counter-clockwise from the right, as in `QPainterPath`.
inline QPainterPath arc(float x, float y, float r, float from, float sweep, float width) {
    QPainterPath path;
    path.arcMoveTo(x - r, y - r, 2 * r, 2 * r, from);
    path.arcTo(x - r, y - r, 2 * r, 2 * r, from, sweep);
    return stroked(path, width);
}

inline QPainterPath joined(std::initializer_list<QPainterPath> parts) {
    QPainterPath all;
    for (const QPainterPath& part : parts) all = all.united(part);
    return all;
}

inline QPainterPath moved(const QPainterPath& path, float x, float y, float scale = 1, float turn = 0) {
    return QTransform().translate(x, y).rotate(turn).scale(scale, scale).map(path);
}

// Returns a heart in a square of 100 x 100.
inline QPainterPath heart() {
    QPainterPath p(QPointF(50, 88));
    p.cubicTo(20, 66, 8, 50, 8, 34);
    p.cubicTo(8, 18, 20, 10, 31, 10);
    p.cubicTo(40, 10, 47, 15, 50, 23);
    p.cubicTo(53, 15, 60, 10, 69, 10);
    p.cubicTo(80, 10, 92, 18, 92, 34);
    p.cubicTo(92, 50, 80, 66, 50, 88);
    return p;
}
