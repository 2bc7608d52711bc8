#include "settings/application/StoreDataZU.h"

#include "settings/deployment/Deployment.h"

StoreDataZU::StoreDataZU() {
    AppId = Deployment::Get().storePackageId;
}
