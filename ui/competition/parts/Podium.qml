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
        { at: 1, high: 218, face: 216, color: "#f4c566", deep: "#a5661c" },
        { at: 0, high: 172, face: 172, color: "#cdd8ea", deep: "#5d6f8e" },
        { at: 2, high: 148, face: 172, color: "#d39260", deep: "#7a4322" }
    ]

    Repeater {
        model: podium.winners

        Item {
            id: place

            required property var node
            required property int index
            readonly property var step: podium.steps[index]

            visible: node.shown
            x: step.at * width
            width: podium.width / 3
            height: podium.height

            // Rays of light behind the winner. They don't turn, because an animation would make scrolling the
            // list slower.
            Picture {
                anchors.centerIn: face
                visible: place.index === 0
                width: face.width * 2.3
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
                height: place.step.high
                radius: 18
                gradient: Gradient {
                    GradientStop { position: 0; color: place.step.color }
                    GradientStop { position: 0.14; color: place.step.color }
                    GradientStop { position: 0.15; color: Qt.darker(place.step.color, 1.35) }
                    GradientStop { position: 1; color: place.step.deep }
                }
                UiText {
                    id: number
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: block.height * 0.14
                    height: (gems.visible ? gems.y : block.height) - y
                    text: place.node.rank
                    size: place.index === 0 ? 92 : 72
                    bold: true
                }
                Row {
                    id: gems
                    anchors.horizontalCenter: parent.horizontalCenter
                    y: block.height - height - 8
                    visible: place.node.control("gems").shown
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
                        control: place.node.control("gems")
                        bold: true
                    }
                }
            }
            Row {
                id: won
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
                    control: place.node.control("coins")
                    bold: true
                }
            }
            Row {
                id: who
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: won.top
                height: 62
                spacing: 10

                UiText {
                    width: Math.min(implicitWidth, place.width - 20 - (flag.visible ? flag.width + 10 : 0))
                    height: parent.height
                    control: place.node.control("name")
                    bold: true
                }
                UiText {
                    id: flag
                    height: parent.height
                    control: place.node.control("flag")
                }
            }
            Avatar {
                id: face
                anchors.horizontalCenter: parent.horizontalCenter
                anchors.bottom: who.top
                anchors.bottomMargin: 6
                width: place.step.face
                portrait: place.node.control("portrait").source
                frame: place.node.control("frame").source || "brass"

                Touch { control: place.node.control("card") }
            }
        }
    }
}
