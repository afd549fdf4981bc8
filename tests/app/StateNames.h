#pragma once

#include "platform/Node.h"

#include <QDir>
#include <QFile>
#include <QRegularExpression>

#include <algorithm>
#include <map>
#include <set>

/// Finds misspelled states (enum values) in QML files, such as `stage === "Wiat"`. QML itself reports no
/// error for them.
class StateNames {
public:
    explicit StateNames(const Node& screen) { collect(screen); }

    /// Returns all faults in a QML file and in the types that it uses.
    std::vector<std::string> faultsIn(const QString& file) {
        read(file);
        return faults;
    }
    /// Returns comparisons with a field that no checked screen has, such as `stagee === "Wait"`.
    static std::set<std::string> unknownFields() {
        std::set<std::string> neverKnown;
        std::ranges::set_difference(unknown, known, std::inserter(neverKnown, neverKnown.end()));
        return neverKnown;
    }

private:
    void collect(const Node& in) {
        for (auto* field = in.fields(); field; field = field->next)
            if (auto* members = field->enumNames()) states[field->name].insert(members);
        for (auto* inner : in.nodes()) collect(*inner);
    }

    void read(const QString& path) {
        QFile file(path);
        if (!seen.insert(path).second || !file.open(QFile::ReadOnly)) return;
        auto text = QString::fromUtf8(file.readAll()).remove(QRegularExpression("//.*"));
        check(path, text);

        // Read the QML files of all types that this file uses. They are in this file's folder or in an
        // imported one.
        QDir own = QFileInfo(path).dir();
        std::vector<QString> folders{own.path()};
        each(text, R"re(import "(?:qrc:/)?([^"]+)")re", [&](auto& found) {
            auto folder = found.captured(1);
            folders.push_back(folder.startsWith("ui") ? folder : QDir::cleanPath(own.filePath(folder)));
        });
        each(text, R"(\b([A-Z]\w+) \{)", [&](auto& found) {
            for (auto& folder : folders) read(folder + "/" + found.captured(1) + ".qml");
        });
    }

    void check(const QString& path, const QString& text) {
        // Finds states in QML code such as `stage === "Wait"` and `reached("stage", "Wait")`.
        auto pair = [&](auto& found) { compare(path, found.captured(1), found.captured(2)); };
        each(text, R"re((\w+) [!=]==? "(\w+)")re", pair);
        each(text, R"re(reached\("(\w+)", "(\w+)")re", pair);
        each(text, R"re((\w+): "(\w+)")re", [&](auto& found) {
            if (states.contains(found.captured(1).toStdString())) pair(found);
        });
        // Finds the keys in ({ Spin: ..., Claim: ... })[screen.stage].
        each(text, R"(\(\{((?:[^{}]|\{[^{}]*\})*)\}\)\[(?:\w+\.)*(\w+)\])", [&](auto& list) {
            auto keys = list.captured(1).remove(QRegularExpression(R"re(\{[^{}]*\}|"[^"]*")re"));
            each(keys, R"((\w+):)", [&](auto& key) { compare(path, list.captured(2), key.captured(1)); });
        });

        for (auto& [name, members] : states) {
            auto state = QString::fromStdString(name);
            auto forbid = [&](QString pattern, const char* why) {
                each(text, pattern.replace("STATE", R"((?<![\w".])(?:\w+\.)*)" + state + R"((?![\w".(:]))"),
                     [&](auto& found) { fault(path, found.captured().trimmed() + ": " + why); });
            };
            forbid(R"(STATE [=!]==? -?\d)", "a state is no number");
            forbid(R"(STATE [<>]|[<>]=? STATE)", "use `reached` to compare the order");
            forbid(R"(\]\[STATE\])", "a state is no index");
            forbid(R"(!STATE|[:(] ?STATE (\?|&&))", "a state is always true");
            each(text, R"((\w+): (?:\w+\.)+)" + state + R"(\s*$)", [&](auto& found) {
                if (found.captured(1) != state)
                    fault(path, found.captured().trimmed() + ": the property must have the state's name");
            });
        }
    }

    void compare(const QString& path, const QString& state, const QString& name) {
        auto members = states.find(state.toStdString());
        auto comparison = (path + ": " + state + " as " + name).toStdString();
        if (members == states.end()) {
            if (name[0].isUpper()) unknown.insert(comparison);
            return;
        }
        known.insert(comparison);
        if (std::ranges::none_of(members->second,
                                 [&](auto* one) { return one->valueOf(name.toStdString()).has_value(); }))
            fault(path, state + " is never " + name);
    }

    void fault(const QString& path, const QString& what) {
        faults.push_back((path + ": " + what).toStdString());
    }

    template <class F> static void each(const QString& text, const QString& pattern, F&& act) {
        QRegularExpression all(pattern, QRegularExpression::MultilineOption);
        for (auto it = all.globalMatch(text); it.hasNext();) {
            auto found = it.next();
            act(found);
        }
    }

    std::map<std::string, std::set<const EnumNames*>> states;
    std::set<QString> seen;
    std::vector<std::string> faults;
    /// Comparisons with fields that a checked screen doesn't have, and with fields that one has. Parts that
    /// several screens use can be in both.
    inline static std::set<std::string> unknown, known;
};
