import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a player on the versus screen, with the portrait, the name and some statistics. During the
// search, random faces roll by in the card. In a flat card, the text is beside the portrait. In a tall card,
// it is below the portrait.
//   `node`: a C++ `MatchMakerPlayerUI`.
//   `portrait`: the size of the portrait with its frame.
//   `isTall`: true for a tall card.
//   `isOpponent`: true for an opponent, whose card is red.
//   `atRight`: true if the portrait is on the right.
//   `caption`: the text that is shown while faces roll by.
//   `emptyContent`: a component that is shown if there is no player. It can use `parent.node`.
//   `panel`: the panel beside the board into which the card changes, see `Places.panels`.
//   `panelProgress`: the progress of this change, from 0 to 1.
Item {
    id: card

    property var node
    property real portrait: 400
    property bool isTall: false
    property bool isOpponent: false
    property bool atRight: false
    property string caption: ""
    property Component emptyContent: null
    property Item panel: null
    property real panelProgress: 0

    readonly property bool mirrored: atRight !== LayoutMirroring.enabled
    readonly property string reel: node.reel
    readonly property bool isKnown: reel === "Known"
    // True if the player was found while the card was visible, and wasn't known from the start.
    property bool wasFound: false
    onReelChanged: if (node.reached("reel", "Landing")) wasFound = true

    // Returns a value between the card's own layout and that of the panel, depending on `panelProgress`.
    // `cardValue` is the value in the card. `panelItem` is the matching item in the panel, and `name` the name
    // of its property.
    function blend(cardValue, panelItem, name) {
        if (panelProgress === 0 || !panel) return cardValue
        const isPosition = name === "x" || name === "y"
        const panelValue = isPosition ? mapFromItem(panelItem, 0, 0)[name] : panelItem[name] * panelItem.scale
        return cardValue + (panelValue - cardValue) * panelProgress
    }

    height: portrait + (isTall ? 196 : 0)
    opacity: panel ? 1 : 1 - 2 * panelProgress
    visible: node.shown && opacity > 0

    NinePatch {
        id: plate

        readonly property Item panelCard: card.panel ? card.panel.card : null
        readonly property real sideInset: card.isTall ? 0 : card.portrait * 0.4
        readonly property real topInset: card.isTall ? card.portrait * 0.46 : (card.portrait - 290) / 2 + 10

        x: card.blend(card.mirrored ? 0 : sideInset, panelCard, "x")
        y: card.blend(topInset, panelCard, "y")
        width: card.blend(card.width - sideInset, panelCard, "width")
        height: card.blend(card.isTall ? card.height - topInset : 290, panelCard, "height")
        name: card.isOpponent ? "card-boss-level" : "card-gold"
        slice: 66
        margin: 20

        NinePatch { // the usual background of panels beside the board, which replaces the red card
            anchors.fill: parent
            visible: opacity > 0
            opacity: card.isOpponent ? 2 * card.panelProgress - 1 : 0
            name: "card-gold"
            slice: 66
            margin: 20
        }
        Loader {
            anchors.fill: parent
            active: card.isKnown && card.wasFound
            sourceComponent: Glint { delay: 150 }
        }
        Item {
            id: statistics

            readonly property real inset: card.portrait * 0.6 + 14

            x: card.isTall ? 18 : card.mirrored ? 36 : inset
            y: card.isTall ? parent.height - height - 18 : 24
            width: parent.width - (card.isTall ? 36 : inset + 36)
            height: card.isTall ? 160 : 242
            visible: opacity > 0
            opacity: 1 - 4 * card.panelProgress

            UiText {
                anchors.fill: parent
                visible: card.reel === "Rolling" || card.reel === "Landing"
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                text: card.caption
                size: card.isTall ? Theme.body : Theme.heading
            }
            Loader {
                readonly property var node: card.node
                anchors.fill: parent
                visible: card.reel === "Nobody"
                sourceComponent: card.emptyContent
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                height: card.isTall ? 72 : 116
                spacing: 14
                visible: card.isKnown

                UiText {
                    width: Math.min(implicitWidth, statistics.width - (flag.visible ? flag.width + 14 : 0))
                    height: parent.height
                    control: card.node.control("nameTxt")
                    size: card.isTall ? Theme.heading : Theme.title + 4
                    bold: true
                }
                Text {
                    id: flag
                    readonly property var control: card.node.control("Flag")
                    anchors.verticalCenter: parent.verticalCenter
                    visible: control.shown
                    text: control.text
                    textFormat: Text.PlainText
                    font.pixelSize: card.isTall ? 40 : 52
                }
            }
            Row {
                anchors.bottom: parent.bottom
                width: parent.width
                height: card.isTall ? 84 : 112
                spacing: 14
                visible: card.isKnown

                Repeater {
                    model: [["signs/dark/flame.png", "winStreak"], ["signs/dark/trophy.png", "winRateValue"]]
                    NinePatch {
                        id: statistic
                        required property var modelData
                        required property int index

                        visible: index < card.node.factsShown
                        width: (parent.width - parent.spacing) / 2
                        height: parent.height
                        name: "tray"
                        slice: 44

                        // Shrinks a statistic of the player to its normal size, as if it were stamped onto
                        // the card.
                        NumberAnimation on scale {
                            running: statistic.visible && card.wasFound && !card.isTall
                            from: 1.8
                            to: 1
                            duration: 300
                            easing.type: Easing.OutQuart
                        }
                        Row {
                            anchors.centerIn: parent
                            spacing: 10
                            Picture {
                                anchors.verticalCenter: parent.verticalCenter
                                width: card.isTall ? 42 : 56
                                height: width
                                name: statistic.modelData[0]
                            }
                            UiText {
                                width: Math.min(implicitWidth, statistic.width - (card.isTall ? 74 : 92))
                                height: statistic.height - 16
                                control: card.node.control(statistic.modelData[1])
                                size: card.isTall ? Theme.body + 2 : Theme.heading
                                bold: true
                                color: Theme.textOnGold
                            }
                        }
                    }
                }
            }
        }
    }
    Item {
        id: face

        readonly property Item panelAvatar: card.panel ? card.panel.avatar : null
        property real popScale: 1

        readonly property real besideText: card.mirrored ? card.width - width : 0
        x: card.blend(card.isTall ? (card.width - width) / 2 : besideText, panelAvatar, "x")
        y: card.blend(0, panelAvatar, "y")
        width: card.portrait
        height: width
        scale: card.blend(width, panelAvatar, "width") / width
        transformOrigin: Item.TopLeft

        Item {
            anchors.fill: parent
            scale: face.popScale

            Rectangle {
                anchors.centerIn: parent
                width: parent.width * 0.72
                height: width
                radius: width / 2
                color: "#0b1430"

                Picture {
                    anchors.centerIn: parent
                    width: parent.width * 0.56
                    height: width
                    visible: card.reel === "Nobody"
                    opacity: 0.3
                    name: "signs/person.png"
                }
            }
            FaceReel {
                anchors.centerIn: parent
                width: Math.round(parent.width * 0.71)
                height: width
                foundPortrait: card.node.control("avatarImg").source
                isRolling: card.reel === "Rolling"
                isStopping: card.reel === "Landing"
                seconds: card.node.landing
            }
            Avatar {
                anchors.fill: parent
                portrait: card.isKnown ? card.node.control("avatarImg").source : ""
                frame: card.node.control("Frame").source
                level: card.isKnown ? Number(card.node.control("level").text) : -1
                hasTurn: card.isKnown && card.wasFound && card.panelProgress === 0
            }
        }
        SequentialAnimation {
            running: card.isKnown && card.wasFound
            NumberAnimation { target: face; property: "popScale"; to: 1.16; duration: 130; easing.type: Easing.OutQuad }
            NumberAnimation { target: face; property: "popScale"; to: 1; duration: 260; easing.type: Theme.spring }
        }
    }
}
