#include "device/billing/ValidatePaymentCommand.h"

#include "app/log/LogManager.h"
#include "protocol/core/validatePaymentMessage.pb.h"
#include "protocol/core/validatePaymentResponseMessage.pb.h"

static constexpr int ResultGenuine = 200, AdviceKeep = 2;

void ValidatePaymentCommand::Fill(Request& request) const {
    request.set_store(StoreType);
    request.set_message(Purchase.Signature);
    request.set_receipt(Purchase.TransactionInfo);
    request.set_transactionid(Purchase.TransactionId);
    request.set_productid(Purchase.ProductId);
}

void ValidatePaymentCommand::Apply(const Reply& reply) {
    LogManager::LogInfo(LogTag::Purchase, "Requested transactionId:" + Purchase.TransactionId +
                                              " and response from backend:" + reply.transactions());
    LogManager::LogInfo(LogTag::Purchase, Format("Payment verification done. Result: {0}", reply.result()));
    Completed = RequestArrived = true;
    Result = reply.result() == ResultGenuine;
    Products = reply.products();
    ConsumeAdvice = reply.adviceconsume() != AdviceKeep;
}

void ValidatePaymentCommand::OnFailure() {
    LogManager::LogError(LogTag::Purchase, "Payment command is failed.");
    Completed = RequestArrived = true;
    ConsumeAdvice = Result = false;
}
