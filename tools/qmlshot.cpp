// Takes a picture of a QML file without a display: qmlshot FILE.qml WIDTHxHEIGHT OUT.png [SECONDS]
// Its root item fills the picture. Animations run for SECONDS first (0.4).
#include <QElapsedTimer>
#include <QFileInfo>
#include <QGuiApplication>
#include <QQmlEngine>
#include <QQuickView>

#include <cstdio>

int main(int argc, char** argv) {
    if (!qEnvironmentVariableIsSet("QT_QPA_PLATFORM")) qputenv("QT_QPA_PLATFORM", "offscreen");
    if (!qEnvironmentVariableIsSet("QT_QUICK_BACKEND")) qputenv("QT_QUICK_BACKEND", "software");
    QGuiApplication app(argc, argv);
    QStringList size = argc > 2 ? QString(argv[2]).split('x') : QStringList();
    if (argc < 4 || size.size() != 2) {
        std::puts("qmlshot FILE.qml WIDTHxHEIGHT OUT.png [SECONDS]");
        return 2;
    }
    QQuickView view;
    view.setResizeMode(QQuickView::SizeRootObjectToView);
    view.resize(size[0].toInt(), size[1].toInt());
    view.setColor(Qt::black);
    view.setSource(QUrl::fromLocalFile(QFileInfo(argv[1]).absoluteFilePath()));
    for (const QQmlError& error : view.errors()) std::fprintf(stderr, "%s\n", qPrintable(error.toString()));
    if (view.status() != QQuickView::Ready) return 1;
    view.show();
    QElapsedTimer clock;
    clock.start();
    qint64 end = argc > 4 ? qint64(1000 * QString(argv[4]).toDouble()) : 400;
    while (clock.elapsed() < end) app.processEvents(QEventLoop::AllEvents, 10);
    return view.grabWindow().save(argv[3]) ? 0 : 1;
}
