#pragma once

/// A place in a ranking: a medal for the first three, a number for the others. The template is "UI/Shared/Rank".
class RankView final : public Component {
public:
    static void Describe(Description<RankView>& d);

    std::vector<Ref<SceneObject>> RankMedals;
    Ref<Text> RankText;

    /// From 1.
    void SetRank(int rank);
};
