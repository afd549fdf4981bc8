import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The shots or tokens that were left at the end of a level, as a number and as strikers or tokens in a tray.
//   `node`: a C++ `GameOverChallenge::Leftover`.
//   `strikerLook`: the appearance of the strikers.
//   `showsDiscs`: lets the strikers or tokens appear one after another.
Card {
    id: card

    property var node
    property string strikerLook
    property bool showsDiscs
    readonly property var discs: [].concat(Array(node.shots).fill("striker"), Array(node.queen).fill("queen"),
                                           Array(node.white).fill("white"), Array(node.black).fill("black"))
    // The fraction of the strikers or tokens that are visible, from 0 to 1.
    property real progress: showsDiscs ? 1 : 0
    Behavior on progress { NumberAnimation { duration: 700 } }


    UiText {
        id: title
        x: 30
        y: 12
        width: parent.width - 2 * x
        height: card.height * 0.27
        horizontalAlignment: Text.AlignHCenter
        control: card.node.control("title")
        size: Theme.heading
        bold: true
        color: card.chosen ? Theme.gold : Theme.text
    }
    NinePatch {
        id: tray

        readonly property int rows: card.discs.length > 10 ? 2 : 1
        readonly property int columns: Math.max(1, Math.ceil(card.discs.length / rows))
        readonly property real discDistance: Math.floor(Math.min((height - 28) / rows, height * 0.76, (width - number.width - 110) / columns))

        anchors.fill: parent
        anchors.margins: 20
        anchors.topMargin: title.y + title.height + 4
        name: "tray"
        slice: 44

        Row {
            anchors.centerIn: parent
            spacing: 30

            UiText {
                id: number
                anchors.verticalCenter: parent.verticalCenter
                text: card.discs.length
                size: tray.height * 0.72
                bold: true
                color: Theme.textOnGold
                style: Text.Raised
                styleColor: "#90fff4d0"
            }
            Grid {
                anchors.verticalCenter: parent.verticalCenter
                columns: tray.columns

                Repeater {
                    model: card.discs
                    Item {
                        id: disc
                        required property string modelData
                        required property int index

                        width: tray.discDistance
                        height: width
                        scale: card.progress > index / card.discs.length ? 1 : 0
                        Behavior on scale { NumberAnimation { duration: Theme.longDuration; easing.type: Theme.spring } }

                        Loader {
                            anchors.centerIn: parent
                            sourceComponent: disc.modelData === "striker" ? shot : token
                        }
                        Component { id: shot; StrikerFace { diameter: tray.discDistance * 0.9; look: card.strikerLook } }
                        Component { id: token; TokenFace { diameter: tray.discDistance * 0.9; kind: disc.modelData } }
                    }
                }
            }
        }
    }
}
