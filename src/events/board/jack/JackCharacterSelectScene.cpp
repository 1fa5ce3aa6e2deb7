/*
 * Fills the screen for choosing a team from the master tables. LoadAsync needs its load parameter
 * and throws without one; it first shows the presenters, who are the characters of the unassigned
 * team, and then makes a panel and a dot for each other team by cloning two templates. The panels
 * go to a carousel that starts at the index from the parameter.
 */
#include "JackSceneBase.h"
#include "JackTeams.h"
#include "cards/CardMaster.h"
#include "device/characters/StandingIdol.h"
#include "events/board/JackMasters.h"
#include "foundation/SceneManager.h"

// Where the player joins a team, for the whole event: by choosing one of its idols. Those of no team lead through it.
class JackCharacterSelectManager : public JackSceneBase {
  COMPONENT(JackCharacterSelectManager, JackSceneBase)
  FIELD(mcImages, std::vector<Ref<StandingIdol>>);
  FIELD(mcDescriptions, std::vector<Ref<Text>>);                // their parents are the balloons
  FIELD(teamBase, Ref<JackTeamPanel>);
  FIELD(dotBase, Ref<JackTeamDot>);
  FIELD(carousel, Ref<Carousel>);
  RECORD_END

  Task<> LoadAsync() override {
    auto parameter = SceneManager::Instance().LoadParameter<JackCharacterSelectLoadParameter>();
    if (!parameter) throw std::runtime_error("the teams are chosen from the top of the event");
    ShowPresenters();
    MakeTeams(parameter->PickupIndex);
    return {};
  }

  void ShowPresenters() {
    std::vector<const JackCharacterMaster*> presenters =
      JackCharacterMaster::FindAll([](auto& row) { return row.TeamId == JackTeamMaster::UnassignedTeamID; });
    // Presenters with the same Lineup keep the order in which they were found.
    std::ranges::stable_sort(presenters, {}, &JackCharacterMaster::Lineup);
    for (size_t i = 0; i < mcImages.size(); ++i) {
      // With three images and two presenters the third image gets no card and its balloon is
      // hidden; presenters beyond the images are left out.
      auto presenter = i < presenters.size() ? presenters[i] : nullptr;
      mcImages[i]->Show(presenter ? CardMaster::GetByPK(presenter->CardId) : nullptr);
      mcDescriptions[i]->Host().Parent()->SetActive(presenter);
      if (presenter) mcDescriptions[i]->SetText(presenter->Description);
    }
  }

  void MakeTeams(int pickupIndex) {
    std::vector<CarouselNode*> panels;
    for (auto& team : JackTeamMaster::Load()) {
      // Skipped teams make no panel, so pickupIndex counts panels and not rows of the table.
      if (team.TeamId == JackTeamMaster::UnassignedTeamID) continue;
      auto panel = Clone(*teamBase);
      panel->SetData(team.TeamId, Clone(*dotBase));
      panels.push_back(panel);
    }
    // The templates stay in the scene but hidden; Clone has already switched its copies on.
    teamBase->Host().SetActive(false);
    dotBase->Host().SetActive(false);
    carousel->Initialize(panels, pickupIndex, true, Carousel::MoveDir::None);
  }
  template<class T> static T* Clone(const T& base) {
    auto made = base.Host().Clone(base.Host().Parent());
    made->SetActive(true);
    return made->template Get<T>();
  }

  std::optional<std::string> backgroundByFileName() const override { return std::string(JackMapBlurFileName); }
};
