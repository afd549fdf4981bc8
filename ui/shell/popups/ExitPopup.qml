import "qrc:/ui"

// Staying is the friendly choice.
PopupUi {
    yesStyle: Theme.danger
    noStyle: Theme.positive
    emblem: "exit"
    raised: screen.isLow ? 220 : -1
}
