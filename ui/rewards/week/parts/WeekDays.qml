import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The cards of all seven days. The last card is twice as wide, because its gift is the most valuable.
//   `days`: a list of C++ `DayReward` objects.
Item {
    id: week

    property var days
    readonly property int gap: 14
    readonly property real cardWidth: (width - 3 * gap) / 4

    height: 2 * 230 + gap

    Repeater {
        model: week.days
        WeekDay {
            required property var node
            required property int index
            readonly property real cardX: index % 4 * (week.cardWidth + week.gap)

            x: LayoutMirroring.enabled ? week.width - cardX - width : cardX
            y: index < 4 ? 0 : 230 + week.gap
            width: isLast ? 2 * week.cardWidth + week.gap : week.cardWidth
            height: 230
            day: node
            isLast: index === 6
        }
    }
}
