import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// Animates a gift between two players of a match. The gift appears over the giver's portrait, flies in an arc
// to the receiver's portrait, and plays its animation there.
DesignSpace {
    id: page

    readonly property real arrival: screen.rise + screen.flight
    property real t: 0
    property point start
    property point end
    // Progress of the gift's flight, from 0 to 1.
    readonly property real way: Math.max(0, Math.min(1, (t - screen.rise) / screen.flight))
    readonly property real eased: way * way * (3 - 2 * way)

    // Returns the middle of a player's portrait. `name` is the name of the player's panel.
    function spot(name) {
        const face = Places.panelOf[name] ? Places.panelOf[name].avatar : null
        return face ? face.mapToItem(stage, face.width / 2, face.height / 2) : Qt.point(stage.width / 2, 200)
    }
    Component.onCompleted: {
        start = spot(screen.from)
        end = spot(screen.to)
    }
    NumberAnimation on t {
        from: 0
        to: page.arrival + screen.play
        duration: to * 1000
    }
    Item {
        id: stage
        anchors.fill: parent

        GiftPlay {
            visible: page.t < page.arrival + screen.play
            x: page.start.x + (page.end.x - page.start.x) * page.eased - width / 2
            y: page.start.y + (page.end.y - page.start.y) * page.eased + 210 * Math.sin(page.way * Math.PI) - height / 2
            width: 236
            look: screen.look
            fromLeft: page.start.x < page.end.x
            before: Math.min(1, page.t / screen.rise)
            way: page.way
            t: page.t - page.arrival
            length: screen.play
        }
    }
}
