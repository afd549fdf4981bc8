import QtQuick
import "qrc:/ui"
import "qrc:/ui/match/board/parts"

// The players' cards on the versus screen and in the lobby of a private room. The player's own side is at the
// near edge of the table, the opponents are at the far edge.
//   `four`: true if a side can have two players. The cards are tall then.
//   `far`, `near`: the names of the C++ objects for the cards of each side.
//   `caption`: the text on a card while its player is searched for.
//   `vacant`: see `VersusCard`.
//   `way`: the progress of the cards on their way to the panels beside the board, from 0 to 1.
//   `there`: the sides that are visible at once, without sliding in: 0 none, 1 the player's own side, 2 both.
Item {
    id: sides

    property bool four: false
    property var far: four ? ["opponentUI", "secondOpponentUI"] : ["opponentUI"]
    property var near: four ? ["thisPlayerUI", "partnerUI"] : ["thisPlayerUI"]
    property string caption: ""
    property Component vacant: null
    property real way: 0
    property int there: 0

    readonly property real spare: Math.min(600, height - 1920)
    readonly property real portrait: four ? 300 + spare * 0.12 : 410 + spare * 0.2
    // The y coordinate where the cards of the far side end.
    readonly property real farEnd: farRow.y + (farRow.count ? farRow.height : 160)
    readonly property real middle: (farEnd + nearRow.y) / 2

    component Side: Row {
        id: side

        property var names: []
        property var panels: []
        property bool against: false
        readonly property int count: names.filter(name => screen.control(name).shown).length
        readonly property bool comes: sides.there < (against ? 2 : 1)

        anchors.horizontalCenter: parent.horizontalCenter
        spacing: 20
        transform: Translate {
            NumberAnimation on y {
                running: side.comes
                from: side.against ? -700 : 700
                to: 0
                duration: 500
                easing.type: Theme.easeIn
            }
        }
        Repeater {
            model: side.names
            VersusCard {
                required property string modelData
                required property int index
                width: (Math.min(sides.width, 1240) - 60 + side.spacing) / Math.max(1, side.count) - side.spacing
                portrait: sides.portrait
                tall: sides.four
                against: side.against
                atRight: side.against
                panel: Places.panels[side.panels[index]] || null
                way: sides.way
                node: screen.control(modelData)
                caption: sides.caption
                vacant: sides.vacant
            }
        }
    }
    Side {
        id: farRow
        y: 44 + sides.spare * 0.1
        names: sides.far
        panels: [1, 3]
        against: true
    }
    Side {
        id: nearRow
        y: sides.height - Theme.railHeight(sides.height) - height - 16 - sides.spare * 0.1
        names: sides.near
        panels: [0, 2]
    }
}
