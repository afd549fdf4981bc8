#pragma once

#ifndef Q_MOC_RUN // Qt's moc can't parse the whole standard library
#include "platform/Screen.h"
#endif

#include <QAbstractListModel>
#include <QJSValue>
#include <QPointer>
#include <QQmlPropertyMap>

class NodeObject;
class Stage;

/// A list model for a QML `Repeater`. Its rows are the open screens, or the items of a list on a screen. The
/// role `node` returns a row's `NodeObject`.
class NodeModel : public QAbstractListModel {
    Q_OBJECT
public:
    explicit NodeModel(QObject* parent) : QAbstractListModel(parent) {}

    /// Replaces the nodes of the model. Only rows that differ are changed.
    void show(const std::vector<NodeObject*>& newNodes);

    int rowCount(const QModelIndex& parent = {}) const override {
        return parent.isValid() ? 0 : int(nodes.size());
    }
    QVariant data(const QModelIndex& index, int role) const override;
    QHash<int, QByteArray> roleNames() const override { return {{Qt::UserRole, "node"}}; }

private:
    std::vector<NodeObject*> nodes;
};

/// Gives QML access to a node, which is a screen or a part of one. The node's fields are properties, such as
/// `control.text`. The property `shown` is false while the node is hidden. To change the game, QML calls the
/// functions below.
///
/// The value of an enum field is the name of its member, such as "Spin". `screen.reached("entrance",
/// "Crown")` returns whether the field `entrance` has the value `Crown` or a later one.
class NodeObject : public QQmlPropertyMap, public NodeView {
    Q_OBJECT
    Q_PROPERTY(QAbstractListModel* rows READ rows CONSTANT)
    Q_PROPERTY(QJSValue reached READ reached CONSTANT)
public:
    static NodeObject* objectFor(Node& node, Stage& stage);
    ~NodeObject() override;

    /// Returns the control with this name inside the node. If there is none, logs a failure and returns null.
    Q_INVOKABLE NodeObject* control(const QString& name);
    Q_INVOKABLE QString name() const;
    QAbstractListModel* rows();
    QJSValue reached();
    /// Returns whether `value` is `member`, or a later member of the same enum. `state` is the name
    /// of the enum field. Used by `reached`.
    Q_INVOKABLE bool isPast(const QString& state, const QString& value, const QString& member);

    Q_INVOKABLE bool press();
    Q_INVOKABLE bool grab();
    Q_INVOKABLE bool slide(double to);
    Q_INVOKABLE bool letGo();
    Q_INVOKABLE bool type(const QString& text);
    /// Passes a finger's touch on a surface to the game. Returns false if the surface can't be touched now.
    /// `phase` is "press", "move", "release" or "cancel". `x` and `z` are in the surface's own units.
    Q_INVOKABLE bool touch(const QString& phase, double x, double z, int finger = 0);

    Node* node() const { return target; }
    /// Updates all QML properties whose fields have changed since the last call.
    void refresh();

private:
    NodeObject(Node& node, Stage& stage);
    void fieldChanged(NodeField& field) override;
    void shownChanged() override;
    void rowsChanged() override;
    void nodeDestroyed() override;
    void showRows();
    /// Makes the stage call `refresh` before it draws the next frame.
    void queueRefresh();
    template <class T, class F> bool queueTouch(F&& action);

    Node* target;
    Stage& stage;
    NodeModel* model = nullptr;
    std::vector<NodeField*> changedFields;
    bool shownStale = false, rowsStale = false, isQueued = false;
    friend class Stage;
};
