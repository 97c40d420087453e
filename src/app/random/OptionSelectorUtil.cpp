#include "app/random/OptionSelectorUtil.h"

REGISTER_COMPONENT(OptionSelectorUtil);

void OptionSelectorUtil::Describe(Description<OptionSelectorUtil>& d) { FIELD(Options); }

void OptionSelectorUtil::OnCreate() {
    for (size_t i = 0; i < Options.size(); ++i)
        if (Options[i]) Options[i]->SetActive(int(i) == Selection);
}
