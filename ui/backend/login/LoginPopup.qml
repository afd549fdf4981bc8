import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that offers to sign in, and shows the gems that the player gets for it.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("Heading")
        closeControl: screen.control("closeBtn")

        Column {
            width: parent.width
            spacing: Theme.gap

            Item {
                width: parent.width
                height: 300

                Picture {
                    anchors.centerIn: parent
                    width: 480
                    height: width
                    name: "ui/rays.png"
                    RotationAnimator on rotation { from: 0; to: 360; duration: 30000; loops: Animation.Infinite }
                }
                Repeater {
                    model: [[-150, 40, 160, -18], [150, 40, 160, 18], [0, 0, 250, 0]]
                    Picture {
                        required property var modelData
                        anchors.centerIn: parent
                        anchors.horizontalCenterOffset: modelData[0]
                        anchors.verticalCenterOffset: modelData[1]
                        width: modelData[2]
                        height: width
                        rotation: modelData[3]
                        name: "icons/gem.png"
                    }
                }
            }
            UiText {
                width: parent.width
                height: 96
                horizontalAlignment: Text.AlignHCenter
                control: screen.control("Get_Gem")
                size: Theme.title
                bold: true
            }
            UiText {
                width: parent.width
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                fontSizeMode: Text.FixedSize
                control: screen.control("Bonus")
                color: Theme.secondaryText
                bottomPadding: 16
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                spacing: Theme.gap

                UiButton {
                    width: 340
                    control: screen.control("mainBtn")
                    caption: screen.control("btnTxt")
                    style: Theme.secondary
                }
                UiButton {
                    width: 470
                    control: screen.control("FbButton")
                    caption: screen.control("FbText")
                    sign: "friends"
                }
            }
        }
    }
}
