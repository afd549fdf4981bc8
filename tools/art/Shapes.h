// Paths that many pictures share. Angles in degrees.
#pragma once

#include "Maths.h"

#include <QPainterPath>
#include <QTransform>

inline QPainterPath circle(float x, float y, float r) {
    QPainterPath path;
    path.addEllipse(QPointF(x, y), r, r);
    return path;
}

inline QPainterPath oval(float x, float y, float rx, float ry, float turn = 0) {
    QPainterPath path;
    path.addEllipse(QPointF(0, 0), rx, ry);
    return QTransform().translate(x, y).rotate(turn).map(path);
}

inline QPainterPath box(float x, float y, float w, float h, float r) {
    QPainterPath path;
    path.addRoundedRect(x, y, w, h, r, r);
    return path;
}

inline QPainterPath stroked(const QPainterPath& path, float width, Qt::PenCapStyle cap = Qt::RoundCap) {
    QPainterPathStroker pen;
    pen.setWidth(width);
    pen.setCapStyle(cap);
    pen.setJoinStyle(Qt::RoundJoin);
    pen.setCurveThreshold(0.0005); // paths are often drawn in units, not in pixels
    return pen.createStroke(path);
}

inline QPainterPath line(QPointF a, QPointF b, float width) {
    QPainterPath path(a);
    path.lineTo(b);
    return stroked(path, width);
}

inline QPainterPath ring(float x, float y, float r, float width) { return stroked(circle(x, y, r), width); }

// Copies of one shape turned about the origin.
inline QPainterPath around(const QPainterPath& one, int count, float offset = 0) {
    QPainterPath all;
    all.setFillRule(Qt::WindingFill);
    for (int i = 0; i < count; ++i) all.addPath(QTransform().rotate(360.0 * (i + offset) / count).map(one));
    return all;
}

// A leaf along the x axis, widest at `belly` of its length.
inline QPainterPath petal(float from, float to, float width, float belly = 0.45f) {
    QPainterPath path(QPointF(from, 0));
    float m = mix(from, to, belly);
    path.cubicTo(mix(from, m, 0.5f), width, m, width, to, 0);
    path.cubicTo(m, -width, mix(from, m, 0.5f), -width, from, 0);
    return path;
}

// A star or, with an even `count` of equal radii, a polygon; the first point looks up.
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
