import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Explains how a tournament is scored, and lists the prizes, such as the prize for the top 10%.
//   `node`: a C++ `RewardClasses`.
Column {
    id: view

    property var node
    readonly property var medals: [Theme.gold, "#cdd8ea", "#d39260", Theme.border]

    spacing: 18

    UiText {
        width: parent.width
        height: 130
        horizontalAlignment: Text.AlignHCenter
        wrapMode: Text.WordWrap
        control: view.node.control("how")
        size: Theme.body + 2
    }
    Repeater {
        model: ["_firstHeadingText", "_secondHeadingText", "_thirdHeadingText", "_forthHeadingText"]
        Card {
            id: step
            required property int index
            required property string modelData
            width: view.width
            height: 124
            chosen: index === 0

            Rectangle {
                id: medal
                anchors.left: parent.left
                anchors.leftMargin: 24
                anchors.verticalCenter: parent.verticalCenter
                width: 76
                height: width
                radius: width / 2
                color: view.medals[step.index]
                border { width: 5; color: Qt.lighter(color, 1.25) }

                Picture {
                    anchors.centerIn: parent
                    width: 42
                    height: width
                    name: "signs/" + (step.index < 3 ? "dark/" : "") + "trophy.png"
                }
            }
            UiText {
                anchors.left: medal.right
                anchors.leftMargin: 24
                anchors.right: parent.right
                anchors.rightMargin: 24
                height: parent.height
                wrapMode: Text.WordWrap
                control: view.node.control(step.modelData)
                size: Theme.body + 2
                bold: step.index === 0
            }
        }
    }
}
