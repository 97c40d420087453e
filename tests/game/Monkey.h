#pragma once

#include <deque>
#include <random>

#include "game/WholeGame.h"

class ButtonBase;

/// Plays the whole game at random: touches, drags, keys, pauses, kills, jumps of the clock and faults of the server.
/// Fails on an exception or an engine error, on a lock that is released too often, and on a screen from which it can't
/// get back to the play button. Its choices come from the seed.
class Monkey : public WholeGame {
protected:
    /// `minutes` are game time.
    void Roam(int playerLevel, uint32_t seed, double minutes);

private:
    struct Action {
        const char* name;
        int weight;
        void (Monkey::*perform)();
    };
    void Act();
    void Wait();
    void PressAnyButton();
    void PressTwoButtons();
    void TapAnywhere();
    void Drag();
    void Scratch();
    void PressBack();
    void Type();
    void PlayMoves();
    void HastenLevelEnd();
    void FollowTutorial();
    void Pause();
    void MoveClock();
    void OrderFault();
    void SwitchNetwork();
    void Kill();

    /// Behaves like a player who wants to go on playing, with a network that works.
    bool FindPlayButton();
    void StepTowardsHome();
    void Press(const ButtonBase& button);
    void PlayOneMove();
    void CheckLogs();
    void Note(const std::string& what);
    std::string Report() const;

    int Below(int count) { return std::uniform_int_distribution(0, count - 1)(_chance); }
    template <class List> auto AnyOf(const List& list) { return std::data(list)[Below(int(std::size(list)))]; }
    Vec2 AnyPlace();
    double SecondsPlayed() const;

    std::mt19937 _chance;
    double _secondsBeforeLaunch = 0;
    std::deque<std::string> _lastActions;
};
