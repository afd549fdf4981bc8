import QtQuick
import "qrc:/ui"
import "qrc:/ui/controls"

// The animation of a chest that drops in, opens and shows its reward.
//   `node`: a C++ `TaskSceneUI::Feast`.
//   `collected(from, currency)`: signal to let the reward fly from the item `from` to the player's balance.
Item {
    id: opening

    property var node
    readonly property string stage: node.stage
    readonly property bool isOpen: stage === "Open" || stage === "Reward"
    property string collectedCurrency
    signal collected(Item from, string currency)

    visible: opacity > 0
    opacity: node.shown ? 1 : 0
    Behavior on opacity { NumberAnimation { duration: Theme.mediumDuration } }
    onStageChanged: {
        if (stage === "Reward") {
            collectedCurrency = node.currency
            sparks.start()
        }
        if (stage === "None" && collectedCurrency !== "") collected(prize, collectedCurrency)
    }

    Rectangle {
        anchors.fill: parent
        color: "#e4040814"
    }
    Touch {
        anchors.centerIn: undefined
        width: parent.width
        height: parent.height
        shrinks: null
        control: opening.node.control("goOn")
    }
    Radiance {
        anchors.centerIn: chest
        width: 1150
        opacity: opening.isOpen ? 1 : 0
        Behavior on opacity { NumberAnimation { duration: Theme.longDuration } }
    }
    ChestLook {
        id: chest
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 0.52 - height / 2
        width: 520
        height: width
        kind: ["p", "e", "m"][opening.node.chest]
        isOpen: opening.isOpen
        transform: Translate { id: drop }

        SequentialAnimation {
            running: opening.stage === "Drop"
            alwaysRunToEnd: true // a tap must not stop the chest in the air
            NumberAnimation { target: drop; property: "y"; from: -1500; to: 0; duration: 420; easing.type: Easing.InQuad }
            NumberAnimation { target: drop; property: "y"; to: -70; duration: 120; easing.type: Easing.OutQuad }
            NumberAnimation { target: drop; property: "y"; to: 0; duration: 120; easing.type: Easing.InQuad }
        }
    }
    Sparks {
        id: sparks
        anchors.centerIn: chest
        radius: 640
    }
    Row {
        id: prize
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 0.52 - 590
        spacing: 24
        scale: opening.stage === "Reward" ? 1 : 0
        Behavior on scale { NumberAnimation { duration: 400; easing.type: Theme.spring; easing.overshoot: 2 } }

        Picture {
            anchors.verticalCenter: parent.verticalCenter
            width: 170
            height: width
            name: ({ g: "icons/gem.png", b: "rewards/wheel-bumper.png" })[opening.node.currency] || "icons/coin.png"
        }
        Lettering {
            anchors.verticalCenter: parent.verticalCenter
            text: opening.node.control("amount").text
            size: 150
            maximumWidth: 760
        }
    }
    UiText {
        anchors.horizontalCenter: parent.horizontalCenter
        y: parent.height * 0.52 + 380
        width: 900
        height: 70
        horizontalAlignment: Text.AlignHCenter
        control: opening.node.control("goOnText")
        opacity: opening.stage === "Reward" ? 1 : 0
        size: Theme.heading
        bold: true
    }
}
