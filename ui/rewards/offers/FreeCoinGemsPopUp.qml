import QtQuick
import "qrc:/ui"
import "qrc:/ui/backend/profile/parts"
import "qrc:/ui/controls"
import "parts"

// What is left of today's videos for coins and for gems. Each button says what the next one brings.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "gift"
        leaving: screen.leaving
        light: true
        lifted: flight.running

        Row {
            id: both
            readonly property bool areBoth: screen.control("coins").shown && screen.control("gems").shown
            anchors.horizontalCenter: parent.horizontalCenter
            spacing: 28
            move: Transition { NumberAnimation { property: "x"; duration: Theme.calm; easing.type: Easing.OutQuad } }

            Repeater {
                model: [["coins", "icons/coin.png", "shop/coins-3.jpg"], ["gems", "icons/gem.png", "shop/gems-1.jpg"]]
                Column {
                    id: series

                    required property var modelData
                    readonly property var node: screen.control(modelData[0])
                    readonly property int paid: node.paid

                    onPaidChanged: if (paid > 0) {
                        prize.cheer()
                        flight.fly(prize, modelData[1], Purses[modelData[0]])
                    }

                    visible: node.shown
                    width: both.areBoth ? (both.parent.width - both.spacing) / 2 : 600
                    Behavior on width { NumberAnimation { duration: Theme.calm; easing.type: Easing.OutQuad } }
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
