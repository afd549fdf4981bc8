import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The seven days, the last of them wide: its gift is worth the way.
//   days: a model of them
Item {
    id: week

    property var days
    readonly property int gap: 14
    readonly property real wide: (width - 3 * gap) / 4

    height: 2 * 230 + gap

    Repeater {
        model: week.days
        WeekDay {
            required property var node
            required property int index
            readonly property bool isLast: index === 6
            readonly property real place: index % 4 * (week.wide + week.gap)

            x: LayoutMirroring.enabled ? week.width - place - width : place
            y: index < 4 ? 0 : 230 + week.gap
            width: isLast ? 2 * week.wide + week.gap : week.wide
            height: 230
            day: node
            promised: isLast
        }
    }
}
