import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/social/card/parts"

// The player's own profile page.
DesignSpace {
    id: view

    readonly property var card: screen.control("card")
    readonly property var passwordField: screen.control("DebugInputField")
    // How much higher the screen is than the minimum: 0 at 1920 design pixels, 1 from 2400. The items on the
    // page grow with this value.
    readonly property real extraSpaceFactor: Math.min(1, (height / factor - 1920) / 480)

    Backdrop {}
    Item {
        id: page
        anchors.horizontalCenter: parent.horizontalCenter
        anchors.top: bar.bottom
        anchors.bottom: parent.bottom
        width: Math.min(parent.width - 56, 1160)

        // Height that the picture of the board and the statistics can use together.
        readonly property real sharedHeight: height - buttons.height - buttons.anchors.bottomMargin - details.y - 500 - 3 * details.spacing

        Column {
            id: details
            y: 28 + 12 * view.extraSpaceFactor
            width: parent.width
            spacing: 20 + 14 * view.extraSpaceFactor

            PlayerHead {
                id: head
                width: parent.width
                card: view.card
                avatarSize: 330 + 80 * view.extraSpaceFactor
                boardHeight: Math.max(400, Math.min(page.sharedHeight - 320, 2 * ringRadius + 60 + 190 * view.extraSpaceFactor))
                nameSize: Theme.title + 12
            }
            Row { // the player's country, and the number of friends
                anchors.horizontalCenter: parent.horizontalCenter
                height: 56
                spacing: 40

                UiText {
                    id: country
                    width: Math.min(implicitWidth, 520)
                    height: parent.height
                    visible: text !== ""
                    control: screen.control("country")
                    color: Theme.secondaryText

                    Touch {
                        minimumSize: 0
                        shrinks: null
                        control: screen.control("Crashbtn")
                        visible: control.shown
                    }
                }
                Repeater {
                    model: [["buddiesStats", "friends"], ["friendsStats", "globe"]]
                    Row {
                        id: known
                        required property var modelData
                        height: parent.height
                        spacing: 14

                        Picture {
                            anchors.verticalCenter: parent.verticalCenter
                            width: 46
                            height: width
                            name: "signs/" + known.modelData[1] + ".png"
                        }
                        UiText {
                            height: parent.height
                            control: view.card.control(known.modelData[0])
                        }
                    }
                }
            }
            PlayerRecords {
                width: parent.width
                valuesHeight: Math.max(290, Math.min(page.sharedHeight - head.boardHeight, 480))
                node: view.card.control("records")
            }
        }
        Column {
            id: buttons
            anchors.bottom: parent.bottom
            anchors.bottomMargin: 16 + 30 * view.extraSpaceFactor
            width: parent.width
            spacing: 18

            Card {
                visible: login.control.shown
                width: parent.width
                height: 150

                Picture {
                    id: mark
                    anchors.left: parent.left
                    anchors.leftMargin: 28
                    anchors.verticalCenter: parent.verticalCenter
                    width: 76
                    height: width
                    name: "signs/friends.png"
                }
                UiText {
                    anchors.left: mark.right
                    anchors.right: login.left
                    anchors.margins: Theme.gap
                    height: parent.height
                    horizontalAlignment: Text.AlignLeft
                    wrapMode: Text.WordWrap
                    control: screen.control("benefit")
                    size: Theme.small + 2
                }
                UiButton {
                    id: login
                    anchors.right: parent.right
                    anchors.rightMargin: 20
                    anchors.verticalCenter: parent.verticalCenter
                    width: 320
                    height: 112
                    control: screen.control("Login_btn")
                    caption: screen.control("loginText")
                    style: Theme.positive
                    size: Theme.body + 2
                }
            }
            UiButton {
                anchors.horizontalCenter: parent.horizontalCenter
                width: 620
                control: screen.control("editBtn1")
                caption: screen.control("editText")
                sign: "pencil"
            }
            PlayerNumber {
                anchors.horizontalCenter: parent.horizontalCenter
                card: view.card
            }
        }
    }
    Item {
        id: bar
        width: parent.width
        height: 176

        Band { anchors.fill: parent }
        Item {
            anchors.horizontalCenter: parent.horizontalCenter
            width: page.width
            height: parent.height

            IconButton {
                id: back
                anchors.left: parent.left
                anchors.verticalCenter: parent.verticalCenter
                width: 124
                sign: "back"
                control: screen.control("BackBtn")
            }
            Row {
                anchors.centerIn: parent
                spacing: 44

                Repeater {
                    model: [["coins", "CoinShopBtn", "coin"], ["gems", "GemShopBtn", "gem"]]
                    Counter {
                        required property var modelData
                        width: 310
                        height: 84
                        control: screen.control(modelData[0])
                        icon: "icons/" + modelData[2] + ".png"
                        showsPlus: true
                        plusControl: screen.control(modelData[1])
                    }
                }
            }
            IconButton {
                anchors.right: parent.right
                anchors.verticalCenter: parent.verticalCenter
                width: 124
                sign: "settings"
                control: screen.control("settingsBtn")
            }
        }
        UiInput { // a password field for developers, near the top so that the keyboard doesn't cover it
            anchors.horizontalCenter: parent.horizontalCenter
            y: parent.height + 80
            control: view.passwordField
            input.echoMode: TextInput.Password
            onAccepted: screen.control("Crashbtn").press()
        }
    }
}
