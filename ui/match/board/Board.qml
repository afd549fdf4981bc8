import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"
import "parts"

// Draws the board of a match with its pieces, the base-line sliders and the banners.
DesignSpace {
    id: view

    readonly property real turn: screen.turn
    readonly property real unit: board.unit
    // Parent of items that other screens draw on the board, under the pieces.
    readonly property alias ground: ground
    // Parent of items that other screens draw on the table, beside the board.
    readonly property alias beside: beside
    readonly property bool shared: screen.isShared
    readonly property string look: screen.look
    readonly property var tokenLooks: ({ black: screen.blackToken, white: screen.whiteToken, queen: screen.queenToken })
    readonly property var callouts: screen.control("callouts")
    // Side of the board whose rail is covered by the `ColourNote`: 0 near, 2 far, -1 none.
    readonly property int noted: !note.takesRail ? -1 : note.far ? 2 : 0
    readonly property real cos: Math.cos(turn * Math.PI / 180)
    readonly property real sin: Math.sin(turn * Math.PI / 180)

    // `px` and `py` convert a position in board units to pixels of the board. They include the board's
    // rotation, so that the player at this device is always at the lower edge.
    function px(x, z) { return board.width / 2 + (x * cos - z * sin) * unit }
    function py(x, z) { return board.height / 2 - (x * sin + z * cos) * unit }
    // Returns a point near a pocket, in pixels, or the middle of the board if `pocket` is -1. `far` and `up`
    // are the point's x and z distances from the middle, in board units.
    function pocketPoint(pocket, far, up) {
        const x = pocket % 2 ? far : -far, z = pocket < 2 ? up : -up
        return pocket < 0 ? Qt.point(px(0, 0), py(0, 0)) : Qt.point(px(x, z), py(x, z))
    }
    // Returns the point to which a pocketed token flies: the tray in the player's panel. If there is no HUD,
    // returns a point above the board.
    function trayPoint(panel) {
        const tray = panel === 1 ? Places.tray1 : Places.tray2
        return tray ? place.mapFromItem(tray, tray.width / 2, tray.height / 2)
                    : Qt.point(place.width * (panel === 1 ? 0.25 : 0.75), -200)
    }
    // Returns how far the striker is pulled back, in board units. The pull is half of the finger's movement
    // `way`, so that soft shots are easy to aim.
    //
    // `room` is the distance from the first touch to the edge of the screen. If it is too short for a full
    // pull, the pull grows faster near the edge.
    function pull(way, room) {
        const full = 1.5, longer = 2
        const lacking = Math.max(0, full - room / longer)
        return way / longer + lacking * Math.max(0, 2 * way / room - 1)
    }
    // Reports a touch to the C++ object `field`, in board units. `at` is a `TouchPoint` of the area `finger`.
    function touch(phase, at) {
        if (phase === "press") finger.down[at.pointId] = Qt.point(at.x, at.y)
        const down = finger.down[at.pointId]
        const dx = at.x - down.x, dy = at.y - down.y, way = Math.hypot(dx, dy)
        let part = 0
        if (way > 0) {
            const margin = 40, from = finger.mapToItem(place.parent, down), page = place.parent
            const toEdge = (start, step, end) => ((step < 0 ? start : end - start) - margin) * way / Math.abs(step)
            const room = Math.min(toEdge(from.x, dx, page.width), toEdge(from.y, dy, page.height))
            part = pull(way / unit, Math.max(1, room / unit)) * unit / way
        }
        const right = (down.x + dx * part - finger.width / 2) / unit
        const up = (finger.height / 2 - down.y - dy * part) / unit
        screen.control("field").touch(phase, right * cos + up * sin, up * cos - right * sin, at.pointId)
    }

    Table {
        // The wooden edge at the top of the table reaches down to the middle of the players' panels.
        farEdge: Math.min(400, place.playersEnd / 2 + 16)
        clothOffset: place.rest + (place.whole - height) / 2
        royal: screen.isBoss
        look: screen.look
        city: screen.city
    }
    Component.onCompleted: Places.board = view
    Component.onDestruction: if (Places.board === view) Places.board = null

    Item { id: beside }
    BoardPlace {
        id: place
        shared: view.shared
        visible: Places.fall < 1
        scale: 1 + Places.fall * 0.25
        rotation: Places.tilt
        transform: [drop].concat(Places.lens)

        Translate {
            id: drop
            x: Places.slid.x * view.unit
            y: Places.slid.y * view.unit - Places.fall * (place.y + place.height * 1.15)
        }

        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        BoardFace {
            id: board
            readonly property var tokens: screen.control("tokens")
            readonly property var worths: screen.numbered ? ["black", "white", "queen"] : ["", "", ""]
            width: place.width
            boardRotation: view.turn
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
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                    numbered: screen.numbered
                    place: (x, z) => Qt.point(view.px(x, z) - pocket.x, view.py(x, z) - pocket.y)
                }
            }
            Repeater {
                model: screen.strikerSets
                Aim {
                    required property int index
                    readonly property var striker: screen.control("Striker" + (index + 1))
                    node: striker.control("aim")
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    held: striker.aiming
                    helped: striker.powerAim
                    unit: view.unit
                    turn: view.turn
                    above: marks
                }
            }
            Repeater {
                model: screen.control("obstacles").rows
                Obstacle {
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                }
            }
            Item { id: ground }
            Repeater {
                model: screen.control("coins").rows
                Token {
                    required property int index
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                    worth: board.worths[Math.floor(index / 9)]
                    pointedOut: index === 18 && board.tokens.QueenAnim
                    bubble: index === 18 ? board.tokens.control("queenBubble") : null
                    shining: index < 9 ? board.tokens.blackShine : index < 18 && board.tokens.whiteShine
                }
            }
            Item { id: marks }
            Repeater {
                model: screen.strikerSets
                StrikerItem {
                    required property int index
                    node: screen.control("Striker" + (index + 1))
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                    turn: view.turn
                    blockedText: screen.control("blockedText")
                }
            }
            AimPaths {
                node: screen.control("aimPaths")
                unit: view.unit
                place: (x, z) => Qt.point(view.px(x, z), view.py(x, z))
            }
        }
        MultiPointTouchArea { // wider than the board, because a long pull may need the space
            id: finger

            property var down: ({}) // position of each finger at its first touch, by `pointId`
            // If the size of this area changes, the aim is cancelled. Otherwise, the finger would suddenly be
            // at another position on the board.
            readonly property string shape: width + " " + height + " " + place.y + " " + Theme.scale
            onShapeChanged: screen.control("field").touch("cancel", 0, 0)

            anchors.centerIn: parent
            width: place.parent.width
            height: place.height
            onPressed: points => points.forEach(point => view.touch("press", point))
            onUpdated: points => points.forEach(point => view.touch("move", point))
            onReleased: points => points.forEach(point => view.touch("release", point))
            onCanceled: screen.control("field").touch("cancel", 0, 0)
        }

        // A banner beside a pocket. It is between the base line and the board's rail, where it never covers a
        // striker.
        PocketCallout {
            readonly property point at: view.pocketPoint(node.pocket, 2.36, 2.36)
            readonly property real aside: Math.sign(Math.round(at.x - place.width / 2))

            node: view.callouts.control("small")
            maximumWidth: view.unit * 4.2
            x: (place.width - width) / 2 + aside * (maximumWidth - width) / 2
            y: at.y - height / 2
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

            readonly property real rail: view.unit * 0.175
            readonly property bool far: node.seat === 2 && view.turn === 0

            node: screen.control("tokenColorToast")
            unit: view.unit
            x: place.width / 2
            y: far ? rail : place.height - rail
        }

        Repeater {
            model: screen.strikerSets
            BaseSlider {
                required property int index
                anchors.horizontalCenter: place.horizontalCenter
                readonly property var striker: screen.control("Striker" + (index + 1))
                y: striker.opposite ? -height - 4 : place.height + 4
                control: screen.control("slider" + (index + 1))
                ready: screen.revealed && Places.fall === 0 && Places.slid.y === 0
                look: striker.look
                mirrored: striker.mirrored
            }
        }
        Item {
            parent: Places.sky || place
            Repeater {
                model: screen.control("flights").rows
                FlyingToken {
                    from: view.pocketPoint(node.pocket, 2.5, 2.5)
                    // Updates the target during the token's flight, because the player's panel might still be
                    // moving.
                    to: part > 0 ? view.trayPoint(node.panel) : from
                }
            }
        }
    }
}
