PopupUi { emblem: "search" }
