import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The button of a level on the map, centred on this item's position.
//   `node`: a C++ `LevelButton`.
//   `isBoss`: true for a boss level.
Item {
    id: level

    required property var node
    property bool isBoss: false
    readonly property bool isCurrent: node.state === "Current"
    readonly property bool isLocked: node.state === "Locked"

    Loader { // glow and expanding rings around the next level to play
        active: level.isCurrent
        sourceComponent: Item {
            id: rings
            property real progress: 0
            NumberAnimation on progress { running: level.visible; loops: Animation.Infinite; from: 0; to: 1; duration: 1500 }

            Picture {
                anchors.centerIn: parent
                width: body.width * 1.9
                height: width
                name: "ui/glow-gold.png"
                opacity: 0.8 + 0.2 * Math.cos(rings.progress * 2 * Math.PI)
            }
            Rectangle {
                anchors.centerIn: parent
                width: body.width * (0.8 + 0.6 * Math.sqrt(rings.progress))
                height: width
                radius: width / 2
                color: "transparent"
                border { color: Theme.text; width: 7 }
                opacity: 1 - rings.progress
            }
        }
    }
    Item {
        id: body
        readonly property var control: level.node.control("button")
        anchors.centerIn: parent
        width: level.isBoss ? 380 : level.isCurrent ? 236 : 192
        height: width

        Picture {
            anchors.fill: parent
            name: "map/level-" + (level.isBoss ? (level.isLocked ? "boss-locked" : "boss")
                                               : level.isLocked ? "grey" : level.isCurrent ? "green" : "blue") + ".png"
        }
        Loader {
            anchors.fill: parent
            sourceComponent: level.isBoss ? crowned : numbered
        }
        LevelStars {
            x: body.width / 2
            y: level.isBoss ? 428 : 158
            visible: level.node.stars > 0
            count: level.node.stars
            size: level.isBoss ? 84 : 64
            arcHeight: level.isBoss ? 0 : 14
        }
        Picture {
            x: (body.width - width) / 2
            y: level.isBoss ? 206 : 122
            visible: level.isLocked
            width: level.isBoss ? 72 : 56
            height: width
            name: "signs/lock.png"
        }
        Touch { control: body.control }
    }
    Component {
        id: numbered
        UiText {
            bottomPadding: body.height * 0.09
            horizontalAlignment: Text.AlignHCenter
            text: level.node.control("DisplayNumber").text
            size: body.width * [0.36, 0.34, 0.27, 0.2][Math.min(text.length, 4) - 1]
            fontSizeMode: Text.FixedSize
            bold: true
            color: level.isLocked ? "#9aa1b4" : Theme.text
        }
    }
    Component {
        id: crowned
        Item {
            Rectangle { // background of a boss level's stars
                x: (body.width - width) / 2
                y: 340
                visible: level.node.stars > 0
                width: 280
                height: 142
                radius: 40
                color: "#2a040c"
                border { color: Theme.gold; width: 3 }
            }
            Picture {
                x: (body.width - width) / 2
                y: 58
                width: 210
                height: width
                name: "icons/crown.png"
                opacity: level.isLocked ? 0.45 : 1
            }
            Picture {
                x: (body.width - width) / 2
                y: 262
                width: 600
                height: width * 375 / 1620
                name: "ui/ribbon-red.png"

                UiText {
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -12
                    width: 380
                    height: 76
                    horizontalAlignment: Text.AlignHCenter
                    control: level.node.control("DisplayNumber")
                    size: Theme.heading
                    bold: true
                }
            }
        }
    }
}
