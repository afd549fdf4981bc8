#pragma once

/// Registers functions that run each time the home screen opens, for example to show popups.
void addStartSteps();
