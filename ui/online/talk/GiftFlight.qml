import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "qrc:/ui/match/board/parts"
import "parts"

// Animates a gift between two players of a match. The gift appears over the giver's portrait, flies in an arc
// to the receiver's portrait, and plays its animation there.
DesignSpace {
    id: page

    readonly property real arrivalTime: screen.rise + screen.flight
    property real elapsed: 0
    property point start
    property point end
    // Progress of the gift's flight, from 0 to 1.
    readonly property real flightProgress: Math.max(0, Math.min(1, (elapsed - screen.rise) / screen.flight))
    readonly property real easedProgress: flightProgress * flightProgress * (3 - 2 * flightProgress)

    // Returns the middle of a player's portrait. `name` is the name of the player's panel.
    function avatarCenter(name) {
        const avatar = Places.panelOf[name] ? Places.panelOf[name].avatar : null
        return avatar ? avatar.mapToItem(stage, avatar.width / 2, avatar.height / 2) : Qt.point(stage.width / 2, 200)
    }
    Component.onCompleted: {
        start = avatarCenter(screen.from)
        end = avatarCenter(screen.to)
    }
    NumberAnimation on elapsed {
        from: 0
        to: page.arrivalTime + screen.play
        duration: to * 1000
    }
    Item {
        id: stage
        anchors.fill: parent

        GiftPlay {
            visible: page.elapsed < page.arrivalTime + screen.play
            x: page.start.x + (page.end.x - page.start.x) * page.easedProgress - width / 2
            y: page.start.y + (page.end.y - page.start.y) * page.easedProgress + 210 * Math.sin(page.flightProgress * Math.PI) - height / 2
            width: 236
            look: screen.look
            fromLeft: page.start.x < page.end.x
            popUpProgress: Math.min(1, page.elapsed / screen.rise)
            flightProgress: page.flightProgress
            elapsed: page.elapsed - page.arrivalTime
            duration: screen.play
        }
    }
}
