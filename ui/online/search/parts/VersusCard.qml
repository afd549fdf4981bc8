import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The card of a player on the versus screen, with the portrait, the name and some statistics. During the
// search, random faces roll by in the card. In a flat card, the text is beside the portrait. In a tall card,
// it is below the portrait.
//   `node`: a C++ `MatchMakerPlayerUI`.
//   `portrait`: the size of the portrait with its frame.
//   `tall`: true for a tall card.
//   `against`: true for an opponent, whose card is red.
//   `atRight`: true if the portrait is on the right.
//   `caption`: the text that is shown while faces roll by.
//   `vacant`: a component that is shown if there is no player. It can use `parent.node`.
//   `panel`: the panel beside the board into which the card changes, see `Places.panels`.
//   `way`: the progress of this change, from 0 to 1.
Item {
    id: card

    property var node
    property real portrait: 400
    property bool tall: false
    property bool against: false
    property bool atRight: false
    property string caption: ""
    property Component vacant: null
    property Item panel: null
    property real way: 0

    readonly property bool mirrored: atRight !== LayoutMirroring.enabled
    readonly property string reel: node.reel
    readonly property bool known: reel === "Known"
    // True if the player was found while the card was visible, and wasn't known from the start.
    property bool found: false
    onReelChanged: if (node.reached("reel", "Landing")) found = true

    // Returns a value between the card's own layout and that of the panel, depending on `way`. `own` is the
    // value in the card. `part` is the matching item in the panel, and `measure` the name of its property.
    function towards(own, part, measure) {
        if (way === 0 || !panel) return own
        const there = measure === "x" || measure === "y" ? mapFromItem(part, 0, 0)[measure] : part[measure] * part.scale
        return own + (there - own) * way
    }

    height: portrait + (tall ? 196 : 0)
    opacity: panel ? 1 : 1 - 2 * way
    visible: node.shown && opacity > 0

    NinePatch {
        id: plate

        readonly property Item there: card.panel ? card.panel.card : null
        readonly property real aside: card.tall ? 0 : card.portrait * 0.4
        readonly property real above: card.tall ? card.portrait * 0.46 : (card.portrait - 290) / 2 + 10

        x: card.towards(card.mirrored ? 0 : aside, there, "x")
        y: card.towards(above, there, "y")
        width: card.towards(card.width - aside, there, "width")
        height: card.towards(card.tall ? card.height - above : 290, there, "height")
        name: card.against ? "card-boss-level" : "card-gold"
        slice: 66
        margin: 20

        NinePatch { // the usual background of panels beside the board, which replaces the red card
            anchors.fill: parent
            visible: opacity > 0
            opacity: card.against ? 2 * card.way - 1 : 0
            name: "card-gold"
            slice: 66
            margin: 20
        }
        Loader {
            anchors.fill: parent
            active: card.known && card.found
            sourceComponent: Glint { delay: 150 }
        }
        Item {
            id: facts

            readonly property real inset: card.portrait * 0.6 + 14

            x: card.tall ? 18 : card.mirrored ? 36 : inset
            y: card.tall ? parent.height - height - 18 : 24
            width: parent.width - (card.tall ? 36 : inset + 36)
            height: card.tall ? 160 : 242
            visible: opacity > 0
            opacity: 1 - 4 * card.way

            UiText {
                anchors.fill: parent
                visible: card.reel === "Rolling" || card.reel === "Landing"
                horizontalAlignment: Text.AlignHCenter
                wrapMode: Text.WordWrap
                text: card.caption
                size: card.tall ? Theme.body : Theme.heading
            }
            Loader {
                readonly property var node: card.node
                anchors.fill: parent
                visible: card.reel === "Nobody"
                sourceComponent: card.vacant
            }
            Row {
                anchors.horizontalCenter: parent.horizontalCenter
                height: card.tall ? 72 : 116
                spacing: 14
                visible: card.known

                UiText {
                    width: Math.min(implicitWidth, facts.width - (flag.visible ? flag.width + 14 : 0))
                    height: parent.height
                    control: card.node.control("nameTxt")
                    size: card.tall ? Theme.heading : Theme.title + 4
                    bold: true
                }
                Text {
                    id: flag
                    readonly property var control: card.node.control("Flag")
                    anchors.verticalCenter: parent.verticalCenter
                    visible: control.shown
                    text: control.text
                    textFormat: Text.PlainText
                    font.pixelSize: card.tall ? 40 : 52
                }
            }
            Row {
                anchors.bottom: parent.bottom
                width: parent.width
                height: card.tall ? 84 : 112
                spacing: 14
                visible: card.known

                Repeater {
                    model: [["signs/dark/flame.png", "winStreak"], ["signs/dark/trophy.png", "winRateValue"]]
                    NinePatch {
                        id: fact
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
                            running: fact.visible && card.found && !card.tall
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
                                width: card.tall ? 42 : 56
                                height: width
                                name: fact.modelData[0]
                            }
                            UiText {
                                width: Math.min(implicitWidth, fact.width - (card.tall ? 74 : 92))
                                height: fact.height - 16
                                control: card.node.control(fact.modelData[1])
                                size: card.tall ? Theme.body + 2 : Theme.heading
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

        readonly property Item there: card.panel ? card.panel.avatar : null
        property real pop: 1

        x: card.towards(card.tall ? (card.width - width) / 2 : card.mirrored ? card.width - width : 0, there, "x")
        y: card.towards(0, there, "y")
        width: card.portrait
        height: width
        scale: card.towards(width, there, "width") / width
        transformOrigin: Item.TopLeft

        Item {
            anchors.fill: parent
            scale: face.pop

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
                found: card.node.control("avatarImg").source
                rolling: card.reel === "Rolling"
                landing: card.reel === "Landing"
                seconds: card.node.landing
            }
            Avatar {
                anchors.fill: parent
                portrait: card.known ? card.node.control("avatarImg").source : ""
                frame: card.node.control("Frame").source
                level: card.known ? Number(card.node.control("level").text) : -1
                hasTurn: card.known && card.found && card.way === 0
            }
        }
        SequentialAnimation {
            running: card.known && card.found
            NumberAnimation { target: face; property: "pop"; to: 1.16; duration: 130; easing.type: Easing.OutQuad }
            NumberAnimation { target: face; property: "pop"; to: 1; duration: 260; easing.type: Theme.spring }
        }
    }
}
