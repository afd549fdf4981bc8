#pragma once

#include "platform/Audio.h"
#include "platform/Object.h"

#include <string_view>

/// Plays the sounds of a match. It exists only if the player has switched sound effects on, so callers must
/// check for null.
class GameAudioHolder : public Object {
public:
    GameAudioHolder();

    // --- The board. Faster contacts are louder; soft contacts have a duller sound.

    /// Plays the sound of the striker hitting a token or an obstacle.
    void PlayStrickerHitCoin1Sound(float volume) {
        play(Hits, volume < 0.3f ? "striker-touches-token" : "striker-hits-token", volume);
    }
    /// Plays the sound of a token at the edge of a pocket.
    void PlayStrickerHitCoin2Sound(float volume) { play(Hits, "token-at-pocket", volume); }
    void PlaytokenHitFrame(float volume) {
        play(Hits, volume < 0.15f ? "touches-frame" : "hits-frame", volume);
    }

    void PlayStrikerMovementSound() { play(Slides, "striker-slides"); }
    void PlaytokenPocketed() { play(Main, "token-pocketed"); }
    void PlayQueenPocketed() { play(Main, "queen-pocketed"); }
    void PlayQueenRevieved() { play(Main, "queen-returned"); }

    // --- The turn

    void playerTurnChangeSound() { play(Hits, "turn-change", 0.8f); }
    /// Starts the ticking. It continues until `StopPlayTurnTimer`.
    void PlayTurnTimer();
    /// Stops the ticking. Other sounds on the audio source `Main` also end.
    void StopPlayTurnTimer();
    void PlayTimer_complete_sfx() { play(Hits, "time-up"); }
    void PlayFoul() { play(Main, "foul"); }
    void PlayAwesome() { play(Hits, "awesome", 0.2f); }
    void PlayFantastic() { play(Main, "fantastic"); }
    void PlayStreak() { play(Hits, "streak", 0.2f); }
    void PlayPowerAimCollect() { play(Main, "power-aim"); }
    void PlayExtraLifeSound() { play(Hits, "extra-life"); }
    void PlayGloveSound() { play(Hits, "glove"); }

    // --- Before and after a match

    void playOpponentFound() { play(Hits, "opponent-found", 0.8f); }
    void CoinCollect_OnStart() { play(Result, "coins-at-start"); }
    void PlayLevelComplete() { play(Main, "level-complete"); }
    void PlayStarPopSound() { play(Main, "star-pop"); }
    void PlaylevelFailedTimer() { play(Main, "level-failed-timer"); }
    void PlaylevelFailed() { play(Main, "level-failed"); }
    void GameWin() { play(Main, "match-won"); }
    void ProfileShine() { play(Hits, "profile-shine"); }
    void CoinCollect() { play(Result, "coin-collect"); }
    void Swoosh() { play(Result, "swoosh"); }
    void PlayChestRecievedSound() { play(Main, "chest-received", 0.7f); }

    // --- Messages between players

    void PlayChatRecievedSound() { play(Main, "chat-received", 0.7f); }
    void PlayEmojiRecievedSound() { play(Main, "emoji-received", 0.7f); }
    /// Plays the sound of a paid gift. Ids are "c1" to "c12".
    void PlayGiftSound(std::string_view giftId);
    /// Plays the sound of a paid emoji, 0 to 5.
    void PlayEmojiSound(int index);

private:
    static constexpr AudioSource Main = AudioSource::Match, Slides = AudioSource::MatchSlides,
                                 Hits = AudioSource::MatchHits, Result = AudioSource::MatchResult;

    void destroyed() override;
    void play(AudioSource source, std::string_view clip, float volume = 1);

    bool isSoundOn;
    bool isTickSoundPlaing = false;
};
