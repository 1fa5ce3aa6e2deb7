#pragma once
// Where the player puts her medley unit together, or looks at somebody else's.
#include "MedleyGauge.h"
#include "MedleyTeams.h"
#include "engine/scene/ui/Groups.h"
#include "foundation/NewReturner.h"
#include "units/edit/UnitEditCards.h"
#include "units/edit/UnitEditLoadParameter.h"

struct MedleyUnitEditLoadParameter : UnitEditLoadParameter {
  LOAD_PARAMETER(MedleyUnitEditLoadParameter, UnitEditLoadParameter)
  FIELD(UserId, int64_t) = 0;                   // whose unit it is; 0: the player's own
  FIELD(IsFromUnitEdit, bool) = false;          // it looks like the menus of the home screen then
  RECORD_END
  MedleyUnitEditLoadParameter() : UnitEditLoadParameter(UnitEditType::Live) {}
  MedleyUnitEditLoadParameter(int64_t userId, bool isFromUnitEdit) : MedleyUnitEditLoadParameter() {
    UserId = userId;
    IsFromUnitEdit = isFromUnitEdit;
  }
  bool IsMe() const;
  static void Open(bool isFromUnitEdit, int64_t userId = 0);
};

// One of the three teams: a column beside the others, or alone with all that there is to tell of its cards.
class MedleyTeamPanel : public Component {
  DECLARE_COMPONENT(MedleyTeamPanel, Component)
  FIELD(grid, Ref<GridLayout>);
  FIELD(rows, std::vector<Ref<HorizontalLayout>>);      // of each group
  FIELD(sums, std::vector<Ref<Object>>);
  FIELD(crowns, std::vector<Ref<Object>>);
  FIELD(openSize, Vec2);
  RECORD_END
public:
  void OnCreate() override;
  void ShowBesideOthers();
  void ShowAlone();
  void Hide() { Host().SetActive(false); }

private:
  void Arrange(bool isAlone);
  Vec2 place, size;                             // beside the others
};

class MedleyUnitEditCardManager : public UnitEditCardManagerBase {
  DECLARE_COMPONENT(MedleyUnitEditCardManager, UnitEditCardManagerBase)
  FIELD(statusPanel, Ref<MedleyUnitStatusPanel>);
  FIELD(panels, std::vector<Ref<MedleyTeamPanel>>);
  FIELD(tabs, std::vector<Ref<Toggle>>);        // by MedleyTeamType
  FIELD(details, Ref<Object>);                  // what is told of the cards of a single team
  FIELD(skillTab, Ref<Toggle>);
  RECORD_END
public:
  bool CanLiveStart() const;                    // somebody stands in every team
  void UpdateStatus(bool shouldSave) override;
  void OnStart() override;

protected:
  void Foresee(const UnitCards& cards) override { Show(cards, values); }

private:
  void SwitchDisplay(MedleyTeamType team);
  MedleyUnitStatusPanel::Values Show(const UnitCards& cards, const std::optional<MedleyUnitStatusPanel::Values>& before = {});
  MedleyTeamType shown = MedleyTeamType::All;
  MedleyUnitStatusPanel::Values values{};
};

class MedleyUnitEditScene : public EventSceneBase {
  DECLARE_COMPONENT(MedleyUnitEditScene, EventSceneBase)
  FIELD(returner, Ref<NewReturner>);
  FIELD(homeButton, Ref<Object>);
  FIELD(title, Ref<Text>);
  FIELD(cardManager, Ref<MedleyUnitEditCardManager>);
  FIELD(ownTools, std::vector<Ref<Object>>);    // for the player's own unit
  FIELD(saveButton, Ref<Button>);
  FIELD(removeAllButton, Ref<Button>);
  FIELD(autoEditButton, Ref<Button>);
  FIELD(proposal, Ref<Object>);                 // while nobody has been chosen, instead of the teams
  FIELD(teams, std::vector<Ref<Object>>);       // with all that is done to them
  FIELD(proposedButton, Ref<Button>);
  FIELD(byHandButton, Ref<Button>);
  RECORD_END
protected:
  Task<> LoadAsync() override;
  std::optional<std::string> bgmByName() const override;
  std::optional<std::string> backgroundByFileName() const override;
  bool hasTriangles() const override { return Parameter()->IsFromUnitEdit; }
  bool hasCover() const override { return Parameter()->IsFromUnitEdit; }

private:
  static std::shared_ptr<MedleyUnitEditLoadParameter> Parameter();
  void MakeButtons();
  void Propose(bool isProposing);
  void SetChanged(bool isChanged) { saveButton->SetInteractable(isChanged); }
  Task<> SaveConfirmAsync(std::function<void()> leave);
  Task<bool> SaveAsync();
  Task<> SaveAndGoBackAsync();
  Task<> AutoEditAsync();
  Task<> RemoveAllAsync();
  std::optional<ovo::Event::Medley::MedleyUnitAutoEditModel> autoEditModel;
};
