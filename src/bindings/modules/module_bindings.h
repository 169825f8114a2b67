#pragma once

namespace quintfell {

class TypeFactory;

void registerPaymentBindings(TypeFactory& factory);
void registerPurchaseOfferBindings(TypeFactory& factory);
void registerStarterPackBindings(TypeFactory& factory);

} // namespace quintfell
