#pragma once

#include "matchui/chooser/ChooseModePopUp.h"

/// The first screen: the choice of a match, over the whole window, with what can be played without a server.
class ChooserHome : public Screen {
public:
    explicit ChooserHome(ChooseModePopUp& chooser);

private:
    void started() override;
    bool back() override;
    void open();

    ChooseModePopUp& chooser;
    OneOf opponents;
};
