#include "app/resources/EpisodeTemplateObject.h"

REGISTER_DATA_ASSET(EpisodeTemplateObject);

void EpisodeTemplateObject::Describe(Description<EpisodeTemplateObject>& d) {
    d.Field("baseEpisodeTemplate", &EpisodeTemplateObject::baseEpisodeTemplate);
}
