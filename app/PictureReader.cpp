#include "app/PictureReader.h"

#include <QImageReader>

void PictureReader::serve(QQmlEngine& engine) {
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

QImage PictureReader::requestImage(const QString& path, QSize* size, const QSize& wanted) {
    QImageReader reader(QUrl("file:///" + path).toLocalFile());
    *size = reader.size();
    double part = 1;
    if (wanted.width() > 0) part = std::min(part, double(wanted.width()) / size->width());
    if (wanted.height() > 0) part = std::min(part, double(wanted.height()) / size->height());
    auto seen = (QSizeF(*size) * part).toSize();
    bool hasFewColours = reader.imageFormat() == QImage::Format_Indexed8;
    if (!hasFewColours && part < 1) reader.setScaledSize(seen);
    auto picture = reader.read();
    if (hasFewColours)
        picture = picture.convertToFormat(QImage::Format_ARGB32_Premultiplied)
                      .scaled(seen, Qt::IgnoreAspectRatio, Qt::SmoothTransformation);
    return picture;
}
