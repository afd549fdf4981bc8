#pragma once

#include "app/NodeObject.h"

#include <QObject>
#include <QUrl>

class App;
class QQmlEngine;

/// The running game as QML sees it, under the name `game`: its open screens and its language. It keeps the
/// picture in step with the game's state.
class Stage : public QObject {
    Q_OBJECT
    Q_PROPERTY(QAbstractListModel* screens READ screens CONSTANT)
    Q_PROPERTY(int scene MEMBER scene NOTIFY sceneChanged)
    Q_PROPERTY(bool rightToLeft READ rightToLeft NOTIFY languageChanged)
    Q_PROPERTY(QString language READ language NOTIFY languageChanged)
public:
    explicit Stage(App& app, QObject* parent = nullptr);
    ~Stage() override;

    App& app() const { return game; }
    QAbstractListModel* screens() { return &open; }
    bool rightToLeft() const;
    QString language() const;

    /// The QML file that draws the screen of that name.
    Q_INVOKABLE QUrl fileOf(const QString& screen);
    Q_INVOKABLE void back();
    /// A text of `most` characters at most: what was typed before the cursor gives way.
    Q_INVOKABLE QString limited(const QString& text, int cursor, int most);
    /// What QML can't find in the game's state.
    void missing(const QString& what);

    /// Brings everything drawn up to date; after each frame of the game, before its picture.
    void refresh();

    /// Names that QML asked for in vain, for tests.
    QStringList missed;

Q_SIGNALS:
    /// Another scene is shown, or the same one anew.
    void sceneChanged();
    void languageChanged();

private:
    friend class NodeObject;
    App& game;
    NodeModel open;
    bool screensStale = true;
    int scene = 0;
    std::string shownLanguage;
    std::vector<NodeObject*> stale;
    std::vector<QObject*> gone, goneBefore;
    QJSValue reached; ///< the function of that name that all nodes have
};
