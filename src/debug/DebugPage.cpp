/*
 * Builds a page of tools out of small layout templates. Heading, Row and Words append to the
 * column, while the controls go into the row made last, so Row has to be called before them;
 * Heading and Words clear that row. The DebugPage itself is needed only while a page is filled:
 * the closures left in the controls capture the action or the caller's variable, but not the page.
 */
#include "DebugPage.h"
#include "DebugPanel.h"
#include "engine/scene/graphics/Canvas.h"

// Layout files are read whether or not these tools are there, so theirs stand here.
static constexpr std::string_view headingXml = R"(<template name="Heading" size="0,44">
  <Text font="title" size="21" color="@mainDeep" alignment="LowerLeft"/>
</template>)",
                                  rowXml = R"(<template name="Row" size="0,50">
  <HorizontalLayout spacing="10" alignment="MiddleLeft" controlHeight="false"/>
  <object name="Label" size="150,44"><Text size="17" smallestSize="11" color="@ink" alignment="MiddleLeft"/></object>
</template>)",
                                  fieldXml = R"(<template name="Field" size="250,46">
  <use template="Skin/TextField" name="Field" anchor="stretch" size="0,0"/>
</template>)",
                                  choiceXml = R"(<template name="Choice" size="290,46">
  <Panel radius="16" color="@paper" border="2" borderColor="@line"/>
  <object name="Caption" anchor="stretch" insets="16,4,40,4"><Text size="17" smallestSize="10" color="@ink" alignment="MiddleLeft"/></object>
  <object name="Arrow" anchor="right" position="-12,0" size="20,20"><Icon name="down" color="@main"/></object>
  <object name="List" anchor="stretch-bottom" pivot="0.5,1" position="0,-6" size="0,0" active="false">
    <Canvas sortingOrder="31000" overrideSorting="true"/>
    <object name="Outside" anchor="center" size="6000,6000"><Image color="clear"/><Button pressedScale="1" sound="Cancel"/></object>
    <object name="Frame" anchor="stretch-top" size="0,280">
      <Panel radius="16" color="@paper" border="2" borderColor="@mainPale" shadowColor="@shadow" shadowOffset="0,-6" shadowBlur="20"/>
      <object name="View" anchor="stretch" insets="6,6,6,6">
        <RectMask/>
        <ScrollView content="Rows"/>
        <object name="Rows" anchor="stretch-top" size="0,0">
          <VerticalLayout controlWidth="true" expandWidth="true"/>
          <FitSize/>
          <object name="Row" size="280,38" active="false">
            <Panel radius="10" color="clear"/>
            <object name="Label" anchor="stretch" insets="12,2,12,2"><Text size="16" smallestSize="10" color="@ink" alignment="MiddleLeft"/></object>
            <Button pressedScale="1" selected="color:@mainPale" pressed="color:@paperSoft"/>
          </object>
        </object>
      </object>
    </object>
  </object>
  <DebugDropdown caption="Caption" list="List" frame="Frame" outside="Outside" item="Row"/>
</template>)",
                                  switchXml = R"(<template name="Switch" size="190,44">
  <use template="Skin/CheckBox" name="Box" anchor="stretch" size="0,0"/>
</template>)",
                                  buttonXml = R"(<template name="Do" size="116,44">
  <use template="Skin/SmallButton" name="Button" anchor="stretch" size="0,0" fontSize="16"/>
</template>)",
                                  noteXml = R"(<template name="Note" size="250,44">
  <Text size="17" smallestSize="11" color="@inkSoft" alignment="MiddleLeft"/>
  <DebugNote/>
</template>)",
                                  wordsXml = R"(<template name="Words" size="0,96">
  <Panel radius="14" color="@paperSoft"/>
  <object name="View" anchor="stretch" insets="12,8,12,8">
    <RectMask/>
    <object name="Text" anchor="stretch-top" size="0,20"><Text size="14" color="@ink" alignment="UpperLeft"/><FitSize/></object>
    <ScrollView content="Text"/>
  </object>
</template>)";

// The layout gives the list 31000, which is below the 32765 of the panel's own canvas; without
// this the list would open behind the window it belongs to.
void DebugDropdown::ListOpened(Object& opened) { opened.Get<Canvas>()->SetSortingOrder(32767); }

Object& DebugPage::Add(std::string_view xml, Object* parent) { return *Layouts::CreateFromText(xml, parent); }

void DebugPage::Heading(std::string_view text) {
  row = nullptr;
  Add(headingXml, column.Get()).Get<Text>()->SetText(std::string(text));
}

// Returns the page, so that the first control can be chained and more can follow in later calls.
// An empty label still takes its 150 units, which keeps the controls in line with those of
// labelled rows.
DebugPage& DebugPage::Row(std::string_view label) {
  row = &Add(rowXml, column.Get());
  row->GetBelow<Text>()->SetText(std::string(label));
  return *this;
}

Ref<TextField> DebugPage::Field(std::string_view hint, TextContent content) {
  auto field = Add(fieldXml, row.Get()).GetBelow<TextField>();
  field->hint->Get<Text>()->SetText(std::string(hint));
  field->content = content;
  return field;
}

Ref<Dropdown> DebugPage::Choice(const std::vector<std::pair<int, std::string>>& options, int selected) {
  // The dropdown sits on the template's root, hence Get; the other controls are nested in a skin
  // and need GetBelow.
  auto choice = Add(choiceXml, row.Get()).Get<Dropdown>();
  DropdownExtension::SetOptionsByIdAndLabelList(*choice, options);
  // `selected` is an id, not a place, and the options have to be there first: with ids 5 and 9, a
  // 9 means the second entry.
  DropdownExtension::SetSelectedOptionId(*choice, selected);
  return choice;
}

Ref<Toggle> DebugPage::Switch(std::string_view label, bool& value) {
  auto& object = Add(switchXml, row.Get());
  object.GetBelow<Text>()->SetText(std::string(label));
  auto toggle = object.GetBelow<Toggle>();
  // Shows the present value without raising a change, so building a page switches nothing.
  toggle->SetSilently(value);
  // The variable is held by reference for as long as the toggle lives, so callers have to pass one
  // that lasts, such as a static.
  toggle->onValueChanged.Add([&value](bool isOn) { value = isOn; });
  return toggle;
}

Ref<Button> DebugPage::Do(std::string_view label, std::function<void()> action) {
  auto& object = Add(buttonXml, row.Get());
  object.GetBelow<Text>()->SetText(std::string(label));
  auto button = object.GetBelow<Button>();
  button->Clicked().Subscribe(*button, [action = std::move(action)] { action(); });
  return button;
}

// Closes the window before acting, so that a scene or an effect isn't started behind it. Tools
// that write their result on the page use Do instead.
Ref<Button> DebugPage::Run(std::string_view label, std::function<void()> action) {
  return Do(label, [action = std::move(action)] {
    DebugPanel::Instance().Close();
    action();
  });
}

// DebugNote calls Says at every update without testing it, so it is set right after creation. The
// function runs each frame while the note is active: it should be cheap, and what it captures has
// to last as long as the note.
void DebugPage::Follow(std::function<std::string()> text) { Add(noteXml, row.Get()).Get<DebugNote>()->Says = std::move(text); }

// Stands in the column at full width, so the current row is dropped. The panel stays 96 high; the
// text within grows with its content and is scrolled.
Ref<Text> DebugPage::Words() {
  row = nullptr;
  return Add(wordsXml, column.Get()).GetBelow<Text>();
}

DEFINE_COMPONENT(DebugDropdown)
DEFINE_COMPONENT(DebugNote)
