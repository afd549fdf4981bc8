#include "app/PictureReader.h"

#include <QImageReader>

void PictureReader::installIn(QQmlEngine& engine) {
    auto* reader = new PictureReader;
    engine.addImageProvider("file", reader); // the engine deletes `reader`
    engine.addUrlInterceptor(reader);
}

QUrl PictureReader::intercept(const QUrl& url, DataType) {
    if (!url.isLocalFile() || !url.path().endsWith(".png")) return url;
    QUrl picture = url;
    picture.setScheme("image");
    picture.setHost("file");
    return picture;
}

// `wanted` is the largest size that QML needs. A width or height of 0 means any.
QImage PictureReader::requestImage(const QString& path, QSize* size, const QSize& wanted) {
    QImageReader reader(QUrl("file:///" + path).toLocalFile());
    *size = reader.size(); // QML needs the original size, too
    double scale = 1;
    if (wanted.width() > 0) scale = std::min(scale, double(wanted.width()) / size->width());
    if (wanted.height() > 0) scale = std::min(scale, double(wanted.height()) / size->height());
    auto drawnSize = (QSizeF(*size) * scale).toSize();
    bool hasFewColours = reader.imageFormat() == QImage::Format_Indexed8;
    // An image with a palette is scaled below, after its conversion to full colours. The reader would use
    // only the palette's colours for the scaled image, which makes edges ragged.
    if (!hasFewColours && scale < 1) reader.setScaledSize(drawnSize);
    auto picture = reader.read();
    if (hasFewColours)
        picture = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied)
                      .scaled(drawnSize, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return picture;
}
