#pragma once

#include <QQmlAbstractUrlInterceptor>
#include <QQmlEngine>
#include <QQuickImageProvider>

/// Loads PNG images for a QML engine, scaled to the size at which they are drawn. If a PNG has a palette, Qt
/// itself would use only the palette's colours for the scaled image, which makes the edges ragged.
class PictureReader : public QQuickImageProvider, QQmlAbstractUrlInterceptor {
public:
    static void installIn(QQmlEngine& engine);

private:
    PictureReader() : QQuickImageProvider(Image) {}
    QUrl intercept(const QUrl& url, DataType type) override;
    QImage requestImage(const QString& path, QSize* size, const QSize& wanted) override;
};
