#include "parties/PartyService.h"

#include "data/inventory/InventoryService.h"
#include "home/MainSceneUI.h"
#include "home/panels/Panels.h"

bool PartyService::IsPartyModeAvailable() { return InventoryService::Instance().CurrentLevel() > 14; }

void PartyService::OnMainSceneInitialize() { MainSceneUI::Instance().Panels->SetPartyButton(!IsPartyModeAvailable()); }
