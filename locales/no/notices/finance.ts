export default {
  importedBank: 'Banklinjer fra Xero',
  paidTwice: '{{amount}} kom med kort for {{invoice}}, som allerede var avsluttet',
  paidTwiceText: 'Er det for mye, betaler du det tilbake hos Stripe',
  invoiceComing: 'En faktura til {{customer}} kommer {{day}}',
  invoiceNotSent: '{{invoice}} ble ikke sendt',
}
