import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The bar at the top of the home screen: the player's portrait, name and level progress, coins and gems, and
// the settings button. Children are placed below the level progress, at the bar's lower edge.
//   `node`: the C++ object of the bar.
Item {
    id: bar

    default property alias notes: edge.data
    property var node
    readonly property var player: node.control("player")

    height: 216
    Component.onCompleted: Purses.flightLayer = bar

    Band { anchors.fill: parent }
    Item {
        anchors.horizontalCenter: parent.horizontalCenter
        width: Math.min(parent.width, 1360) - 48
        height: parent.height

        Avatar {
            id: avatar
            readonly property var control: bar.node.control("ProfileBtn")
            anchors.left: parent.left
            y: 16
            width: 172
            portrait: bar.player.control("portrait").source
            frame: bar.player.control("frameImg").source || "brass"
            level: Number(bar.node.control("level").text)

            Picture {
                anchors.right: parent.right
                anchors.rightMargin: -10
                visible: bar.node.powerUp
                width: 68
                height: width
                name: "icons/bolt-blue.png"
            }
            Touch {
                visible: avatar.control.shown
                control: avatar.control
            }
        }
        Row {
            anchors.left: avatar.right
            anchors.leftMargin: 22
            y: 40
            spacing: 10

            UiText {
                id: name
                width: Math.min(measure.advanceWidth + 4, xp.width - (flag.visible ? flag.width + 10 : 0))
                height: 64
                // Otherwise Qt would align Arabic names to the right, away from the portrait.
                horizontalAlignment: Text.AlignLeft
                control: bar.player.control("userName")
                size: Theme.body + 6
                bold: true
                TextMetrics {
                    id: measure
                    text: name.text
                    font: name.font
                }
            }
            UiText {
                id: flag
                height: 64
                control: bar.node.control("flag")
            }
        }
        Item {
            id: xp
            anchors.left: avatar.right
            anchors.leftMargin: 20
            y: 116
            width: Math.min(420, parent.width - 712)
            height: 48

            NinePatch {
                anchors.fill: parent
                name: "track"
                slice: 21
                sourceHeight: 44
            }
            NinePatch {
                anchors.left: parent.left
                visible: bar.node.xpProgress > 0
                width: height + (parent.width - height) * bar.node.xpProgress
                height: parent.height
                name: "fill-green"
                slice: 22
                sourceHeight: 44
            }
            UiText {
                anchors.fill: parent
                horizontalAlignment: Text.AlignHCenter
                control: bar.node.control("xp")
                size: Theme.small - 2
                style: Text.Raised
                styleColor: "#a0000000"
            }
        }
        Column {
            anchors.right: settings.left
            anchors.rightMargin: 20
            y: 22
            spacing: 12

            Repeater {
                model: [["coins", "CoinShopBtn", "coin"], ["gems", "GemShopBtn", "gem"]]
                Item {
                    id: purse
                    required property var modelData
                    readonly property var control: bar.node.control(modelData[1])
                    width: 324
                    height: 80
                    Component.onCompleted: Purses[modelData[0]] = purse

                    Counter {
                        anchors.fill: parent
                        control: bar.node.control(purse.modelData[0])
                        icon: "icons/" + purse.modelData[2] + ".png"
                        showsPlus: purse.control.shown
                    }
                    // Limits the touch area to this counter, because the other counter is close.
                    Touch {
                        minimumSize: 92
                        shrinks: null
                        control: purse.control
                        visible: control.shown
                    }
                }
            }
        }
        IconButton {
            id: settings
            anchors.right: parent.right
            anchors.verticalCenter: parent.verticalCenter
            width: 124
            sign: "settings"
            control: bar.node.control("SettingBtn")
        }
        Item {
            id: edge
            anchors.left: xp.left
            anchors.right: xp.right
            y: bar.height
        }
    }
}
