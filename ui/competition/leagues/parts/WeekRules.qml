import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Explains the rules of a league week. A column shows which parts of a group are promoted, stay, or are
// relegated.
Column {
    id: rules

    readonly property var groups: [
        { text: "TopText", share: screen.top, color: Theme.green, arrowRotation: 180 },
        { text: "RestText", share: 1 - screen.top - screen.bottom, color: Theme.border, arrowRotation: -90 },
        { text: "BottomText", share: screen.bottom, color: Theme.red, arrowRotation: 0 }
    ]

    spacing: 40

    UiText {
        width: parent.width
        height: 190
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        control: screen.control("how")
        size: Theme.body + 6
    }
    Column {
        width: parent.width
        spacing: 10

        Repeater {
            model: rules.groups

            Rectangle {
                id: part
                required property var modelData
                width: parent.width
                height: 100 + 380 * modelData.share
                radius: 22
                color: Qt.alpha(modelData.color, 0.3)
                border { width: 3; color: modelData.color }

                Rectangle {
                    id: arrow
                    anchors.left: parent.left
                    anchors.leftMargin: 34
                    anchors.verticalCenter: parent.verticalCenter
                    width: 76
                    height: width
                    radius: width / 2
                    color: part.modelData.color

                    Picture {
                        anchors.centerIn: parent
                        visible: part.modelData.arrowRotation >= 0
                        width: 48
                        height: width
                        rotation: part.modelData.arrowRotation
                        name: "signs/down.png"
                    }
                    Rectangle {
                        anchors.centerIn: parent
                        visible: part.modelData.arrowRotation < 0
                        width: 34
                        height: 9
                        radius: 4
                        color: "white"
                    }
                }
                UiText {
                    anchors.left: arrow.right
                    anchors.leftMargin: 28
                    anchors.right: parent.right
                    anchors.rightMargin: 24
                    height: parent.height
                    control: screen.control(part.modelData.text)
                    size: Theme.body + 6
                    bold: true
                }
            }
        }
    }
}
