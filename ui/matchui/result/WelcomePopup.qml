import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"

// Popup that greets a player who has signed in, and gives them gems.
DesignSpace {
    readonly property bool granted: screen.granted

    onGrantedChanged: if (granted) flight.fly(gift, "icons/gem.png", Purses.gems || purse)

    PopupFrame {
        titleControl: screen.control("text")
        closeControl: screen.control("closeBtn")
        leaving: screen.leaving || granted

        Column {
            width: parent.width
            spacing: 32

            Item {
                width: parent.width
                height: 320

                Picture {
                    anchors.centerIn: parent
                    width: 520
                    height: width
                    name: "ui/rays.png"
                    RotationAnimator on rotation { from: 0; to: 360; duration: 30000; loops: Animation.Infinite }
                }
                Picture {
                    id: gift
                    anchors.centerIn: parent
                    width: 280
                    height: width
                    name: screen.hasGift ? "icons/gem.png" : "icons/crown.png"
                    SequentialAnimation on scale {
                        NumberAnimation { from: 0.3; to: 1; duration: 600; easing.type: Theme.spring; easing.overshoot: 2 }
                        SequentialAnimation {
                            loops: Animation.Infinite
                            NumberAnimation { to: 1.06; duration: 900; easing.type: Easing.InOutSine }
                            NumberAnimation { to: 1; duration: 900; easing.type: Easing.InOutSine }
                        }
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
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 520
                control: screen.control("ClaimBtn")
                caption: screen.control("ClaimText")
                icon: screen.hasGift ? "icons/gem.png" : ""
            }
        }
    }
    Counter { // the player's gems, shown only if the screen below doesn't show them
        id: purse
        anchors.right: parent.right
        anchors.rightMargin: 48
        y: 48
        visible: screen.hasGift && !Purses.gems
        control: screen.control("gems")
        icon: "icons/gem.png"
    }
    CoinFlight { id: flight }
}
