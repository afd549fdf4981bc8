import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The result screen of an offline match between two teams. A bar at the top shows the player's level,
// experience, coins and gems.
GameOverUIManager {
    id: view

    readonly property var profile: screen.control("profile")
    readonly property var experience: profile.control("txt_xp")

    Card {
        anchors.horizontalCenter: parent.horizontalCenter
        y: view.areSidesShown ? 20 : -height - 40
        width: 1000
        height: 128
        Behavior on y { NumberAnimation { duration: 400; easing.type: Easing.OutCubic } }

        Avatar {
            id: avatar
            anchors.left: parent.left
            anchors.leftMargin: 14
            anchors.verticalCenter: parent.verticalCenter
            width: 112
            portrait: view.profile.control("img_Profile").source
        }
        Column {
            anchors.left: avatar.right
            anchors.leftMargin: 24
            anchors.verticalCenter: parent.verticalCenter
            width: 390
            spacing: 8

            Row {
                spacing: 12
                Rectangle {
                    width: Math.max(height, level.implicitWidth + 20)
                    height: 42
                    radius: height / 2
                    color: Theme.gold
                    UiText {
                        id: level
                        anchors.centerIn: parent
                        control: view.profile.control("txt_level")
                        size: Theme.small
                        bold: true
                        color: Theme.textOnGold
                    }
                }
                UiText {
                    width: Math.min(implicitWidth, 260)
                    height: 42
                    control: view.profile.control("txt_userName")
                    size: 32
                    bold: true
                }
                Text {
                    text: view.profile.control("img_Flag").text
                    visible: view.profile.control("img_Flag").shown
                    textFormat: Text.PlainText
                    font.family: "Noto Color Emoji"
                    font.pixelSize: 32
                }
            }
            FillBar {
                visible: view.experience.shown
                width: parent.width
                height: 38
                color: Theme.deep
                rimWidth: 0
                value: view.profile.img_xp
                UiText {
                    anchors.centerIn: parent
                    text: view.experience.text
                    size: Theme.small - 2
                    bold: true
                }
            }
        }
        Row {
            anchors.right: parent.right
            anchors.rightMargin: 36
            anchors.verticalCenter: parent.verticalCenter
            spacing: 14

            Repeater {
                model: [["icons/coin.png", "txt_coins"], ["icons/gem.png", "txt_gems"]]
                Row {
                    required property var modelData
                    spacing: 8
                    Picture { width: 56; height: width; name: modelData[0] }
                    UiText { width: 120; height: 56; control: view.profile.control(modelData[1]); bold: true }
                }
            }
        }
    }
}
