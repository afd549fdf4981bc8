#pragma once

#include <QQmlAbstractUrlInterceptor>
#include <QQmlEngine>
#include <QQuickImageProvider>

/// Reads picture files for an engine, as large as they are seen. Qt itself would make a PNG of few colours
/// smaller in these colours only, with ragged edges.
class PictureReader : public QQuickImageProvider, QQmlAbstractUrlInterceptor {
public:
    static void serve(QQmlEngine& engine);

private:
    PictureReader() : QQuickImageProvider(Image) {}
    QUrl intercept(const QUrl& url, DataType type) override;
    QImage requestImage(const QString& path, QSize* size, const QSize& wanted) override;
};
