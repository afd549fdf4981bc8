import QtQuick
import "qrc:/ui/controls"
import "parts"

// A match as it is played: the board with its pieces, the base-line sliders, and what is called out over them.
// The only place that knows pixels to a board unit.
DesignSpace {
    id: view

    readonly property real turn: screen.turn
    readonly property real unit: board.unit
    readonly property var callouts: screen.control("callouts")
    readonly property real cos: Math.cos(turn * Math.PI / 180)
    readonly property real sin: Math.sin(turn * Math.PI / 180)

    // Board units to the board's pixels and back; whoever sits at the device looks up the screen.
    function px(x, z) { return board.width / 2 + (x * cos - z * sin) * unit }
    function py(x, z) { return board.height / 2 - (x * sin + z * cos) * unit }
    // Beside a pocket, so far from the middle; the middle itself for none.
    function pocketPoint(pocket, far, up) {
        const x = pocket % 2 ? far : -far, z = pocket < 2 ? up : -up
        return pocket < 0 ? Qt.point(px(0, 0), py(0, 0)) : Qt.point(px(x, z), py(x, z))
    }
    // Where a player's tokens are counted; without a HUD, above the board.
    function trayPoint(panel) {
        const tray = panel === 1 ? Places.tray1 : Places.tray2
        return tray ? place.mapFromItem(tray, tray.width / 2, tray.height / 2)
                    : Qt.point(place.width * (panel === 1 ? 0.25 : 0.75), -200)
    }
    function touch(phase, mouse) {
        const right = (mouse.x - finger.width / 2) / unit, up = (finger.height / 2 - mouse.y) / unit
        screen.control("field").touch(phase, right * cos + up * sin, up * cos - right * sin)
    }

    Backdrop {}
    Component.onCompleted: Places.board = view
    Component.onDestruction: if (Places.board === view) Places.board = null

    BoardPlace {
        id: place

        LayoutMirroring.enabled: false
        LayoutMirroring.childrenInherit: true

        BoardFace {
            id: board
            readonly property var tokens: screen.control("tokens")
            width: place.width
            turn: view.turn

            Repeater {
                model: screen.control("pockets").rows
                Pocket {
                    id: pocket
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                    place: (x, z) => Qt.point(view.px(x, z) - pocket.x, view.py(x, z) - pocket.y)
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
            Repeater {
                model: screen.control("coins").rows
                Token {
                    required property int index
                    x: view.px(node.x, node.z)
                    y: view.py(node.x, node.z)
                    unit: view.unit
                    pointedOut: index === 18 && board.tokens.QueenAnim
                    bubble: index === 18 ? board.tokens.control("queenBubble") : null
                    shining: index < 9 ? board.tokens.blackShine : index < 18 && board.tokens.whiteShine
                }
            }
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
        MouseArea { // wider than the board: a pull may need the room
            id: finger
            anchors.centerIn: parent
            width: view.width
            height: place.height
            preventStealing: true
            onPressed: mouse => view.touch("press", mouse)
            onPositionChanged: mouse => view.touch("move", mouse)
            onReleased: mouse => view.touch("release", mouse)
            onCanceled: screen.control("field").touch("cancel", 0, 0)
        }

        PocketCallout {
            readonly property point at: view.pocketPoint(node.pocket, 1.5, 1.95) // beside the catch itself
            node: view.callouts.control("small")
            x: at.x
            y: at.y
        }
        Callout {
            readonly property var node: view.callouts.control("wide")
            readonly property var icons: ({
                queen: "icons/crown.png", win: "icons/cup.png", perfect: "icons/star-gold.png", slayer: "icons/bolt-red.png" })

            anchors.centerIn: parent
            width: parent.width
            control: node.control("text")
            visible: node.shown
            icon: icons[node.look] || ""
            grand: ["win", "perfect", "slayer"].includes(node.look)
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
        Binding {
            target: Places
            property: "noted"
            value: !note.node.isShowing || note.node.isFading ? -1 : note.far ? 2 : 0
        }

        Repeater {
            model: screen.strikerSets
            BaseSlider {
                required property int index
                anchors.horizontalCenter: place.horizontalCenter
                readonly property var striker: screen.control("Striker" + (index + 1))
                y: striker.opposite ? -height - 4 : place.height + 4
                control: screen.control("slider" + (index + 1))
                ready: screen.revealed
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
                    to: view.trayPoint(node.panel)
                }
            }
        }
    }
}
