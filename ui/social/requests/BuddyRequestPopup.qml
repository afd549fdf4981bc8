import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// A card with a message from another player: a challenge, a friend request, or the news that a friend is
// online.
DesignSpace {
    id: view

    readonly property var looks: ({ Challenge: ["gold", "dark/target"], BuddyRequest: ["blue", "add-friend"],
                                    OnlineStatus: ["green", "person"] })[screen.what]
    readonly property int lineCount: screen.what === "Challenge" ? 2 : 1 // number of lines of the message

    Loader {
        anchors.fill: parent
        active: screen.inMatch
        sourceComponent: Item { RequestStrip { node: screen } }
    }
    CallCard {
        visible: !screen.inMatch
        portrait: screen.control("ProfilePic").source
        frame: screen.control("frameImg").source
        secondsToAnswer: screen.stay
        leaving: screen.leaving
        slideDuration: 500
        acceptButton: screen.control("Accept")
        acceptText: screen.control("acceptText")
        declineButton: screen.control("Decline")
        declineText: screen.control("declineText")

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
            y: view.lineCount > 1 ? -10 : 0
            width: parent.width
            height: view.lineCount > 1 ? 48 : 66
            // By default, an Arabic name would be right-aligned.
            horizontalAlignment: Text.AlignLeft
            control: screen.control("Name")
            size: Theme.heading
            bold: true
            color: Theme.gold
        }
        UiText {
            y: view.lineCount > 1 ? 36 : 70
            width: parent.width
            height: view.lineCount > 1 ? 92 : 56
            horizontalAlignment: Text.AlignLeft
            control: screen.control("message")
        }
    }
}
