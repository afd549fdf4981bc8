#pragma once

#include "platform/Reply.h"

#include <array>
#include <type_traits>

/// How long an answer is waited for, and whether the player has to wait too.
struct Patience {
    /// Game time, which stands still under an advert. Behind the overlay the time runs whatever the game
    /// does.
    double seconds;
    /// The loading overlay covers the game meanwhile.
    bool overlay = false;
};

/// One wait of `ask`. It ends with its answer, its time or its asker, and the overlay with it.
class TimeoutScript : public Object {
public:
    TimeoutScript(Object* asker, Patience patience, std::function<void()> giveUp);
    /// Ends the wait; says whether anybody is left to tell.
    bool StopTimeout();

private:
    void frame() override;
    double now() const;

    const Ref<Object> asker;
    const bool overlay;
    const double end;
    const std::function<void()> giveUp;
};

/// The one way to wait for a service: hand it what this gives.
///
///     gift->Claim_FB_Login_Gems(ask<bool>(this, {.seconds = 10, .overlay = true}, [this](bool granted) { ...
///     }));
///
/// `then` runs exactly once while `asker` lives: with the answer or, when the time is up, with what a service
/// says that could do nothing: false, 0, none. Who must tell the two apart gives `giveUp`, which then runs in
/// its place. An answer that comes too late is dropped.
template <class... Answer>
Reply<Answer...> ask(Object* asker, Patience patience,
                     std::type_identity_t<std::function<void(Answer...)>> then,
                     std::function<void()> giveUp = {}) {
    if (!giveUp) giveUp = [then] { then(Answer{}...); };
    auto& wait = asker->app().make<TimeoutScript>(asker, patience, std::move(giveUp));
    return {&wait, [&wait, then](Answer... answer) {
                if (wait.StopTimeout()) then(std::move(answer)...);
            }};
}

/// For an answer that counts whatever scene is there by then: a reward that was earned. What `then` holds of
/// a screen is a `Ref`.
template <class... Answer>
Reply<Answer...> lasting(std::type_identity_t<std::function<void(Answer...)>> then) {
    auto& owner = app().make<Object>();
    return {&owner, [&owner, then](Answer... answer) {
                owner.destroy();
                then(std::move(answer)...);
            }};
}

/// Replies for two requests of which one is enough: `either` hears the first yes, or the second no.
std::array<Reply<bool>, 2> eitherOf(Reply<bool> either);
