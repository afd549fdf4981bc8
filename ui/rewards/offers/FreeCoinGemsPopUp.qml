import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// Popup that offers coins and gems for watching videos. It shows how much the player can still earn today.
// Each button shows the reward for the next video.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        closesOutside: true
        undimmed: flight.running

        Item {
            id: both
            readonly property bool areBoth: screen.control("coins").shown && screen.control("gems").shown
            // True once the player has got a reward in this popup. Layout changes are animated only after
            // that.
            readonly property bool havePaid: screen.control("coins").paid + screen.control("gems").paid > 0
            readonly property real half: (width - 28) / 2
            width: parent.width
            height: childrenRect.height

            Repeater {
                model: [["coins", "icons/coin.png", "shop/coins-3.jpg"], ["gems", "icons/gem.png", "shop/gems-1.jpg"]]
                Column {
                    id: series

                    required property var modelData
                    required property int index
                    readonly property var node: screen.control(modelData[0])
                    readonly property int paid: node.paid

                    onPaidChanged: if (paid > 0) {
                        prize.cheer()
                        flight.fly(prize, modelData[1], Purses[modelData[0]])
                    }

                    visible: node.shown
                    x: both.areBoth ? index * (both.half + 28) : (both.width - 600) / 2
                    width: both.areBoth ? both.half : 600
                    Behavior on x {
                        enabled: both.havePaid
                        NumberAnimation { duration: Theme.longDuration; easing.type: Easing.OutQuad }
                    }
                    Behavior on width {
                        enabled: both.havePaid
                        NumberAnimation { duration: Theme.longDuration; easing.type: Easing.OutQuad }
                    }
                    spacing: 28

                    Prize {
                        id: prize
                        width: parent.width
                        height: 470
                        picture: series.modelData[2]
                        amount: series.node.control("amount")
                        note: series.node.control("videos")
                    }
                    UiButton {
                        width: parent.width
                        style: Theme.positive
                        size: Theme.title
                        sign: "video"
                        caption: series.node.control("next")
                        control: series.node.control("watchBtn")

                        Spinner {
                            anchors.centerIn: parent
                            visible: series.node.control("adLoading").shown
                        }
                    }
                }
            }
        }
    }
    CoinFlight { id: flight }
}
