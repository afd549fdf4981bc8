import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// An unfinished popup for private rooms, with a row of bets. Only developers can open it.
DesignSpace {
    PopupFrame {
        titleControl: screen.control("title")
        closeControl: screen.control("closeBtn")
        emblem: "friends"

        Column {
            id: page
            width: parent.width
            spacing: 36

            Row {
                LayoutMirroring.enabled: false
                LayoutMirroring.childrenInherit: true
                spacing: (page.width - 750) / 2

                IconButton {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 125
                    sign: "back"
                    control: screen.control("PreviousBet")
                }
                Item { // `scrollPosition`, `scrollTo` and `reveal` work as in `Scroller`
                    id: betList
                    property real scrollPosition: 250 * screen.currentPosition
                    function scrollTo(length) { scrollPosition = length }
                    function reveal(item) { scrollTo(item.mapToItem(entries, 0, 0).x) }

                    width: 500
                    height: 200
                    clip: true

                    Row {
                        id: entries
                        x: -betList.scrollPosition

                        Repeater {
                            model: screen.control("container").rows
                            UiText {
                                required property var node
                                width: 250
                                height: 200
                                leftPadding: 12
                                wrapMode: Text.WordWrap
                                control: node.control("text")
                            }
                        }
                    }
                }
                IconButton {
                    anchors.verticalCenter: parent.verticalCenter
                    width: 125
                    sign: "forward"
                    control: screen.control("NextBet")
                }
            }
            Repeater {
                model: [["CreateRoom", "createText", "plus"], ["JoinRoom", "joinText", "search"]]
                UiButton {
                    required property var modelData
                    width: page.width
                    style: Theme.secondary
                    sign: modelData[2]
                    control: screen.control(modelData[0])
                    caption: screen.control(modelData[1])
                }
            }
        }
    }
}
