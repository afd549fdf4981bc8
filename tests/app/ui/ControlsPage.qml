import QtQuick
import "controls"

// One control of each kind that a finger can use, at known places.
DesignSpace {
    MultiPointTouchArea { // like the area of a Carousel, which contains buttons
        y: -200
        width: 500
        height: 500
        UiButton { objectName: "go"; x: 100; y: 300; width: 300; control: screen.control("go") }
    }
    IconButton { objectName: "small"; x: 600; y: 130; width: 60; sign: "close"; control: screen.control("small") }
    UiToggle { objectName: "sound"; x: 100; y: 400; control: screen.control("sound") }
    UiSlider { objectName: "volume"; x: 100; y: 600; width: 600; control: screen.control("volume") }
    UiInput { objectName: "name"; x: 100; y: 900; control: screen.control("name") }
}
