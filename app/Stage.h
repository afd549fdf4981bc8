#pragma once

#include "app/NodeObject.h"

#include <QObject>
#include <QUrl>

class App;
class QQmlEngine;

/// Gives QML access to the running game, under the name `game`. Provides the open screens and the language,
/// and passes all changes to QML.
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
    QAbstractListModel* screens() { return &openScreens; }
    bool rightToLeft() const;
    QString language() const;

    /// Returns the QML file that draws the screen with this name.
    Q_INVOKABLE QUrl fileOf(const QString& screen);
    Q_INVOKABLE void back();
    /// Shortens a text to `most` characters while the player is typing. Removes the characters just before
    /// the cursor, because they are the newest.
    Q_INVOKABLE QString limited(const QString& text, int cursor, int most);
    /// Logs the name of a screen, control or field that QML needs but the game doesn't have.
    void logMissing(const QString& what);

    /// Updates everything drawn. Call this after each frame of the game, before the window is drawn.
    void refresh();

    /// Names that QML needed but the game didn't have. Tests check this list.
    QStringList missingNames;

Q_SIGNALS:
    /// Emitted when another scene opens, or when the same scene opens again.
    void sceneChanged();
    void languageChanged();

private:
    friend class NodeObject;
    App& game;
    NodeModel openScreens;
    bool screensStale = true;
    int scene = 0;
    std::string shownLanguage;
    std::vector<NodeObject*> changedNodes;
    std::vector<QObject*> destroyedNodes, destroyedLastFrame;
    QJSValue reached; ///< the JavaScript function `reached`, which all nodes share
};
