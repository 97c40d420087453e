#include "app/random/OptionSelectorUtil.h"

REGISTER_COMPONENT(OptionSelectorUtil);

void OptionSelectorUtil::Describe(Description<OptionSelectorUtil>& d) {
    d.Field("Options", &OptionSelectorUtil::Options);
}

void OptionSelectorUtil::OnCreate() {
    for (size_t i = 0; i < Options.size(); ++i)
        if (Options[i]) Options[i]->SetActive(int(i) == Selection);
}
