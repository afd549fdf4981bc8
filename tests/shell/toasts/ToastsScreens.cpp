/*
 * Shows sample toasts for 1000 seconds instead of the usual 2.5, so they stay open long enough to
 * be looked at or captured.
 */
#include "app/ScreenRows.h"
#include "shared/services/Toasts.h"

namespace {

const ScreenRows toastsScreens{
    {"GreenToast", [] { find<Toasts>()->ShowGreenToast("check_your_internet_and_try_again", {}, 1000); }},
    {"PlainToast",
     [] {
         find<Toasts>()->ShowToast("You_get_only_X_Power_Aims_in_a_game_Use_it_wisely_PowerUp_S",
                                   {{"Striker_use", "3"}}, 1000);
     }},
    {"PlainToast/Longest", [] { find<Toasts>()->ShowToast("partner_join_unsure", {}, 1000); }},
};

} // namespace
