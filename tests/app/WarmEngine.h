#pragma once

#include <QFontMetrics>
#include <QQmlAbstractUrlInterceptor>
#include <QQmlEngine>
#include <QQuickImageProvider>
#include <QQuickItem>

#include <map>

/// A QML engine that keeps all loaded images and fonts. Otherwise, each window of a test would load them
/// again.
class WarmEngine : public QQmlEngine, QQmlAbstractUrlInterceptor {
public:
    WarmEngine() {
        addImageProvider("kept", new Pictures);
        addUrlInterceptor(this);
    }

    /// Caches the fonts of an item's texts, in all sizes that a text may shrink to. This includes the
    /// device's fonts for other scripts.
    void cacheFontsOf(const QQuickItem& item) {
        for (auto* inner : item.childItems()) cacheFontsOf(*inner);
        if (!item.inherits("QQuickText")) return;
        auto font = item.property("font").value<QFont>();
        for (int size = font.pixelSize(), least = item.property("minimumPixelSize").toInt(); size >= least;
             --size) {
            font.setPixelSize(size);
            if (auto [kept, isNew] = fonts.try_emplace(font, font); isNew) kept->second.height();
        }
    }

private:
    struct Pictures : QQuickImageProvider {
        Pictures() : QQuickImageProvider(Image) {}
        QImage requestImage(const QString& file, QSize* size, const QSize& wanted) override {
            auto& whole = kept.try_emplace({file, 0}, file).first->second;
            *size = whole.size();
            if (wanted.width() <= 0 || whole.isNull()) return whole;
            auto& scaled = kept[{file, wanted.width()}];
            if (scaled.isNull()) scaled = whole.scaledToWidth(wanted.width());
            return scaled;
        }
        std::map<std::pair<QString, int>, QImage> kept; ///< by file and width; width 0 is the original
    };

    QUrl intercept(const QUrl& url, DataType) override {
        bool isPicture = url.isLocalFile() && (url.path().endsWith(".png") || url.path().endsWith(".jpg"));
        return isPicture ? QUrl("image://kept/" + url.toLocalFile()) : url;
    }

    std::map<QFont, QFontMetrics> fonts;
};
