import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A podium with the best three players of a ranking. The winner is in the middle, on the highest step.
//   `winners`: a list of C++ `RankRow` objects, the best first.
//   `icons`: see `RankCard`.
Item {
    id: podium

    property var winners
    property var icons: ["icons/coin.png", "icons/gem.png"]
    readonly property var steps: [
        { column: 1, height: 218, avatarWidth: 216, color: "#f4c566", darkColor: "#a5661c" },
        { column: 0, height: 172, avatarWidth: 172, color: "#cdd8ea", darkColor: "#5d6f8e" },
        { column: 2, height: 148, avatarWidth: 172, color: "#d39260", darkColor: "#7a4322" }
    ]

    Repeater {
        model: podium.winners

        Item {
            id: winner

            required property var node
            required property int index
            readonly property var step: podium.steps[index]

            visible: node.shown
            x: step.column * width
            width: podium.width / 3
            height: podium.height

            // Rays of light behind the winner. They don't turn, because an animation would make scrolling the
            // list slower.
            Picture {
                anchors.centerIn: avatar
                visible: winner.index === 0
                width: avatar.width * 2.3
                height: width
                opacity: 0.75
                name: "ui/rays.png"
            }
            Rectangle {
                id: block
                anchors.bottom: parent.bottom
                anchors.bottomMargin: 24
                anchors.horizontalCenter: parent.horizontalCenter
                width: parent.width - 10
                height: winner.step.height
                radius: 18
                gradient: Gradient {
                    GradientStop { position: 0; color: winner.step.color }
                    GradientStop { position: 0.14; color: winner.step.color }
                    GradientStop { position: 0.15; color: Qt.darker(winner.step.color, 1.35) }
                    GradientStop { position: 1; color: winner.step.darkColor }
                }
                UiText {
                    id: number
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: block.height * 0.14
                    height: (gems.visible ? gems.y : block.height) - y
                    text: winner.node.rank
                    size: winner.index === 0 ? 92 : 72
                    bold: true
                }
                Row {
                    id: gems
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: block.height - height - 8
                    visible: winner.node.control("gems").shown
                    height: 44
                    spacing: 8

                    Picture {
                        anchors.verticalCenter: parent.verticalCenter
                        width: 38
                        height: width
                        name: podium.icons[1]
                    }
                    UiText {
                        height: parent.height
                        control: winner.node.control("gems")
                        bold: true
                    }
                }
            }
            Row {
                id: coinsWon
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: block.top
                anchors.bottomMargin: 8
                height: 48
                spacing: 8

                Picture {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 40
                    height: width
                    name: podium.icons[0]
                }
                UiText {
                    height: parent.height
                    control: winner.node.control("coins")
                    bold: true
                }
            }
            Row {
                id: nameRow
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: coinsWon.top
                height: 62
                spacing: 10

                UiText {
                    width: Math.min(implicitWidth, winner.width - 20 - (flag.visible ? flag.width + 10 : 0))
                    height: parent.height
                    control: winner.node.control("name")
                    bold: true
                }
                UiText {
                    id: flag
                    height: parent.height
                    control: winner.node.control("flag")
                }
            }
            Avatar {
                id: avatar
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: nameRow.top
                anchors.bottomMargin: 6
                width: winner.step.avatarWidth
                portrait: winner.node.control("portrait").source
                frame: winner.node.control("frame").source || "brass"

                Touch { control: winner.node.control("card") }
            }
        }
    }
}
