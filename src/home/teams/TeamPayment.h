#pragma once

/// What the player has paid for founding a team. The save remembers it until the team is known to exist or not, so that
/// the coins come back even after a restart.
class TeamPayment {
public:
    static constexpr int Cost = 100;

    /// From the payment to the server's answer. Until then, having no team says nothing about the paid one.
    bool IsAwaitingAnswer = false;

    /// Returns false if there are not enough coins.
    bool Pay();
    /// Whether the player has paid for a team that is not known to exist.
    bool IsOpen() const;
    /// Gives the coins back unless the team was founded. Does nothing if no payment is open.
    void Settle(bool isTeamFounded);
};
