import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup in which the player chooses a striker. The upper part shows the striker in use and its qualities.
// Below it are all strikers that the player owns.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 34

            Item {
                width: parent.width
                height: 530

                Rectangle {
                    anchors.fill: parent
                    radius: Theme.radius
                    border { color: Theme.border; width: 3 }
                    gradient: Gradient {
                        GradientStop { position: 0; color: "#2b4488" }
                        GradientStop { position: 1; color: "#0c1632" }
                    }
                }
                Item {
                    anchors.fill: parent
                    anchors.margins: 3
                    clip: true

                    Radiance {
                        anchors.horizontalCenter: parent.left
                        anchors.horizontalCenterOffset: strikerArea.width / 2
                        anchors.verticalCenter: parent.verticalCenter
                        width: 700
                    }
                }
                Item {
                    id: strikerArea
                    anchors { left: parent.left; top: parent.top; bottom: parent.bottom }
                    width: 400

                    StrikerFace {
                        x: parent.width / 2
                        y: parent.height / 2
                        diameter: 300
                        thick: true
                        look: screen.look.split("/")[1] || "sapphire"
                        onLookChanged: landing.restart()
                        NumberAnimation on yaw { from: 0; to: 360; duration: 24000; loops: Animation.Infinite }
                        NumberAnimation on scale { id: landing; running: false; from: 1.25; to: 1; duration: Theme.longDuration; easing.type: Theme.spring }
                    }
                }
                Column {
                    anchors { left: strikerArea.right; right: parent.right; rightMargin: 40; verticalCenter: parent.verticalCenter }
                    spacing: 6

                    UiText {
                        width: parent.width
                        height: 70
                        horizontalAlignment: Text.AlignLeft
                        control: screen.control("strikerName")
                        size: Theme.heading
                        bold: true
                        color: Theme.gold
                    }
                    StrikerQualities {
                        width: parent.width
                        node: screen.control("qualities")
                    }
                }
            }
            Grid {
                anchors.horizontalCenter: parent.horizontalCenter
                columns: Math.min(3, strikers.count)
                spacing: 16

                Repeater {
                    id: strikers
                    model: screen.control("strikers").rows
                    OwnedStriker { width: 290 }
                }
            }
            UiText {
                width: parent.width
                control: screen.control("more")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                color: Theme.secondaryText
            }
        }
    }
}
