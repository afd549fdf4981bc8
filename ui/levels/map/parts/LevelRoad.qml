import QtQuick

// The measures of the road within a block: x from its middle, y from its top. Its pictures have the same wave.
QtObject {
    readonly property real wave: 1200
    readonly property real swing: 320
    readonly property real block: 3 * wave
    readonly property real ground: 1440 // how wide the places are

    // Where the 16 levels lie: 15 at even steps along the road, and the boss where it last crosses the middle.
    readonly property var spots: {
        const across = y => swing * Math.sin(2 * Math.PI * y / wave), all = []
        for (let y = 250, gone = Infinity; all.length < 15; y += 2) {
            if (gone >= 250) {
                all.push(Qt.point(across(y), y))
                gone = 0
            }
            gone += Math.hypot(across(y + 2) - across(y), 2)
        }
        return all.concat(Qt.point(0, 2.5 * wave))
    }

    // From a level to where the player's marker stands: above it, or as near to that as its neighbours leave room.
    function beside(level) {
        if (level === 15) return Qt.point(-235, -190)
        const at = spots[level]
        const isFree = to => Math.abs(at.x + to.x) < 440 && at.y + to.y > 110
                          && spots.every((other, i) => i === level
                                         || Math.hypot(other.x - at.x - to.x, other.y + 25 - at.y - to.y) > 180)
        const tries = [0, 30, -30, 60, -60, 90, -90].map(degrees => degrees * Math.PI / 180)
                                                    .map(turn => Qt.point(194 * Math.sin(turn), -194 * Math.cos(turn)))
        return tries.find(isFree) ?? tries[0]
    }
}
