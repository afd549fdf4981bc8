#pragma once

#ifndef Q_MOC_RUN // it can't read all of the standard library
#include "platform/Screen.h"
#endif

#include <QAbstractListModel>
#include <QJSValue>
#include <QPointer>
#include <QQmlPropertyMap>

class NodeObject;
class Stage;

/// The nodes of a list, or the open screens, for a `Repeater`: each row has the role `node`.
class NodeModel : public QAbstractListModel {
    Q_OBJECT
public:
    explicit NodeModel(QObject* parent) : QAbstractListModel(parent) {}

    /// Takes over which nodes there are now, touching only the rows that changed.
    void show(const std::vector<NodeObject*>& now);

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(nodes.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "node"}}; }

private:
    std::vector<NodeObject*> nodes;
};

/// What QML sees of a node: its fields as properties (`control.text`, `control.interactable`) beside `shown`,
/// the nodes in it, and what a finger can do to it.
///
/// A state is the name of its enum's member: `screen.stage === "Spin"`. Where their order counts,
/// `screen.reached("entrance", "Crown")` says whether it has come to that one or is past it.
///
/// Changes arrive together after the game's frame. QML reads; it changes nothing but by the functions below.
class NodeObject : public QQmlPropertyMap, public NodeView {
    Q_OBJECT
    Q_PROPERTY(QAbstractListModel* rows READ rows CONSTANT)
    Q_PROPERTY(QJSValue reached READ reached CONSTANT)
public:
    static NodeObject* of(Node& node, Stage& stage);
    ~NodeObject() override;

    /// The node of that name in this one; said in the log when there is none.
    Q_INVOKABLE NodeObject* control(const QString& name);
    Q_INVOKABLE QString name() const;
    QAbstractListModel* rows();
    QJSValue reached();
    /// The same for a state that is `now`. Said in the log when there is no such state or member.
    Q_INVOKABLE bool isPast(const QString& state, const QString& now, const QString& member);

    Q_INVOKABLE bool press();
    Q_INVOKABLE bool grab();
    Q_INVOKABLE bool slide(double to);
    Q_INVOKABLE bool letGo();
    Q_INVOKABLE bool type(const QString& text);
    /// A finger on a surface: "press", "move", "release" or "cancel", in the surface's own units.
    Q_INVOKABLE bool touch(const QString& phase, double x, double z, int finger = 0);

    Node* node() const { return target; }
    /// Shows QML what has changed since the last time.
    void refresh();

private:
    NodeObject(Node& node, Stage& stage);
    void fieldChanged(NodeField& field) override;
    void shownChanged() override;
    void rowsChanged() override;
    void nodeGone() override;
    void showRows();
    template <class T, class F> bool act(F&& what);

    Node* target;
    Stage& stage;
    NodeModel* model = nullptr;
    std::vector<NodeField*> changed;
    bool shownStale = false, rowsStale = false, waiting = false;
    friend class Stage;
};
