import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Somebody wants something of the player: to play, or to be his friend. Or a friend has just come.
DesignSpace {
    id: view

    readonly property var looks: ({ Challenge: ["gold", "dark/target"], BuddyRequest: ["blue", "add-friend"],
                                    OnlineStatus: ["green", "person"] })[screen.what]

    Loader {
        anchors.fill: parent
        active: screen.inMatch
        sourceComponent: Item { RequestStrip { node: screen } }
    }
    CallCard {
        visible: !screen.inMatch
        portrait: screen.control("ProfilePic").source
        frame: screen.control("frameImg").source
        stay: screen.stay
        leaving: screen.leaving
        slide: 500
        yes: screen.control("Accept")
        yesText: screen.control("acceptText")
        no: screen.control("Decline")
        noText: screen.control("declineText")

        badge: Picture {
            anchors.fill: parent
            name: "ui/round-" + view.looks[0] + ".png"

            Picture {
                anchors.centerIn: parent
                width: parent.width * 0.55
                height: width
                name: "signs/" + view.looks[1] + ".png"
            }
        }
        UiText {
            anchors.left: parent.left
            anchors.right: price.left
            anchors.rightMargin: 16
            height: 66
            horizontalAlignment: Text.AlignLeft // as the card reads, whatever the name's own writing
            control: screen.control("Name")
            size: Theme.heading
            strong: true
            color: Theme.gold
        }
        Rectangle { // what a challenge is about
            id: price
            anchors.right: parent.right
            y: 4
            width: visible ? amount.width + 88 : 0
            height: 60
            visible: screen.control("coins").shown
            radius: height / 2
            color: Theme.deep
            border.width: 2
            border.color: Theme.edge

            Picture {
                anchors.left: parent.left
                anchors.leftMargin: 10
                anchors.verticalCenter: parent.verticalCenter
                width: 46
                height: width
                name: "icons/coin.png"
            }
            UiText {
                id: amount
                anchors.right: parent.right
                anchors.rightMargin: 22
                height: parent.height
                control: screen.control("coins")
                strong: true
            }
        }
        UiText {
            y: 70
            width: parent.width
            height: 56
            horizontalAlignment: Text.AlignLeft
            control: screen.control("message")
        }
    }
}
