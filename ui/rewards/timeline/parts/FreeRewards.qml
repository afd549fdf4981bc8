import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A row of today's free rewards: the wheels, the daily bonus and the trick shot.
//   `node`: a C++ `FreeRewards`.
//   `paid(from)`: this signal reports that a reward has paid coins.
Item {
    id: shelf

    property var node
    readonly property var otherNames: ["BumperSpinButton", "dailyBonus", "superShotButton"]
    readonly property var rewards: (node.isLuckyFirst ? ["LuckySpinButton", ...otherNames, "DailySpinButton"]
                                                      : ["DailySpinButton", "LuckySpinButton", ...otherNames]).map(name => node.control(name))
    readonly property int shownCount: rewards.filter(one => one.shown).length
    signal paid(Item from)

    height: shownCount > 0 ? 320 : 0

    Row {
        id: row
        opacity: shelf.node.interactable ? 1 : 0.6
        anchors.horizontalCenter: parent.horizontalCenter
        spacing: shelf.shownCount > 4 ? 8 : 16

        Repeater {
            model: shelf.rewards
            FreeCard {
                required property var modelData
                width: Math.min(330, (shelf.width + row.spacing) / Math.max(1, shelf.shownCount) - row.spacing)
                height: shelf.height
                control: modelData
                onPaid: from => shelf.paid(from)
            }
        }
    }
}
