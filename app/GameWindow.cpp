#include "app/GameWindow.h"

#include "app/PictureReader.h"
#include "platform/App.h"
#include "platform/Log.h"

#include <QCoreApplication>
#include <QDeadlineTimer>
#include <QDir>
#include <QFont>
#include <QKeyEvent>
#include <QQmlContext>
#include <QQuickItem>

#include <algorithm>

namespace {

/// Disables Qt's cache of compiled QML files. After an update of the game, outdated files in the cache would
/// crash it. The variable is set before `main`, because no other threads are running then.
[[maybe_unused]] const bool compilesAnew = qputenv("QML_DISABLE_DISK_CACHE", "1");

/// Sets fallback fonts, because the game's font has only Latin and Devanagari letters. Without this list, Qt
/// would choose fonts with serifs, and an Arabic font that can't join the letters of Urdu.
void addFallbackFonts() {
    QStringList fonts{"Noto Sans", "Noto Kufi Arabic"};
    for (auto* script : {"Bengali", "Gujarati", "Kannada", "Malayalam", "Tamil", "Telugu"})
        fonts << "Noto Sans " + QString(script);
    QFont::insertSubstitutions("Poppins", fonts);

    // Chinese, Japanese and Korean share code points, but draw some characters differently. So each of these
    // languages has its own fallback fonts.
    //
    // Qt chooses the fallback fonts by the name of the main font. So `Theme.font` appends "[]" and the
    // language to this name, such as "Poppins []zh" for Chinese. Qt ignores this suffix when it loads the
    // main font.
    for (auto [language, region] : {std::pair{"ja", "JP"}, {"ko", "KR"}, {"zh", "SC"}})
        QFont::insertSubstitutions(QString("Poppins []") + language,
                                   fonts + QStringList(QString("Noto Sans CJK ") + region));
}

/// Returns whether a visible image or part of the screen is still being loaded in the background.
bool isLoading(const QQuickItem& item) {
    constexpr int Loading = 2; // value of `status` while an Image or a Loader is loading
    if (!item.isVisible()) return false;
    if (item.property("status").toInt() == Loading) return true;
    return std::ranges::any_of(item.childItems(), [](auto* child) { return isLoading(*child); });
}

/// Ends the drags of all lists in `item`. Qt doesn't notify a list when the system cancels its touch.
void endDrags(QQuickItem& item) {
    // After another finger's tap, Qt may consider a list released although it is still dragged. Changing
    // `interactive` below wouldn't end such a drag, so simulate a new press.
    if (item.property("dragging").toBool()) {
        QMouseEvent press(QEvent::MouseButtonPress, {}, {}, Qt::LeftButton, Qt::LeftButton, {});
        QCoreApplication::sendEvent(&item, &press);
    }
    if (item.property("interactive").toBool()) // a list ends its drag when `interactive` becomes false
        for (bool on : {false, true}) item.setProperty("interactive", on);
    for (auto* inner : item.childItems()) endDrags(*inner);
}

} // namespace

GameWindow::GameWindow(App& app, QSize size, QQmlEngine* shared)
    : QQuickView(shared, nullptr), shownStage(app, this) {
    addFallbackFonts();
    setTitle("Carrom");
    setColor("#14100d");
    setResizeMode(SizeRootObjectToView);
    if (size.isValid()) resize(size);
    if (!shared) PictureReader::installIn(*engine()); // a shared engine loads images in its own way
    engine()->setOutputWarningsToStandardError(false);
    connect(engine(), &QQmlEngine::warnings, this, [this](const QList<QQmlError>& all) {
        App::Enter in(shownStage.app());
        for (auto& error : all) logFailure(error.toString().toStdString());
    });
    rootContext()->setContextProperty("game", &shownStage);
    auto assets = QDir(QString::fromStdString(app.options().assets)).absolutePath() + "/";
    rootContext()->setContextProperty("assets", QUrl::fromLocalFile(assets).toString());
    shownStage.refresh(); // so that `Main.qml` finds the open screens and the language
    setSource(QUrl("qrc:/ui/Main.qml"));
}

// Deletes all QML items first, because they use `shownStage` and the program's fonts.
GameWindow::~GameWindow() {
    setSource({});
    QCoreApplication::sendPostedEvents(nullptr, QEvent::DeferredDelete);
}

void GameWindow::refresh() {
    shownStage.refresh();
    AnimationClock::instance().moveTo(shownStage.app().screenTime());
}

bool GameWindow::save(const QString& file) {
    if (!isVisible()) {
        show();
        QCoreApplication::processEvents();
    }
    refresh();
    QCoreApplication::processEvents();
    // Wait until all images are loaded, but no longer than two seconds.
    for (QDeadlineTimer timeout(2000); rootObject() && isLoading(*rootObject()) && !timeout.hasExpired();)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents, 10);
    return grabWindow().save(file);
}

// Sends a separate event for each finger that has changed, because lists and drag handlers ignore events with
// several fingers. So a list can be scrolled while a thumb rests on the screen.
bool GameWindow::event(QEvent* event) {
    if (event->type() == QEvent::TouchCancel) {
        bool isHandled = QQuickView::event(event);
        endDrags(*contentItem());
        return isHandled;
    }
    auto* touch = dynamic_cast<QTouchEvent*>(event);
    if (!touch || touch->pointCount() < 2) return QQuickView::event(event);
    touch->ignore();
    for (auto& point : touch->points()) {
        if (point.state() == QEventPoint::Stationary) continue;
        QList<QEventPoint> points{point};
        for (auto& other : touch->points()) {
            if (other.id() == point.id()) continue;
            auto* grabber = touch->exclusiveGrabber(other);
            bool isDragged = grabber && !qobject_cast<QQuickItem*>(grabber); // drag handlers aren't items
            // When a new finger touches the screen, drag handlers must stop following the fingers that
            // already rest there. Otherwise, the new finger's drag would end when a resting finger lifts.
            if (point.state() == QEventPoint::Pressed && !isDragged) touch->clearPassiveGrabbers(other);
            // When a finger lifts, its event must include all fingers that touch the same item, and all
            // fingers that are dragging. Otherwise, Qt would consider those fingers lifted, too.
            if (point.state() == QEventPoint::Released && grabber &&
                (isDragged || grabber == touch->exclusiveGrabber(point)))
                points.emplaceBack(other.id(), QEventPoint::Stationary, other.scenePosition(),
                                   other.globalPosition());
        }
        QTouchEvent fingerEvent(QEvent::TouchUpdate, touch->pointingDevice(), touch->modifiers(), points);
        fingerEvent.setTimestamp(touch->timestamp());
        QQuickView::event(&fingerEvent);
        if (fingerEvent.isAccepted()) touch->accept();
    }
    return true;
}

void GameWindow::keyPressEvent(QKeyEvent* event) {
    if (event->key() == Qt::Key_Escape || event->key() == Qt::Key_Back) {
        if (!event->isAutoRepeat()) shownStage.back(); // holding the key down closes only one screen
    } else
        QQuickView::keyPressEvent(event);
}
