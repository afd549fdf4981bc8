#include "app/ScreenRows.h"
#include "backend/social/SocialPicker.h"

namespace {

const ScreenRows socialScreens{
    {"SocialPicker",
     [] {
         auto& picker =
             app().make<SocialPicker>(std::vector<SocialProfile>{{"7000001", "Asha Nair"},
                                                                 {"7000002", "Ravi Menon"},
                                                                 {"7000003", "Magdalena Wassermann"},
                                                                 {"7000004", "Tomás Reis"},
                                                                 {"7000005", "Noor Haddad"}},
                                      Reply<std::string>());
         for (auto& row : picker.accounts) row.picture.source = "avatars/meera.png";
     }},
};

} // namespace
