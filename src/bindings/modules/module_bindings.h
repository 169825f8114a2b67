/*
 * Declares one registration function for each game module with bindings; registerGameTypes calls
 * them all.
 */
#pragma once

namespace quintfell {

// A forward declaration is enough, since the factory is only passed by reference.
class TypeFactory;

void registerDailyBonusBindings(TypeFactory& factory);
void registerLuckyBoxBindings(TypeFactory& factory);
void registerFriendBindings(TypeFactory& factory);
void registerGiftBindings(TypeFactory& factory);
void registerInvitationBindings(TypeFactory& factory);
void registerPaymentBindings(TypeFactory& factory);
void registerPurchaseOfferBindings(TypeFactory& factory);
void registerRemapBindings(TypeFactory& factory);
void registerStarterPackBindings(TypeFactory& factory);

} // namespace quintfell
