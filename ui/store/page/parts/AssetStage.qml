import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// A large view of a store item as it looks in a match, for example a board with tokens or a turning striker.
//   `offer`: a C++ `AssetOffer`.
//   `board`, `tokens`, `striker`: the names of the items that the player uses now.
//   `qualities`: a C++ `StrikerQualities`.
//   `isStill`: true while this view doesn't move. Only then is a complete board loaded, which is slow.
Item {
    id: stage

    property var offer
    property string board
    property string tokens
    property string striker
    property alias qualities: qualities.node
    property bool isStill: true
    readonly property string kind: offer.look.split("/")[0]
    readonly property string look: offer.look.split("/")[1] || ""
    readonly property var backgroundColors: ({ STANDARD: ["#34509c", "#0e1838"], RARE: ["#14a0b4", "#042438"] })[offer.category] || ["#9a3cd4", "#200a40"]
    readonly property string tokenSet: kind === "discs" ? look : tokens

    function token(kind) { return stage.tokenSet ? stage.tokenSet + "/" + kind : kind }

    Rectangle {
        anchors.fill: parent
        radius: Theme.radius
        border { color: ({ STANDARD: "#7f97c8", RARE: "#cfdcf2" })[stage.offer.category] || Theme.gold; width: 4 }
        gradient: Gradient {
            GradientStop { position: 0; color: stage.backgroundColors[0] }
            GradientStop { position: 1; color: stage.backgroundColors[1] }
        }
    }
    Item {
        anchors.fill: parent
        anchors.margins: 4
        clip: true

        Radiance {
            anchors.centerIn: parent
            visible: stage.kind === "strikers" || stage.kind === "frames"
            width: stage.height * 1.35
            hasRays: stage.offer.category !== "STANDARD"
        }
    }
    StrikerQualities {
        id: qualities
        anchors { left: parent.left; right: parent.right; bottom: parent.bottom; margins: 40; bottomMargin: 24 }
        columns: 2
    }
    Loader {
        anchors.centerIn: parent
        anchors.verticalCenterOffset: qualities.visible ? -qualities.height / 2 : 0
        sourceComponent: ({ board: boardScene, discs: tokensScene, strikers: strikerScene, frames: portraitScene })[stage.kind] || null
    }
    Component {
        id: boardScene
        Item {
            width: stage.height - 24
            height: width

            Picture {
                anchors.centerIn: parent
                width: parent.width * 6.5 / 6.12
                height: width
                name: "board/" + (stage.look ? stage.look + "/" : "") + "small.png"
            }
            Loader {
                active: stage.isStill
                sourceComponent: boardWithTokens
            }
        }
    }
    Component {
        id: boardWithTokens
        BoardFace {
            id: boardFace
            width: stage.height - 24
            look: stage.look

            Repeater {
                model: [["black", -1.1, -1.2], ["black", 1.95, 0.75], ["black", 0.62, 2.05], ["black", -2.15, 1.25],
                        ["white", 1.2, -0.95], ["white", -2.2, -0.7], ["white", -0.9, 1.3], ["white", 2.2, -1.6], ["queen", 1.05, 1]]
                TokenFace {
                    required property var modelData
                    x: boardFace.width / 2 + modelData[1] * boardFace.unit
                    y: boardFace.height / 2 + modelData[2] * boardFace.unit
                    diameter: boardFace.unit * 0.36
                    kind: stage.token(modelData[0])
                }
            }
            StrikerFace {
                x: boardFace.width / 2 + 0.35 * boardFace.unit
                y: boardFace.height / 2 + 1.75 * boardFace.unit
                diameter: boardFace.unit * 0.46
                look: stage.striker || "sapphire"
            }
        }
    }
    Component { // tokens in the middle of the player's current board
        id: tokensScene
        Item {
            id: middle
            width: stage.width - 24
            height: stage.height - 24
            clip: true

            Picture {
                id: field
                anchors.centerIn: parent
                width: 1300
                height: width
                name: "board/" + (stage.board ? stage.board + "/" : "") + "field.jpg"
            }
            Repeater {
                model: 19
                TokenFace {
                    required property int index
                    readonly property real size: 112
                    // True for tokens of the outer ring. The queen is in the middle, with a ring of 6 tokens
                    // and a ring of 12 around her.
                    readonly property bool isOuter: index > 6
                    readonly property real angle: (isOuter ? (index - 7) * 30 : index * 60) * Math.PI / 180
                    // The outer ring is a hexagon. Every second token is at a corner, farther from the middle.
                    readonly property real distance: index === 0 ? 0 : isOuter ? size * (index % 2 ? 2.02 : 1.76) : size * 1.01

                    x: middle.width / 2 + distance * Math.sin(angle)
                    y: middle.height / 2 - distance * Math.cos(angle)
                    diameter: size
                    kind: stage.token(index === 0 ? "queen" : index % 2 ? "white" : "black")
                }
            }
        }
    }
    Component {
        id: strikerScene
        Item {
            StrikerFace {
                diameter: 400
                thick: true
                look: stage.look
                NumberAnimation on yaw { from: 0; to: 360; duration: 24000; loops: Animation.Infinite }
            }
        }
    }
    Component {
        id: portraitScene
        Avatar {
            width: 520
            portrait: stage.offer.portrait
            frame: stage.look || "brass"
        }
    }
}
