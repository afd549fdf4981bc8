import QtQuick

// Draws a token with its shadow, centred on its position.
//   `kind`: "white", "black" or "queen", with the name of the set if it isn't the standard one:
//     "azure/white".
//   `shadow`: set this to false if the token isn't on a surface.
//   `worth`: prints the points for a "white", "black" or "queen" on the token. If empty, prints none.
//   `asynchronous`: loads the image in the background.
Item {
    id: token

    property string kind: "white"
    property real diameter: 56
    property bool shadow: true
    property string worth: ""
    property bool asynchronous: false

    Picture {
        visible: token.shadow
        anchors.centerIn: parent
        width: token.diameter * 1.6
        height: width
        name: "discs/shadow.png"
    }
    Picture {
        anchors.centerIn: parent
        width: token.diameter
        height: width
        asynchronous: token.asynchronous
        name: "discs/" + token.kind + ".png"
    }
    Picture {
        anchors.centerIn: parent
        width: token.diameter
        height: width
        name: token.worth && "discs/" + token.kind.replace(/[^/]*$/, "worth-") + token.worth + ".png"
    }
}
