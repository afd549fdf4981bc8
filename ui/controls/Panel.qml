import QtQuick

// A lacquered surface in a brass frame, with its shadow. What lies in it is laid out by its user.
NinePatch {
    name: "panel"
    slice: 112
    margin: 48
}
