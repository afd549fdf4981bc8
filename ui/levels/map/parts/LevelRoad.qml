import QtQuick

// The road on the level map is a sine wave: `wave` is the wavelength, and `swing` the amplitude. The road's
// images must match these values. All points are relative to the top middle of a map block.
QtObject {
    readonly property real wave: 1200
    readonly property real swing: 320
    readonly property real block: 3 * wave
    readonly property real ground: 1440 // width of the ground on both sides of the road

    // The positions of a block's 16 levels: 15 at equal distances along the road, then the boss at x = 0.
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

    // Returns the offset of the player's marker from a level. The marker is above the level, or beside it if
    // other levels are in the way.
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
