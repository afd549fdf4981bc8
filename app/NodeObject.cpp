#include "app/NodeObject.h"

#include "app/Stage.h"
#include "platform/App.h"
#include "platform/Surface.h"

#include <QQmlEngine>

namespace {

template <class T> QVariant plain(T value) { return value; }
QVariant plain(const std::string& text) { return QString::fromStdString(text); }
QVariant plain(Vec2 position) { return QVariantList{double(position.x), double(position.z)}; }
template <class T> QVariant plain(const std::vector<T>& items) {
    QVariantList list;
    for (auto& item : items) list.append(plain(item));
    return list;
}

QVariant toVariant(const NodeField::Value& value) {
    return std::visit([](auto& held) { return plain(held); }, value);
}

const QString Shown = QStringLiteral("shown");

} // namespace

// --- NodeModel

// Removes, moves and inserts only the rows that differ. If the whole model were reset, QML would create all
// items again.
void NodeModel::show(const std::vector<NodeObject*>& newNodes) {
    for (size_t i = nodes.size(); i-- > 0;)
        if (std::find(newNodes.begin(), newNodes.end(), nodes[i]) == newNodes.end()) {
            beginRemoveRows({}, int(i), int(i));
            nodes.erase(nodes.begin() + long(i));
            endRemoveRows();
        }
    for (size_t i = 0; i < newNodes.size(); ++i) {
        if (i < nodes.size() && nodes[i] == newNodes[i]) continue;
        auto old = std::find(nodes.begin() + long(i), nodes.end(), newNodes[i]);
        if (old != nodes.end()) {
            int from = int(old - nodes.begin());
            beginMoveRows({}, from, from, {}, int(i));
            std::rotate(nodes.begin() + long(i), old, old + 1);
            endMoveRows();
        } else {
            beginInsertRows({}, int(i), int(i));
            nodes.insert(nodes.begin() + long(i), newNodes[i]);
            endInsertRows();
        }
    }
}

QVariant NodeModel::data(const QModelIndex& index, int) const {
    return QVariant::fromValue<QObject*>(nodes[size_t(index.row())]);
}

// --- NodeObject

NodeObject* NodeObject::objectFor(Node& node, Stage& stage) {
    return node.view ? static_cast<NodeObject*>(node.view) : new NodeObject(node, stage);
}

NodeObject::NodeObject(Node& node, Stage& stage)
    : QQmlPropertyMap(this, &stage), target(&node), stage(stage) {
    QQmlEngine::setObjectOwnership(this, QQmlEngine::CppOwnership);
    node.view = this; // the node notifies its view of all changes
    insert(Shown, node.shown());
    for (auto* f = node.fields(); f; f = f->next) insert(QString::fromLatin1(f->name), toVariant(f->read()));
}

NodeObject::~NodeObject() {
    if (target) target->view = nullptr;
}

NodeObject* NodeObject::control(const QString& name) {
    if (!target) return nullptr;
    if (auto* node = target->node(name.toStdString())) return objectFor(*node, stage);
    stage.logMissing(QString::fromStdString(target->path()) + "." + name);
    return nullptr;
}

QString NodeObject::name() const { return target ? QString::fromUtf8(target->name()) : QString(); }

// Returns a model of the nodes inside this one, for QML lists. It is created when QML first needs it.
QAbstractListModel* NodeObject::rows() {
    if (!model) {
        model = new NodeModel(this);
        showRows();
    }
    return model;
}

QJSValue NodeObject::reached() {
    // `reached` is a JavaScript function, because it reads a field of the node. If C++ read the field, QML
    // wouldn't update bindings when the field changes.
    if (stage.reached.isUndefined())
        stage.reached = qjsEngine(this)->evaluate(
            "(function(state, member) { return this.isPast(state, this[state], member) })");
    return stage.reached;
}

bool NodeObject::isPast(const QString& state, const QString& value, const QString& member) {
    if (!target) return false;
    auto* field = target->field(state.toStdString());
    auto* members = field ? field->enumNames() : nullptr;
    auto wanted = members ? members->valueOf(member.toStdString()) : std::nullopt;
    // Enum members are numbered in their order, so later members have greater values.
    if (wanted) return members->valueOf(value.toStdString()) >= wanted;
    // The node has no such field, or the enum has no such member.
    stage.logMissing(QString::fromStdString(target->path()) + "." + state + " as " + member);
    return false;
}

void NodeObject::showRows() {
    std::vector<NodeObject*> newNodes;
    for (auto* node : target->nodes()) newNodes.push_back(objectFor(*node, stage));
    model->show(newNodes);
}

void NodeObject::queueRefresh() {
    bool isNew = !std::exchange(isQueued, true);
    if (isNew) stage.changedNodes.push_back(this);
}

void NodeObject::fieldChanged(NodeField& field) {
    if (std::find(changedFields.begin(), changedFields.end(), &field) == changedFields.end())
        changedFields.push_back(&field);
    queueRefresh();
}

void NodeObject::shownChanged() {
    shownStale = true;
    queueRefresh();
}

void NodeObject::rowsChanged() {
    rowsStale = true;
    queueRefresh();
}

void NodeObject::nodeDestroyed() {
    target = nullptr;
    changedFields.clear();
    std::erase(stage.changedNodes, this);
    stage.destroyedNodes.push_back(this);
}

void NodeObject::refresh() {
    isQueued = false;
    if (std::exchange(shownStale, false)) insert(Shown, target->shown());
    for (auto* field : std::exchange(changedFields, {}))
        insert(QString::fromLatin1(field->name), toVariant(field->read()));
    if (std::exchange(rowsStale, false) && model) showRows();
}

// Calls `action` with this node in the game's next frame. Returns whether the node can be touched now.
template <class T, class F> bool NodeObject::queueTouch(F&& action) {
    auto* control = dynamic_cast<T*>(target);
    if (!control) return false; // another kind of control, or a destroyed node
    // Queue the touch for the game's next frame, in which all input is processed.
    stage.app().post([ref = Ref<T>(control), action] {
        if (ref) action(*ref);
    });
    return control->canTouch();
}

bool NodeObject::press() {
    if (dynamic_cast<Toggle*>(target)) return queueTouch<Toggle>([](Toggle& t) { t.press(); });
    if (dynamic_cast<Input*>(target)) return queueTouch<Input>([](Input& i) { i.press(); });
    return queueTouch<Button>([](Button& b) { b.press(); });
}
bool NodeObject::grab() {
    return queueTouch<Slider>([](Slider& s) { s.grab(); });
}
bool NodeObject::slide(double to) {
    return queueTouch<Slider>([to](Slider& s) { s.slide(to); });
}
bool NodeObject::letGo() {
    return queueTouch<Slider>([](Slider& s) { s.letGo(); });
}
bool NodeObject::type(const QString& text) {
    insert("text", text); // the typed text, so QML notices if the game changes it in this frame
    return queueTouch<Input>([text = text.toStdString()](Input& i) { i.type(text); });
}
bool NodeObject::touch(const QString& phase, double x, double z, int finger) {
    auto action = phase == "press"    ? Surface::Press
                  : phase == "move"   ? Surface::Move
                  : phase == "cancel" ? Surface::Cancel
                                      : Surface::Release;
    return queueTouch<Surface>([=](Surface& s) { s.touch(action, x, z, finger); });
}
