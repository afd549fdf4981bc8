import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/competition/parts"

// Popup for a better rank in the league. The rank counts up, and the player's row moves above the rows of the
// overtaken players.
DesignSpace {
    id: view

    readonly property real rowDistance: 152
    // Progress of the player's row: 0 below the overtaken players, 1 above them.
    property real riseProgress: screen.hasRisen ? 1 : 0
    Behavior on riseProgress { NumberAnimation { duration: 1000; easing.type: Easing.InOutCubic } }

    PopupFrame {
        titleControl: screen.control("leagueTitleTxt")
        closeControl: screen.control("closeBtn")
        closesOutside: true
        panelWidth: 1040

        Column {
            width: parent.width
            spacing: 14

            Item {
                width: parent.width
                height: 330

                Radiance {
                    anchors.centerIn: badge
                    width: 620
                }
                Picture {
                    id: badge
                    anchors.right: parent.horizontalCenter
                    anchors.rightMargin: 10
                    anchors.verticalCenter: parent.verticalCenter
                    width: 300
                    height: width
                    name: "league/" + screen.tier + ".png"
                }
                UiText {
                    id: number
                    anchors.left: badge.right
                    anchors.leftMargin: 34
                    anchors.verticalCenter: parent.verticalCenter
                    text: screen.rank
                    size: 150
                    bold: true
                    color: Theme.gold
                    scale: screen.hasRisen ? 1.15 : 1
                    Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring; easing.overshoot: 4 } }
                }
            }
            Item {
                width: parent.width
                height: view.rowDistance * (overtaken.count + 1)

                Repeater {
                    id: overtaken
                    model: screen.control("passed").rows
                    RankCard {
                        required property var node
                        required property int index
                        row: node
                        width: parent.width
                        y: view.rowDistance * (index + view.riseProgress)
                    }
                }
                Repeater {
                    model: screen.control("own").rows
                    RankCard {
                        required property var node
                        row: node
                        width: parent.width
                        z: 1
                        y: view.rowDistance * overtaken.count * (1 - view.riseProgress)
                    }
                }
            }
        }
    }
}
