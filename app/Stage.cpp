#include "app/Stage.h"

#include "platform/App.h"
#include "platform/Characters.h"
#include "platform/Log.h"
#include "platform/Scenes.h"
#include "platform/Texts.h"

#include <QDirIterator>

Stage::Stage(App& app, QObject* parent) : QObject(parent), game(app), openScreens(this) {
    game.onScreensChanged = [this] { screensStale = true; };
    App::Enter in(game);
    shownLanguage = game.singleton<Texts>().languageCode();
}

Stage::~Stage() { game.onScreensChanged = nullptr; }

QString Stage::language() const { return QString::fromStdString(shownLanguage); }
bool Stage::rightToLeft() const { return shownLanguage == "ar" || shownLanguage == "ur"; }

QUrl Stage::fileOf(const QString& screen) {
    // The folders `parts` and `controls` contain only parts of screens.
    for (QDirIterator files(":/ui", {screen + ".qml"}, QDir::Files, QDirIterator::Subdirectories);
         files.hasNext();)
        if (auto file = files.next(); !file.contains("/parts/") && !file.contains("/controls/"))
            return "qrc" + file;
    logMissing(screen + ".qml");
    return {};
}

void Stage::back() {
    // Queue the call for the game's next frame, in which all input is processed.
    game.post([&game = game] { game.back(); });
}

QString Stage::limited(const QString& text, int cursor, int most) {
    auto before = text.left(cursor).toStdString(), behind = text.mid(cursor).toStdString();
    // The newest characters are just before the cursor. So shorten only the text there.
    before = firstCharacters(before, most - characterCount(behind));
    return QString::fromStdString(before + behind);
}

void Stage::logMissing(const QString& what) {
    App::Enter in(game);
    missingNames.append(what);
    logFailure("QML needs " + what.toStdString() + ", which doesn't exist");
}

void Stage::refresh() {
    App::Enter in(game);
    if (auto& code = game.singleton<Texts>().languageCode(); code != shownLanguage) {
        shownLanguage = code;
        languageChanged();
    }
    int sceneBefore = scene;
    scene = game.scenes().count(); // grows when a scene opens, even if it is the same scene again
    if (scene != sceneBefore) sceneChanged();
    for (auto* object : std::exchange(changedNodes, {})) object->refresh();
    if (std::exchange(screensStale, false)) {
        std::vector<NodeObject*> nodes;
        for (auto* screen : game.screens())
            if (!screen->isDestroyed()) nodes.push_back(NodeObject::objectFor(*screen, *this));
        openScreens.show(nodes);
    }
    // QML might still use the `NodeObject` of a node that was destroyed in this frame. So delete the object
    // one frame later.
    auto unusedNodes = std::exchange(destroyedLastFrame, {});
    destroyedLastFrame = std::exchange(destroyedNodes, {});
    for (auto* object : unusedNodes) delete object;
}
