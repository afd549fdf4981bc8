import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Draws the board of a match with its pieces, the base-line sliders and the banners.
DesignSpace {
    id: view

    readonly property real boardRotation: screen.turn
    readonly property real unit: board.unit
    // Parent of items that other screens draw on the board, under the pieces.
    readonly property alias boardLayer: boardLayer
    // Parent of items that other screens draw on the table, beside the board.
    readonly property alias tableLayer: tableLayer
    readonly property bool shared: screen.isShared
    readonly property string look: screen.look
    readonly property var tokenLooks: ({ black: screen.blackToken, white: screen.whiteToken, queen: screen.queenToken })
    readonly property var callouts: screen.control("callouts")
    // Side of the board whose rail is covered by the `ColourNote`: 0 near, 2 far, -1 none.
    readonly property int coveredSide: !note.coversRail ? -1 : note.isFarSide ? 2 : 0
    readonly property real cos: Math.cos(boardRotation * Math.PI / 180)
    readonly property real sin: Math.sin(boardRotation * Math.PI / 180)

    // `pixelX` and `pixelY` convert a position in board units to pixels of the board. They include the
    // board's rotation, so that the player at this device is always at the lower edge.
    function pixelX(x, z) { return board.width / 2 + (x * cos - z * sin) * unit }
    function pixelY(x, z) { return board.height / 2 - (x * sin + z * cos) * unit }
    // Returns a point near a pocket, in pixels, or the middle of the board if `pocket` is -1. `distanceX` and
    // `distanceZ` are the point's distances from the middle, in board units.
    function pocketPoint(pocket, distanceX, distanceZ) {
        const x = pocket % 2 ? distanceX : -distanceX, z = pocket < 2 ? distanceZ : -distanceZ
        return pocket < 0 ? Qt.point(pixelX(0, 0), pixelY(0, 0)) : Qt.point(pixelX(x, z), pixelY(x, z))
    }
    // Returns the point to which a pocketed token flies: the tray in the player's panel. If there is no HUD,
    // returns a point above the board.
    function trayPoint(panel) {
        const tray = panel === 1 ? Places.tray1 : Places.tray2
        return tray ? place.mapFromItem(tray, tray.width / 2, tray.height / 2)
                    : Qt.point(place.width * (panel === 1 ? 0.25 : 0.75), -200)
    }
    // Returns how far the striker is pulled back, in board units. The pull is half of the finger's movement
    // `drag`, so that soft shots are easy to aim.
    //
    // `space` is the distance from the first touch to the edge of the screen. If it is too short for a full
    // pull, the pull grows faster in the second half of this distance.
    function pullLength(drag, space) {
        const fullPull = 1.5, dragPerPull = 2
        const missingPull = Math.max(0, fullPull - space / dragPerPull)
        const secondHalf = Math.max(0, 2 * drag / space - 1) // progress in the second half, from 0 to 1
        return drag / dragPerPull + missingPull * secondHalf
    }
    // Reports a touch to the C++ object `field`, in board units. `point` is a `TouchPoint` of the area
    // `finger`.
    function reportTouch(phase, point) {
        if (phase === "press") finger.touchStarts[point.pointId] = Qt.point(point.x, point.y)
        const start = finger.touchStarts[point.pointId]
        const dx = point.x - start.x, dy = point.y - start.y, drag = Math.hypot(dx, dy)
        let pullRatio = 0 // length of the pull, as a fraction of the finger's movement
        if (drag > 0) {
            const page = place.parent, startOnPage = finger.mapToItem(page, start)
            // Returns how far the finger can move in its direction before it reaches an edge of the page.
            const margin = 40
            const toEdge = (from, step, end) => ((step < 0 ? from : end - from) - margin) * drag / Math.abs(step)
            const space = Math.min(toEdge(startOnPage.x, dx, page.width), toEdge(startOnPage.y, dy, page.height))
            pullRatio = pullLength(drag / unit, Math.max(1, space / unit)) * unit / drag
        }
        // The position on the screen, measured from the board's middle, and then turned with the board.
        const right = (start.x + dx * pullRatio - finger.width / 2) / unit
        const up = (finger.height / 2 - start.y - dy * pullRatio) / unit
        screen.control("field").touch(phase, right * cos + up * sin, up * cos - right * sin, point.pointId)
    }

    Table {
        // The wooden edge at the top of the table reaches down to the middle of the players' panels.
        farEdge: Math.min(400, place.playersEnd / 2 + 16)
        clothOffset: place.usualY + (place.fullWidth - height) / 2
        royal: screen.isBoss
        look: screen.look
        city: screen.city
    }
    Component.onCompleted: Places.board = view
    Component.onDestruction: if (Places.board === view) Places.board = null

    Item { id: tableLayer }
    BoardPlace {
        id: place
        shared: view.shared
        visible: Places.fall < 1
        scale: 1 + Places.fall * 0.25
        rotation: Places.tilt
        transform: [drop].concat(Places.transforms)

        Translate {
            id: drop
            x: Places.slideOffset.x * view.unit
            y: Places.slideOffset.y * view.unit - Places.fall * (place.y + place.height * 1.15)
        }

        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        BoardFace {
            id: board
            readonly property var tokens: screen.control("tokens")
            readonly property var worths: screen.numbered ? ["black", "white", "queen"] : ["", "", ""]
            width: place.width
            boardRotation: view.boardRotation
            look: screen.look

            Repeater {
                // The default board shows the landmark of the match's city, once for each side. Other boards
                // don't show it.
                model: screen.city && screen.boardWaterMark && !board.look ? 4 : 0
                CityMark {
                    name: "cities/" + screen.city + "-mark.png"
                    unit: view.unit
                }
            }
            Repeater {
                model: screen.control("pockets").rows
                Pocket {
                    id: pocket
                    x: view.pixelX(node.x, node.z)
                    y: view.pixelY(node.x, node.z)
                    unit: view.unit
                    showsPoints: screen.numbered
                    toPixels: (x, z) => Qt.point(view.pixelX(x, z) - pocket.x, view.pixelY(x, z) - pocket.y)
                }
            }
            Repeater {
                model: screen.strikerSets
                Aim {
                    required property int index
                    readonly property var striker: screen.control("Striker" + (index + 1))
                    node: striker.control("aim")
                    x: view.pixelX(node.x, node.z)
                    y: view.pixelY(node.x, node.z)
                    isAiming: striker.aiming
                    hasPowerAim: striker.powerAim
                    unit: view.unit
                    boardRotation: view.boardRotation
                    outlineParent: markLayer
                }
            }
            Repeater {
                model: screen.control("obstacles").rows
                Obstacle {
                    x: view.pixelX(node.x, node.z)
                    y: view.pixelY(node.x, node.z)
                    unit: view.unit
                }
            }
            Item { id: boardLayer }
            Repeater {
                model: screen.control("coins").rows
                Token { // the first nine tokens are black, the next nine are white, and the last one is the queen
                    required property int index
                    x: view.pixelX(node.x, node.z)
                    y: view.pixelY(node.x, node.z)
                    unit: view.unit
                    worth: board.worths[Math.floor(index / 9)]
                    isHighlighted: index === 18 && board.tokens.QueenAnim
                    bubble: index === 18 ? board.tokens.control("queenBubble") : null
                    shining: index < 9 ? board.tokens.blackShine : index < 18 && board.tokens.whiteShine
                }
            }
            Item { id: markLayer }
            Repeater {
                model: screen.strikerSets
                StrikerItem {
                    required property int index
                    node: screen.control("Striker" + (index + 1))
                    x: view.pixelX(node.x, node.z)
                    y: view.pixelY(node.x, node.z)
                    unit: view.unit
                    boardRotation: view.boardRotation
                    blockedText: screen.control("blockedText")
                }
            }
            AimPaths {
                node: screen.control("aimPaths")
                unit: view.unit
                toPixels: (x, z) => Qt.point(view.pixelX(x, z), view.pixelY(x, z))
            }
        }
        MultiPointTouchArea { // wider than the board, because a long pull may need the space
            id: finger

            property var touchStarts: ({}) // position of each finger at its first touch, by `pointId`
            // If the size of this area changes, the aim is cancelled. Otherwise, the finger would suddenly be
            // at another position on the board.
            readonly property string shape: width + " " + height + " " + place.y + " " + Theme.scale
            onShapeChanged: screen.control("field").touch("cancel", 0, 0)

            anchors.centerIn: parent
            width: place.parent.width
            height: place.height
            onPressed: points => points.forEach(point => view.reportTouch("press", point))
            onUpdated: points => points.forEach(point => view.reportTouch("move", point))
            onReleased: points => points.forEach(point => view.reportTouch("release", point))
            onCanceled: screen.control("field").touch("cancel", 0, 0)
        }

        // A banner beside a pocket. It is between the base line and the board's rail, where it never covers a
        // striker.
        PocketCallout {
            readonly property point position: view.pocketPoint(node.pocket, 2.36, 2.36)
            readonly property real side: Math.sign(Math.round(position.x - place.width / 2)) // -1 left, 0 middle, 1 right

            node: view.callouts.control("small")
            maximumWidth: view.unit * 4.2
            x: (place.width - width) / 2 + side * (maximumWidth - width) / 2
            y: position.y - height / 2
        }
        Callout {
            readonly property var node: view.callouts.control("wide")
            readonly property var icons: ({
                queen: "icons/crown.png", win: "icons/cup.png", perfect: "icons/star-gold.png", slayer: "icons/bolt-red.png" })

            anchors.centerIn: parent
            width: parent.width
            control: node.control("text")
            visible: node.shown
            stripHeight: node.strip
            stripWidth: place.parent.width
            icon: icons[node.look] || ""
            textColor: ["lose", "oops"].includes(node.look) ? "#dfe7fa" : "#ffcf4a"
            isRare: ["win", "perfect", "slayer"].includes(node.look)
        }
        ColourNote {
            id: note

            readonly property real railMiddle: view.unit * 0.175 // distance from the edge of the board
            readonly property bool isFarSide: node.seat === 2 && view.boardRotation === 0

            node: screen.control("tokenColorToast")
            unit: view.unit
            x: place.width / 2
            y: isFarSide ? railMiddle : place.height - railMiddle
        }

        Repeater {
            model: screen.strikerSets
            BaseSlider {
                required property int index
                anchors.horizontalCenter: place.horizontalCenter
                readonly property var striker: screen.control("Striker" + (index + 1))
                y: striker.opposite ? -height - 4 : place.height + 4
                control: screen.control("slider" + (index + 1))
                ready: screen.revealed && Places.fall === 0 && Places.slideOffset.y === 0
                look: striker.look
                mirrored: striker.mirrored
            }
        }
        Item {
            parent: Places.flightLayer || place
            Repeater {
                model: screen.control("flights").rows
                FlyingToken {
                    from: view.pocketPoint(node.pocket, 2.5, 2.5)
                    // Updates the target during the token's flight, because the player's panel might still be
                    // moving.
                    to: progress > 0 ? view.trayPoint(node.panel) : from
                }
            }
        }
    }
}
