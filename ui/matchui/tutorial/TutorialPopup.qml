import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Popup with a message before or after one of the first lessons.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("heading")

        Column {
            width: parent.width
            spacing: 32

            Item {
                width: parent.width
                height: 300

                Picture {
                    anchors.centerIn: parent
                    width: 460
                    height: width
                    name: "ui/rays.png"
                    visible: screen.isReward
                    RotationAnimator on rotation { from: 0; to: 360; duration: 30000; loops: Animation.Infinite }
                }
                Picture {
                    anchors.centerIn: parent
                    width: 280
                    height: width
                    name: "icons/cup.png"
                    visible: screen.isReward
                    NumberAnimation on scale { from: 0.4; to: 1; duration: 600; easing.type: Theme.spring; easing.overshoot: 2 }
                }
                Item { // a hand that drags a striker
                    anchors.centerIn: parent
                    anchors.verticalCenterOffset: -30
                    visible: !screen.isReward

                    property real progress: 0
                    id: gesture
                    NumberAnimation on progress { from: 0; to: 1; duration: 2600; loops: Animation.Infinite }

                    StrikerFace {
                        x: 150 * Math.sin(gesture.progress * Math.PI * 2)
                        look: "sapphire"
                        diameter: 150
                        yaw: x
                    }
                    PointingHand {
                        x: 150 * Math.sin(gesture.progress * Math.PI * 2)
                        y: 10
                        pressed: true
                    }
                }
            }
            UiText {
                width: parent.width
                control: screen.control("message")
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                size: Theme.body + 4
                lineHeight: 1.1
            }
            UiText {
                width: parent.width
                control: screen.control("fee")
                horizontalAlignment: Text.AlignHCenter
                color: Theme.gold
            }
            Item { width: 1; height: 4 }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 480
                control: screen.control("ContinueBtn")
                caption: screen.control("continuBtn")
            }
        }
    }
}
