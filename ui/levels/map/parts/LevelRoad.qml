import QtQuick

// The road on the level map is a sine wave. The road's images must match its wavelength and amplitude. All
// points are relative to the top middle of a map block.
QtObject {
    readonly property real wavelength: 1200
    readonly property real amplitude: 320
    readonly property real blockHeight: 3 * wavelength
    readonly property real groundWidth: 1440 // width of the ground on both sides of the road

    // The positions of a block's 16 levels: 15 at equal distances along the road, then the boss at x = 0.
    readonly property var levelPositions: {
        const roadX = y => amplitude * Math.sin(2 * Math.PI * y / wavelength), positions = []
        // Follows the road in small steps, and adds a level each time the last one is 250 pixels behind.
        for (let y = 250, distance = Infinity; positions.length < 15; y += 2) {
            if (distance >= 250) {
                positions.push(Qt.point(roadX(y), y))
                distance = 0
            }
            distance += Math.hypot(roadX(y + 2) - roadX(y), 2)
        }
        return positions.concat(Qt.point(0, 2.5 * wavelength))
    }

    // Returns the offset of the player's marker from a level. The marker is above the level, or beside it if
    // other levels are in the way.
    function markerOffset(level) {
        if (level === 15) return Qt.point(-235, -190)
        const position = levelPositions[level]
        const isFree = offset => {
            const x = position.x + offset.x, y = position.y + offset.y
            const isOnMap = Math.abs(x) < 440 && y > 110 // below the block's header
            return isOnMap && levelPositions.every((other, i) => i === level || Math.hypot(other.x - x, other.y + 25 - y) > 180)
        }
        const offsets = [0, 30, -30, 60, -60, 90, -90].map(degrees => degrees * Math.PI / 180)
                                                      .map(angle => Qt.point(194 * Math.sin(angle), -194 * Math.cos(angle)))
        return offsets.find(isFree) ?? offsets[0]
    }
}
