import QtQuick

// A test screen with an animation, and with one example of each kind of value that C++ can pass to QML: a
// text, an enum value, a button and a list.
Rectangle {
    color: "white"

    Rectangle {
        objectName: "runner"
        color: "red"
        width: 40; height: 40
        NumberAnimation on x { from: 0; to: 100; duration: 1000 }
    }
    Text {
        property var control: screen.control("title")
        objectName: "title"
        y: 50
        text: control.text
        visible: control.shown
    }
    Text {
        objectName: "lamp"
        text: screen.lamp
        visible: screen.reached("lamp", "Low")
    }
    MouseArea {
        property var control: screen.control("go")
        x: 0; y: 100; width: 100; height: 50
        onClicked: control.press()
    }
    Column {
        y: 200
        Repeater {
            model: screen.control("names").rows
            Text {
                required property var node
                objectName: "row"
                text: node.control("name").text
            }
        }
    }
}
