import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The cards of all seven days. The last card is twice as wide, because its gift is the most valuable.
//   `days`: a list of C++ `DayReward` objects.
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
