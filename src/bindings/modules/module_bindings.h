#pragma once

namespace quintfell {

class TypeFactory;

void registerDailyBonusBindings(TypeFactory& factory);
void registerLuckyBoxBindings(TypeFactory& factory);
void registerPaymentBindings(TypeFactory& factory);
void registerPurchaseOfferBindings(TypeFactory& factory);
void registerStarterPackBindings(TypeFactory& factory);

} // namespace quintfell
