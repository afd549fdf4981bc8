import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// Popup that sells higher limits for the number of friends and recent players.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"
        panelWidth: 1000

        Column {
            width: parent.width
            spacing: 20

            Repeater {
                model: screen.control("shopContainer").rows
                Card {
                    id: offer
                    required property var node
                    readonly property var price: node.control("price")
                    width: parent.width
                    height: 176

                    Touch {
                        shrinks: null
                        height: offer.height
                        control: offer.node.control("shopItemButton")
                    }
                    Column {
                        anchors.left: parent.left
                        anchors.leftMargin: 32
                        anchors.verticalCenter: parent.verticalCenter

                        Repeater {
                            model: [["buddies", "friends"], ["recents", "clock"]]
                            Row {
                                id: line
                                required property var modelData
                                readonly property var words: offer.node.control(modelData[0])
                                visible: words.shown
                                height: 72
                                spacing: 22

                                Picture {
                                    anchors.verticalCenter: parent.verticalCenter
                                    width: 52
                                    height: width
                                    name: "signs/" + line.modelData[1] + ".png"
                                }
                                UiText {
                                    width: offer.width - 430
                                    height: parent.height
                                    horizontalAlignment: Text.AlignLeft
                                    wrapMode: Text.WordWrap
                                    control: line.words
                                    size: Theme.small + 4
                                }
                            }
                        }
                    }
                    UiButton {
                        id: buy
                        anchors.right: parent.right
                        anchors.rightMargin: 24
                        anchors.verticalCenter: parent.verticalCenter
                        visible: offer.price.shown
                        width: 260
                        height: 118
                        style: Theme.positive
                        caption: offer.price
                        onClicked: offer.node.control("shopItemButton").press()
                    }
                    Spinner {
                        anchors.centerIn: buy
                        visible: offer.node.control("loadingIcon").shown
                    }
                }
            }
        }
    }
}
